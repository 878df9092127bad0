import { type DisplayObject, Sprite } from "zovir/display";
import { MouseEvent } from "zovir/events";
import { DropShadowFilter } from "zovir/filters";
import { int, register } from "zovir/model";
import { getDefinitionByName } from "zovir/utils";
import type { Varnok } from "./Varnok";

/** The width and height that margins are given for. */
const FULL_WIDTH = 1024;
const FULL_HEIGHT = 768;

/** What a button needs of the SDK. */
export type ElementSource = Pick<typeof Varnok, "ui" | "UIElements">;

export interface Margins {
  readonly side: number;
  readonly top: number;
  readonly bottom: number;
}

export interface Placing {
  /** For areas that scale by their width, and by their height. */
  readonly wide: Margins;
  readonly high: Margins;
}

/** A button of the publisher's for one corner of a game's area. */
export abstract class SDKButton extends Sprite {
  static readonly TOP = "top";
  static readonly BOTTOM = "bottom";
  static readonly LEFT = "left";
  static readonly RIGHT = "right";

  private readonly _scale: number;
  private readonly _margins: Margins;
  private readonly _width: number;
  private readonly _height: number;

  static {
    register(SDKButton, "com.varnokware::SDKButton");
  }

  constructor(symbol: string, placing: Placing, width: number, height: number, isWide: boolean) {
    super();
    this._width = int(width);
    this._height = int(height);
    this._scale = isWide ? this._width / FULL_WIDTH : this._height / FULL_HEIGHT;
    this._margins = isWide ? placing.wide : placing.high;
    this.addChild(new (getDefinitionByName(symbol) as new () => DisplayObject)());
    this.scaleX = this._scale;
    this.scaleY = this._scale;
    this.filters = [new DropShadowFilter(5, 90, 0, 0.3, 7, 7)];
  }

  /** Places the button; other words than the four leave that coordinate as it is. */
  align(vertical: string, horizontal: string): this {
    const { top, bottom, side } = this._margins;
    const across = this.width / 2 + side * this._scale;
    if (vertical === SDKButton.TOP) this.y = int(this.height / 2 + top * this._scale);
    if (vertical === SDKButton.BOTTOM) {
      this.y = int(this._height - this.height / 2 - bottom * this._scale);
    }
    if (horizontal === SDKButton.LEFT) this.x = int(across);
    if (horizontal === SDKButton.RIGHT) this.x = int(this._width - across);
    return this;
  }

  protected onPress(open: () => void): void {
    this.buttonMode = true;
    this.addEventListener(MouseEvent.CLICK, open);
  }
}
