/*
 * Builds an event class with a timestamp and three accelerations, all numbers, and keeps
 * eventPhase out of its printed text.
 */
import { valueEvent } from "../valueEvent";

export const AccelerometerEvent = valueEvent(
  "zovir.events::AccelerometerEvent",
  { UPDATE: "update" },
  [
    ["timestamp", Number, 0],
    ["accelerationX", Number, 0],
    ["accelerationY", Number, 0],
    ["accelerationZ", Number, 0],
  ],
  { showsPhase: false },
);
export type AccelerometerEvent = InstanceType<typeof AccelerometerEvent>;
