import type { SimpleButton } from "zovir/display";
import { Event, MouseEvent } from "zovir/events";
import { register } from "zovir/model";
import { AREA, Cor } from "../framework/Cor";
import { thumb } from "../framework/thumbs";
import { playLoop } from "../sound/play";
import type { SoundFabric } from "../sound/SoundFabric";
import { create, type SymbolClip } from "../symbols/create";
import { PhysicsMovedBy } from "./PhysicsMovedBy";
import { PhysicsSwitcher } from "./PhysicsSwitcher";

const PANEL = { x: 272, y: 318 };
/** Across, as drawn. */
const ARROW = 56;
/** In pixels for each metre per second of its speed: so far below its place the device can be driven. */
const DEEPEST = 25;
/** In frames: who lifts sooner may not know that he can hold an arrow. */
const SHORT = 6;
type Side = "left_btn" | "right_btn" | "up_btn" | "down_btn";
const SIDES: Readonly<Record<Side, readonly [x: number, y: number]>> = {
  left_btn: [-1, 0],
  right_btn: [1, 0],
  up_btn: [0, -1],
  down_btn: [0, 1],
};

/** A console: whoever stands at it gets four arrows that drive its device. */
export class Pult extends PhysicsSwitcher {
  override sound = "0";
  private readonly control_mc: SymbolClip<"mc_pult"> = create("mc_pult");
  private readonly _buttons = new Map<SimpleButton, Side>();
  private _held: Side | null = null;
  /** Since then, in frames. */
  private _driven = 0;
  private _isLifted = false;
  private _lowest = 0;
  private _loop: SoundFabric | null = null;
  /** Of the row of arrows, on the panel. */
  private readonly _top = this.control_mc.in_mc.y - ARROW / 2;

  static {
    register(Pult, "VurArev::Pult");
  }

  override setEventListeners(on: boolean): void {
    if (on && this.parent) {
      this.addChildExt(this.parent, this.control_mc, PANEL.x, PANEL.y);
      for (const side of Object.keys(SIDES) as Side[]) {
        this._buttons.set(this.control_mc.in_mc.getChildByName(side) as SimpleButton, side);
      }
    }
    super.setEventListeners(on);
    this.control_mc.visible = false;
    for (const button of this._buttons.keys()) {
      for (const type of [MouseEvent.MOUSE_DOWN, MouseEvent.MOUSE_OUT, MouseEvent.MOUSE_UP]) {
        this.addRemEvList(button, type, this.onClickSide, on);
      }
    }
    this.addRemEvList(this, Event.ENTER_FRAME, this.onEF, on);
    if (!on) this.stopMove();
  }

  override createMyObject(): void {
    super.createMyObject();
    if (!this._device) this.report("drives nothing");
    else this._lowest = this._device.y + DEEPEST * this._device.m;
  }

  private get _device(): PhysicsMovedBy | undefined {
    return this.myDevices.find((one) => one instanceof PhysicsMovedBy);
  }

  private get _isLowest(): boolean {
    return !!this._device && this._device.y >= this._lowest;
  }

  override turnOn(on: boolean): void {
    super.turnOn(on);
    // Under a finger that still holds a button, the device would go on for ever.
    if (!on && this._held) this.stopMove();
    if (on && !this.control_mc.visible) this.fitArrows();
    this.control_mc.visible = on;
    if (on) this.sayContact(true);
  }

  /** On small screens the arrows grow until a thumb finds each of them, downwards as long as there is room. */
  private fitArrows(): void {
    const { in_mc: row } = this.control_mc;
    const size = Math.max(ARROW, thumb());
    row.scaleX = size / ARROW;
    row.scaleY = row.scaleX;
    const lowest = AREA.height + Cor.deltaY1 - PANEL.y - size / 2;
    row.y = Math.min(this._top + size / 2, lowest);
  }

  /** True as long as a hero drives. */
  override get isOn(): boolean {
    return this._held !== null;
  }

  /** Its arrows are pressed, not the console itself; but that is no reason for a tower to come down. */
  override get hearsPress(): boolean {
    return this.control_mc.visible && !!this.physWorld.currentWumba?.isSpecialState;
  }
  override mouseDown(): void {}

  onClickSide({ currentTarget, type }: MouseEvent): void {
    const side = this._buttons.get(currentTarget as SimpleButton);
    if (type !== MouseEvent.MOUSE_DOWN) this._lift();
    else if (side && !(side === "down_btn" && this._isLowest)) {
      this._held = side;
      this._driven = 0;
      this._isLifted = false;
      this.moveDevice(...SIDES[side]);
      this.dispatchEvent(new Event(PhysicsSwitcher.EVENT_SWITCH));
    }
  }

  private _lift(): void {
    if (!this._held || this._isLifted) return;
    this._isLifted = true;
    const isShort = this._driven < SHORT;
    // A tap may be over within a frame, and moves it all the same.
    if (this._driven > 0) this.stopMove();
    if (isShort) this.dispatchEvent(new Event(PhysicsSwitcher.EVENT_WANTED));
  }

  onEF(): void {
    const isLowest = this._held === "down_btn" && this._isLowest;
    if (isLowest || (this._isLifted && this._driven > 0)) this.stopMove();
    this._driven++;
  }

  private stopMove(): void {
    this._held = null;
    this._isLifted = false;
    this.moveDevice(0, 0);
  }

  private moveDevice(x: number, y: number): void {
    this._device?.moveByControl(x, y);
    this._loop = playLoop(x !== 0 || y !== 0, this._loop, "mechanism1_loop", this.x);
  }
}
