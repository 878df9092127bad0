/*
 * Builds an event class with one Boolean field, false by default.
 */
import { valueEvent } from "./valueEvent";

export const ActivityEvent = valueEvent("zovir.events::ActivityEvent", { ACTIVITY: "activity" }, [
  ["activating", Boolean, false],
]);
export type ActivityEvent = InstanceType<typeof ActivityEvent>;
