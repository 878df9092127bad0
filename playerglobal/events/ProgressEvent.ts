/*
 * Builds an event class that carries two byte counts, both converted with Number and 0 by default.
 */
import { valueEvent } from "./valueEvent";

export const ProgressEvent = valueEvent(
  "zovir.events::ProgressEvent",
  { PROGRESS: "progress", SOCKET_DATA: "socketData" },
  [
    ["bytesLoaded", Number, 0],
    ["bytesTotal", Number, 0],
  ],
);
export type ProgressEvent = InstanceType<typeof ProgressEvent>;
