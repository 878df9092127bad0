/*
 * Builds an event class with one type string and two text members, both marked variable.
 */
import { text } from "./conversions";
import { valueEvent } from "./valueEvent";

export const StatusEvent = valueEvent("zovir.events::StatusEvent", { STATUS: "status" }, [
  ["code", text, "", "variable"],
  ["level", text, "", "variable"],
]);
export type StatusEvent = InstanceType<typeof StatusEvent>;
