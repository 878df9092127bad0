/*
 * Builds one event class that carries the object related to a soft keyboard change and a read-only
 * trigger type, both shown in its text without the phase.
 */
import { interactive, textOrNull } from "../conversions";
import { valueEvent } from "../valueEvent";

export const SoftKeyboardEvent = valueEvent(
  "zovir.events::SoftKeyboardEvent",
  {
    SOFT_KEYBOARD_ACTIVATE: "softKeyboardActivate",
    SOFT_KEYBOARD_DEACTIVATE: "softKeyboardDeactivate",
    SOFT_KEYBOARD_ACTIVATING: "softKeyboardActivating",
  },
  [
    ["relatedObject", interactive],
    ["triggerType", textOrNull, null, "readonly"],
  ],
  { showsPhase: false },
);
export type SoftKeyboardEvent = InstanceType<typeof SoftKeyboardEvent>;
