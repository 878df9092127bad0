/*
 * Draws a level's button from three clips, one for each mouse state, of which one is visible at a
 * time. Number, colour and marks are applied to all three, so a change of state only switches
 * visibility. Coming on the stage redraws the button from num, displayNum and isWon, which should
 * therefore be set before.
 */
import { MouseEvent } from "zovir/events";
import { register } from "zovir/model";
import { create } from "../symbols/create";
import { Base } from "./Base";
import { MyFunc } from "./MyFunc";

const COLOURS = { current: 0xffff99, locked: 0xe1d2b1, other: 0xffffff } as const;
/** Level buttons have so many looks, taken in turn. */
const LOOKS = 3;

type ButtonState = "up" | "over" | "down";

/** A level on the map. It takes no clicks while its hand cursor is off. */
export class BtnLevel extends Base {
  readonly i_mc = create("btn_level");
  /** Place on the map. */
  num = Number.NaN;
  /** Shown in place of `num`. */
  displayNum = Number.NaN;
  isWon = false;
  isOver = false;
  isDown = false;
  /**
   * Reads i_mc, so it must stay below that field.
   */
  private readonly states = {
    up: this.i_mc.up_mc,
    over: this.i_mc.over_mc,
    down: this.i_mc.down_mc,
  };

  static {
    register(BtnLevel, "VurArev::BtnLevel");
  }

  constructor() {
    super();
    this.addChild(this.i_mc);
    this.buttonMode = true;
    // Mouse events then have the button itself as their target, not a clip inside it.
    this.mouseChildren = false;
  }

  override get isButton(): boolean {
    return true;
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    if (on) {
      // This shows the level as unlocked and not current; a lock or a current mark must be applied
      // after the button is on the stage.
      this.showNum(false);
      this.state = "up";
    }
    for (const type of [MouseEvent.MOUSE_OVER, MouseEvent.MOUSE_OUT]) {
      this.addRemEvList(this, type, this.onMOverOut, on);
    }
    for (const type of [MouseEvent.MOUSE_DOWN, MouseEvent.MOUSE_UP]) {
      this.addRemEvList(this, type, this.onMUpDown, on);
    }
  }

  set state(shown: ButtonState) {
    for (const [name, clip] of Object.entries(this.states)) clip.visible = name === shown;
  }

  showNum(locked: boolean): void {
    for (const clip of Object.values(this.states)) {
      // Levels 1, 2, 3 and 4 get frames 2, 3, 1 and 2. A num that is still NaN falls back to frame
      // 1.
      clip.gotoAndStop((Math.trunc(this.num) % LOOKS || 0) + 1);
      // A displayNum of NaN or 0 gives way to num.
      if (!Number.isNaN(this.num)) clip.nums_mc.gotoAndStop(this.displayNum || this.num);
    }
    this.showCurrent(false, locked);
  }

  showCurrent(current: boolean, locked = false): void {
    // Current outranks locked for the colour only; the lock mark is still shown.
    const colour = current ? COLOURS.current : locked ? COLOURS.locked : COLOURS.other;
    for (const { nums_mc, current_mc, won_mc, locked_mc } of Object.values(this.states)) {
      current_mc.visible = current;
      won_mc.visible = this.isWon;
      locked_mc.visible = locked;
      // The number clip must be on its frame by now, since it is the child found there that gets
      // the colour.
      if (nums_mc.numChildren > 0) MyFunc.recolour(colour, nums_mc.getChildAt(0)!);
    }
    this.buttonMode = !locked;
  }

  onMOverOut(event: MouseEvent): void {
    this.isOver = event.type === MouseEvent.MOUSE_OVER;
    this.state = this.isOver ? "over" : "up";
  }

  onMUpDown(event: MouseEvent): void {
    this.isDown = event.type === MouseEvent.MOUSE_DOWN;
    // After a release the look depends on whether the pointer is still over the button.
    if (this.isDown) this.state = "down";
    else this.state = this.isOver ? "over" : "up";
  }
}
