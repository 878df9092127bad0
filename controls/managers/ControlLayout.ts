import { Error } from "zovir/errors";
import { GamepadConstants } from "../GamepadConstants";
import type { GamepadData } from "../models/GamepadData";
import type { BaseControl } from "../touch/BaseControl";
import { quickPanel } from "../touch/quickPanel";

const {
  CONTROL_POSITION_TYPE_LEFT,
  CONTROL_TYPE_AROWS,
  CONTROL_TYPE_JOYSTICK,
  CONTROL_TYPE_START_BUTTON,
  CONTROL_TYPE_WHEEL_ROTATE,
  CONTROLS_ALIGNMENT_TYPE_CENTER,
  VIEWPORT_RESIZE_TYPE_TRANSPARENT,
} = GamepadConstants;

const LARGE: ReadonlySet<string> = new Set([
  CONTROL_TYPE_AROWS,
  CONTROL_TYPE_JOYSTICK,
  CONTROL_TYPE_WHEEL_ROTATE,
]);
/** They come under the finger, so they can be taken by any place on their half of the stage. */
const ROAMING: ReadonlySet<string> = new Set([CONTROL_TYPE_JOYSTICK, CONTROL_TYPE_WHEEL_ROTATE]);

const SCALE_STEP = 0.1;

/** The controls at one side, the lowest first. */
interface Column {
  readonly isLeft: boolean;
  readonly controls: readonly BaseControl[];
  /** The height that each of them has for itself. */
  readonly rooms: readonly number[];
  readonly height: number;
  readonly top: number;
}

/** Places the controls in a column at either side of the stage. */
export class ControlLayout {
  /** From pixels of the theme to those of the stage. */
  private _scale = 1;
  /** On which height the columns have their middle. */
  private _centerY = 0;

  constructor(private readonly _data: GamepadData) {}

  /** Makes the controls as large as fits, up to the scale and so much more. */
  place(scale: number, extraScale: number, centerY: number): void {
    this._scale = scale;
    this._centerY = centerY;
    let size = scale + extraScale;
    this._resize(size);
    while (size > scale && !this._fits()) {
      size = Math.max(size - SCALE_STEP, scale);
      this._resize(size);
    }
    for (const column of this._columns()) this._placeColumn(column);
  }

  /** Before the first placing: a column that is too high for the theme is so on every stage. */
  check(): void {
    this._resize(this._scale);
    const [left, right] = this._columns();
    const fullest = left.controls.length >= right.controls.length ? left : right;
    if (this._heightOf(fullest) <= this._data.theme.baseHeight) return;
    throw new Error(
      `Too many controls on ${fullest.isLeft ? "left" : "right"} side.\n` +
        " You have a capacity of 6 for one side.\n" +
        " ControlButton and ControlStart use 1 place, ControlJoystic and ControlArrows use 2.",
    );
  }

  private _resize(scale: number): void {
    for (const control of this._data.controlsList) control.updateRectScale(scale);
  }

  private _fits(): boolean {
    const { controlsList, offsetX, stage } = this._data;
    if (widestOf(controlsList) > offsetX) return false;
    return this._columns().every((column) => this._heightOf(column) <= stage!.stageHeight);
  }

  /** Of a column, with its margins. */
  private _heightOf({ height, top }: Column): number {
    return height + top + this._margin("bottom");
  }

  private _margin(name: "spacing" | "top" | "sides" | "bottom"): number {
    return this._data.theme.margin[name] * this._scale;
  }

  private get _isCentred(): boolean {
    return this._data.gamepadAlignment === CONTROLS_ALIGNMENT_TYPE_CENTER;
  }

  private _columns(): readonly Column[] {
    // The start button is not seen and takes no room.
    const shown = this._data.controlsList.filter(
      ({ controlType }) => controlType !== CONTROL_TYPE_START_BUTTON,
    );
    const isLeft = ({ position }: BaseControl) => position === CONTROL_POSITION_TYPE_LEFT;
    const left = shown.filter(isLeft);
    const right = shown.filter((control) => !isLeft(control));
    const slot = Math.max(...shown.map(heightOf), 0);
    const slots = Math.max(left.length, right.length);
    return [left, right].map((controls) => {
      const rooms = this._isCentred ? controls.map(heightOf) : Array<number>(slots).fill(slot);
      const isLeftOne = controls === left;
      const top = this._topMargin(isLeftOne);
      return { isLeft: isLeftOne, controls, rooms, height: this._stack(rooms), top };
    });
  }

  private _stack(heights: readonly number[]): number {
    const spacing = this._margin("spacing") * Math.max(heights.length - 1, 0);
    return heights.reduce((sum, height) => sum + height, spacing);
  }

  /** Centred controls need one only under the runtime's own buttons. */
  private _topMargin(isLeft: boolean): number {
    const isFree = this._isCentred && quickPanel()?.align !== (isLeft ? "left" : "right");
    return isFree ? 0 : this._margin("top");
  }

  private _placeColumn(column: Column): void {
    const { stageHeight } = this._data.stage!;
    const lowest = stageHeight - this._margin("bottom") - column.height;
    const top = Math.max(Math.min(this._centerY - column.height / 2, lowest), column.top);
    let bottom = top + column.height;
    /** Of the control below: a control can be touched down to there. */
    let below = stageHeight;
    column.controls.forEach((control, i) => {
      const { controlBounds: bounds, controlHitArea: area } = control.model;
      const room = column.rooms[i];
      bounds.y = bottom - (room + bounds.height) / 2;
      bottom -= room + this._margin("spacing");
      control.model.isLower = i === 0;
      this._placeAcross(column, i);
      area.y = i === column.controls.length - 1 ? this._highest(bounds.y) : bounds.y;
      area.height = below - area.y;
      below = area.y;
    });
  }

  /** Up to where the topmost control can be touched. */
  private _highest(y: number): number {
    return this._isTransparent ? Math.min(y, this._data.stage!.stageHeight / 2) : 0;
  }

  private get _isTransparent(): boolean {
    return this._data.gamepadForcedMode === VIEWPORT_RESIZE_TYPE_TRANSPARENT;
  }

  private _placeAcross(column: Column, index: number): void {
    const { stageWidth } = this._data.stage!;
    const { model, controlType } = column.controls[index];
    const { controlBounds: bounds, controlHitArea: area } = model;
    const edge = this._isTransparent
      ? this._margin("sides") + largeShift(column.controls, index)
      : (Math.max(widestOf(column.controls), this._data.offsetX) - bounds.width) / 2;
    if (!this._isTransparent) area.width = this._data.offsetX;
    else if (ROAMING.has(controlType)) area.width = stageWidth / 2;
    else area.width = edge + bounds.width;
    bounds.x = column.isLeft ? edge : stageWidth - edge - bounds.width;
    area.x = column.isLeft ? 0 : stageWidth - area.width;
  }
}

/** Large controls that stand one upon the other have their middle in one line. */
function largeShift(controls: readonly BaseControl[], index: number): number {
  const isLarge = (i: number) => i in controls && LARGE.has(controls[i].controlType);
  if (!isLarge(index) || !(isLarge(index - 1) || isLarge(index + 1))) return 0;
  return (widestOf(controls) - controls[index].model.controlBounds.width) / 2;
}

export function widestOf(controls: readonly BaseControl[]): number {
  return Math.max(...controls.map(({ model }) => model.controlBounds.width), 0);
}

function heightOf({ model }: BaseControl): number {
  return model.controlBounds.height;
}
