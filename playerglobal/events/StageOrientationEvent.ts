/*
 * Builds an event class with two type strings, whose orientations before and after the change are
 * text or null and marked readonly.
 */
import { textOrNull } from "./conversions";
import { valueEvent } from "./valueEvent";

export const StageOrientationEvent = valueEvent(
  "zovir.events::StageOrientationEvent",
  { ORIENTATION_CHANGE: "orientationChange", ORIENTATION_CHANGING: "orientationChanging" },
  [
    ["beforeOrientation", textOrNull, null, "readonly"],
    ["afterOrientation", textOrNull, null, "readonly"],
  ],
);
export type StageOrientationEvent = InstanceType<typeof StageOrientationEvent>;
