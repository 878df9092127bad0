/*
 * Extends the mouse event with a position on the screen. The modifiers and buttonDown go to
 * MouseEvent, and the screen coordinates are kept here and cannot be reassigned.
 */
import { register } from "../../kernel/register";
import { describeEvent } from "../valueEvent";
import { MouseEvent } from "./MouseEvent";

export class ScreenMouseEvent extends MouseEvent {
  readonly screenX: number;
  readonly screenY: number;

  static {
    // Both lists follow the constructor's order and leave out the local coordinates, which are no
    // arguments here.
    describeEvent(
      ScreenMouseEvent,
      "ScreenMouseEvent",
      [
        "screenX",
        "screenY",
        "ctrlKey",
        "altKey",
        "shiftKey",
        "buttonDown",
        "commandKey",
        "controlKey",
      ],
      [
        "screenX",
        "screenY",
        "ctrlKey",
        "altKey",
        "shiftKey",
        "buttonDown",
        "commandKey",
        "controlKey",
      ],
    );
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
    // The fixed values fill MouseEvent's places that have no counterpart here: local position 0,
    // 0, no related object, and a delta of 0 between buttonDown and commandKey.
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
    // Text such as "12" becomes 12; a coordinate left out stays NaN.
    this.screenX = Number(screenX);
    this.screenY = Number(screenY);
  }
}
