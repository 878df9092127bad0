/*
 * Defines a gesture event with an additional tap position that reads as 0 on every path. The
 * constructor and setters accept tap values but store none, while the other arguments go to the
 * parent class. Cloning and printing still list the tap fields in their places.
 */
import { register } from "../kernel/register";
import type { Event } from "./Event";
import { GestureEvent } from "./GestureEvent";

export class PressAndTapGestureEvent extends GestureEvent {
  static readonly GESTURE_PRESS_AND_TAP = "gesturePressAndTap";

  static {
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
    // The two tap arguments stop here; they exist to hold their positions before the modifier
    // keys.
    super(type, bubbles, cancelable, phase, localX, localY, ctrlKey, altKey, shiftKey);
  }

  get tapLocalX(): number {
    return 0;
  }
  /**
   * An accessor without a setter would make this assignment throw in strict code; here it's
   * ignored.
   */
  set tapLocalX(_value: number) {}

  get tapLocalY(): number {
    return 0;
  }
  set tapLocalY(_value: number) {}

  get tapStageX(): number {
    // Goes through the method, so a subclass that overrides it changes the property too.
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

  override clone(): Event {
    return new PressAndTapGestureEvent(
      this.type,
      this.bubbles,
      this.cancelable,
      this.phase,
      this.localX,
      this.localY,
      this.tapLocalX,
      this.tapLocalY,
      this.ctrlKey,
      this.altKey,
      this.shiftKey,
    );
  }

  /** "args" names no member; readers of the text know the fields by their places. */
  override toString(): string {
    return this.formatToString(
      "PressAndTapGestureEvent",
      "type",
      "bubbles",
      "cancelable",
      "phase",
      "args",
      "localX",
      "localY",
      "tapLocalX",
      "tapLocalY",
      "ctrlKey",
      "altKey",
      "shiftKey",
    );
  }
}
