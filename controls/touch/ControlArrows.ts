/*
 * Makes touches on a pad into presses of arrow keys. The direction of a touch from the middle of
 * controlBounds picks the arrow, and KeyPad's press and slideTo do the rest. Which buttons are
 * visible decides whether the pad is split into quarters or into two halves. The hit area limits
 * where a touch may begin and how far it may stray.
 */
import { register } from "zovir/model";
import { Keyboard } from "zovir/ui";
import { GamepadConstants } from "../GamepadConstants";
import type { ArrowName } from "../models/buttonNames";
import { ArrowsModel } from "../models/KeyPadModel";
import { directionOf } from "./angles";
import { KeyPad } from "./KeyPad";

const { CONTROL_POSITION_TYPE_AUTO, CONTROL_TYPE_AROWS } = GamepadConstants;

/** Of the four arrows; more only hinder each other. */
const MOST_FINGERS = 3;

/**
 * Four arrows around a middle, or two where the others are hidden. Several fingers can hold one
 * each, and a finger can slide from one to the next.
 */
export class ControlArrows extends KeyPad<ArrowName, ArrowsModel> {
  static {
    register(ControlArrows, "com.varnokware.controls::ControlArrows", { plain: true });
  }

  constructor(
    position: string = CONTROL_POSITION_TYPE_AUTO,
    leftCode = Keyboard.LEFT,
    rightCode = Keyboard.RIGHT,
    upCode = Keyboard.UP,
    downCode = Keyboard.DOWN,
    controlID = -1,
  ) {
    super(new ArrowsModel(position), CONTROL_TYPE_AROWS, controlID);
    this.setKeyCodes(leftCode, rightCode, upCode, downCode);
  }

  setKeyCodes(left: number, right: number, up: number, down: number): void {
    this.setKeyCode("left", left);
    this.setKeyCode("right", right);
    this.setKeyCode("up", up);
    this.setKeyCode("down", down);
  }

  override hitTest(x: number, y: number): boolean {
    const { enabled, visible, controlHitArea } = this.model;
    if (!enabled || !visible) return false;
    const arrow = this._arrowAt(x, y);
    if (arrow === null || !this.isFree(arrow)) return false;
    // A pair takes touches in the whole hit area; the limits on distance and on fingers hold for
    // four arrows.
    if (this._pair() !== null) return controlHitArea.contains(x, y);
    const isUpright = arrow === "up" || arrow === "down";
    // In a hit area of 200 by 100, a touch 80 to the right of the middle is within the reach of
    // 100, but one 80 above it is beyond the 50 for up and down.
    const reach = isUpright ? controlHitArea.height / 2 : this._reach();
    return this.fingers < MOST_FINGERS && this._distance(x, y) <= reach;
  }

  override onMouseDown(x: number, y: number, touchID: number): void {
    const arrow = this._arrowAt(x, y);
    if (arrow !== null) this.press(arrow, touchID);
  }

  override onMouseMove(x: number, y: number, touchID: number): void {
    const arrow = this._arrowAt(x, y);
    // A finger may stray to twice the reach before it is let go, so in a hit area of 200 by 100 it
    // keeps or changes its arrow up to 200 from the middle.
    if (this._distance(x, y) > 2 * this._reach()) this.onMouseUp(x, y, touchID);
    else if (arrow !== null) this.slideTo(arrow, touchID);
  }

  /** The arrow that lies in the direction of the point. */
  private _arrowAt(x: number, y: number): ArrowName | null {
    const { controlBounds: bounds } = this.model;
    // Both are measured from the middle; y grows downwards, so a negative value is above it.
    const right = x - bounds.x - bounds.width / 2;
    const down = y - bounds.y - bounds.height / 2;
    const pair = this._pair();
    if (pair === "upright") return down < 0 ? "up" : "down";
    // On the dividing line itself there is no arrow: a touch cannot begin there, and a sliding
    // finger keeps the one it has. An upright pair gives that line to down.
    if (pair === "level") return right === 0 ? null : right < 0 ? "left" : "right";
    return quarterOf(directionOf(right, down));
  }

  /** Which two are seen when the others are not. */
  private _pair(): "level" | "upright" | null {
    const { up, down, left, right } = this.model.buttons;
    const isLevel = left.visible || right.visible;
    const isUpright = up.visible || down.visible;
    // Both true means that each axis shows something, so one hidden arrow still leaves the pad in
    // quarters. Both false, with nothing visible, is treated the same.
    if (isLevel === isUpright) return null;
    return isLevel ? "level" : "upright";
  }

  private _distance(x: number, y: number): number {
    const { controlBounds: bounds } = this.model;
    return Math.hypot(x - bounds.x - bounds.width / 2, y - bounds.y - bounds.height / 2);
  }

  private _reach(): number {
    const { width, height } = this.model.controlHitArea;
    return Math.max(width, height) / 2;
  }
}

/** Where two quarters meet, up and left come first. */
function quarterOf(direction: number): ArrowName {
  // Degrees run from right through down at 90, left at 180 and up at 270. So 225 and 315 are up
  // and 135 is left, while 45 goes to right.
  if (direction >= 225 && direction <= 315) return "up";
  if (direction >= 135 && direction < 225) return "left";
  return direction > 45 && direction < 135 ? "down" : "right";
}
