import { text } from "./conversions";
import { valueEvent } from "./valueEvent";

export const StatusEvent = valueEvent("zovir.events::StatusEvent", { STATUS: "status" }, [
  ["code", text, ""],
  ["level", text, ""],
]);
export type StatusEvent = InstanceType<typeof StatusEvent>;
