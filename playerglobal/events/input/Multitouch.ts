/*
 * Reports the browser's touch support and holds two settings, the input mode and whether touches
 * act as the mouse. Touch support is read from the browser at each call, and the input mode can
 * change only while there is some.
 */
import type { int } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import type { Vector$any } from "../../language/vector/Vector";
import { MultitouchInputMode } from "./constants";

/**
 * Both properties are optional because a browser may lack either.
 */
interface TouchReport {
  readonly maxTouchPoints?: number;
  readonly msMaxTouchPoints?: number;
}

export class Multitouch {
  static __inputMode: string = MultitouchInputMode.NONE;
  /** The first finger acts as the mouse. */
  static __mapTouchToMouse = true;

  static {
    register(Multitouch, "zovir.ui::Multitouch");
  }

  static get inputMode(): string {
    return Multitouch.__inputMode;
  }
  /** A mode that the device cannot serve changes nothing. */
  static set inputMode(value: string) {
    const { NONE, TOUCH_POINT } = MultitouchInputMode;
    if (!Multitouch.supportsTouchEvents) return;
    // Other values, the gesture mode among them, are ignored without an error.
    if (value === NONE || value === TOUCH_POINT) Multitouch.__inputMode = value;
  }

  static get supportsTouchEvents(): boolean {
    return Multitouch.maxTouchPoints > 0;
  }

  static get supportsGestureEvents(): boolean {
    return false;
  }

  static get supportedGestures(): Vector$any<string> | null {
    return null;
  }

  static get maxTouchPoints(): int {
    const { maxTouchPoints, msMaxTouchPoints } = navigator as TouchReport;
    // The first count that is not 0 wins. With neither count, a browser that knows ontouchstart is
    // taken to have 1 touch point, any other 0.
    return maxTouchPoints || msMaxTouchPoints || ("ontouchstart" in globalThis ? 1 : 0);
  }

  static get mapTouchToMouse(): boolean {
    return Multitouch.__mapTouchToMouse;
  }
  static set mapTouchToMouse(value: boolean) {
    Multitouch.__mapTouchToMouse = Boolean(value);
  }
}
