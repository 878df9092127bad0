/*
 * Defines a mouse event that carries a position on the screen in place of one inside its target.
 * The constructor hands the shared flags to MouseEvent and keeps the two coordinates itself, and
 * clone passes the same values back through that constructor.
 */
import { register } from "../kernel/register";
import type { Event } from "./Event";
import { MouseEvent } from "./MouseEvent";

export class ScreenMouseEvent extends MouseEvent {
  readonly screenX: number;
  readonly screenY: number;

  static {
    register(ScreenMouseEvent, "zovir.events::ScreenMouseEvent");
  }

  constructor(
    type: string,
    bubbles = false,
    cancelable = false,
    screenX = Number.NaN,
    screenY = Number.NaN,
    ctrlKey = false,
    altKey = false,
    shiftKey = false,
    buttonDown = false,
    commandKey = false,
    controlKey = false,
  ) {
    // The zeros and the null fill arguments of MouseEvent, such as local position and related
    // object, for which this constructor has no parameters.
    super(
      type,
      bubbles,
      cancelable,
      0,
      0,
      null,
      ctrlKey,
      altKey,
      shiftKey,
      buttonDown,
      0,
      commandKey,
      controlKey,
    );
    // Number also converts what untyped callers pass: "5" becomes 5 and null becomes 0, while an
    // omitted argument stays NaN.
    this.screenX = Number(screenX);
    this.screenY = Number(screenY);
  }

  override clone(): Event {
    return new ScreenMouseEvent(
      this.type,
      this.bubbles,
      this.cancelable,
      this.screenX,
      this.screenY,
      this.ctrlKey,
      this.altKey,
      this.shiftKey,
      this.buttonDown,
      this.commandKey,
      this.controlKey,
    );
  }

  override toString(): string {
    return this.formatToString(
      "ScreenMouseEvent",
      "type",
      "bubbles",
      "cancelable",
      "screenX",
      "screenY",
      "ctrlKey",
      "altKey",
      "shiftKey",
      "buttonDown",
      "commandKey",
      "controlKey",
    );
  }
}
