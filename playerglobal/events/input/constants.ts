/*
 * Groups the fixed values that input events and settings use, each set under its qualified name.
 * Nothing here checks a value: the code that takes one decides what it accepts.
 */
import { constants } from "../../kernel/constants";

export const GesturePhase = constants("zovir.events::GesturePhase", {
  BEGIN: "begin",
  UPDATE: "update",
  END: "end",
  ALL: "all",
});

export const KeyboardType = constants("zovir.ui::KeyboardType", {
  ALPHANUMERIC: "alphanumeric",
  KEYPAD: "keypad",
  NONE: "none",
});

/** The first four are the web view's own numbers. */
export const KeyLocation = constants("zovir.ui::KeyLocation", {
  STANDARD: 0,
  LEFT: 1,
  RIGHT: 2,
  NUM_PAD: 3,
  D_PAD: 4,
});

/**
 * A request for `GESTURE` or, without touch points, `TOUCH_POINT` reads back as `NONE` in the
 * tests of `Multitouch`.
 */
export const MultitouchInputMode = constants("zovir.ui::MultitouchInputMode", {
  NONE: "none",
  GESTURE: "gesture",
  TOUCH_POINT: "touchPoint",
});

export const SoftKeyboardTrigger = constants("zovir.events::SoftKeyboardTrigger", {
  CONTENT_TRIGGERED: "contentTriggered",
  USER_TRIGGERED: "userTriggered",
});

export const TouchEventIntent = constants("zovir.events::TouchEventIntent", {
  ERASER: "eraser",
  PEN: "pen",
  UNKNOWN: "unknown",
});
