/*
 * Adds a tap position to the gesture event, though each of its coordinates reads as 0. Phase and
 * modifier keys are handled by GestureEvent; the tap's stage coordinates go through methods that a
 * subclass can override.
 */
import { register } from "../../kernel/register";
import { describeEvent } from "../valueEvent";
import { GestureEvent } from "./GestureEvent";

export class PressAndTapGestureEvent extends GestureEvent {
  static readonly GESTURE_PRESS_AND_TAP = "gesturePressAndTap";

  static {
    // "args" names no member; readers of the text know the fields by their places.
    describeEvent(
      PressAndTapGestureEvent,
      "PressAndTapGestureEvent",
      ["phase", "localX", "localY", "tapLocalX", "tapLocalY", "ctrlKey", "altKey", "shiftKey"],
      [
        "phase",
        "args",
        "localX",
        "localY",
        "tapLocalX",
        "tapLocalY",
        "ctrlKey",
        "altKey",
        "shiftKey",
      ],
    );
    register(PressAndTapGestureEvent, "zovir.events::PressAndTapGestureEvent");
  }

  constructor(
    type: string,
    bubbles = true,
    cancelable = false,
    phase: string | null = null,
    localX = 0,
    localY = 0,
    _tapLocalX = 0,
    _tapLocalY = 0,
    ctrlKey = false,
    altKey = false,
    shiftKey = false,
  ) {
    // The two tap coordinates are dropped. They stay in the parameter list so that ctrlKey and
    // those after it keep their places.
    super(type, bubbles, cancelable, phase, localX, localY, ctrlKey, altKey, shiftKey);
  }

  get tapLocalX(): number {
    return 0;
  }
  /**
   * Takes the value without keeping it; an assignment would throw if there were only a getter.
   */
  set tapLocalX(_value: number) {}

  get tapLocalY(): number {
    return 0;
  }
  set tapLocalY(_value: number) {}

  get tapStageX(): number {
    return this.getTapStageX();
  }

  get tapStageY(): number {
    return this.getTapStageY();
  }

  getTapStageX(): number {
    return 0;
  }

  getTapStageY(): number {
    return 0;
  }
}
