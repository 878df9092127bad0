/*
 * Builds an event class with a timestamp, three angles and a quaternion, which is checked to be an
 * array or null; eventPhase is not printed.
 */
import { arrayOrNull } from "../conversions";
import { valueEvent } from "../valueEvent";

/** A clone shares the array of the quaternion. */
export const DeviceRotationEvent = valueEvent(
  "zovir.events::DeviceRotationEvent",
  { UPDATE: "update" },
  [
    ["timestamp", Number, 0],
    ["roll", Number, 0],
    ["pitch", Number, 0],
    ["yaw", Number, 0],
    ["quaternion", arrayOrNull],
  ],
  { showsPhase: false },
);
export type DeviceRotationEvent = InstanceType<typeof DeviceRotationEvent>;
