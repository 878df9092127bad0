/*
 * Keeps a box as four sides in twips and derives its position and size in pixels. Reading,
 * creating and cloning set the sides first and then update the pixel values. Assigning a side
 * directly does not update them.
 */
import { Rectangle } from "../../display/geometry/Rectangle";
import type { int } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import type { SWFData } from "../SWFData";
import { NumberUtils } from "../utils/NumberUtils";

/** A rectangle as files store it, in twips, and the same box in pixels; only the twips are written. */
export class SWFRectangle extends Rectangle {
  xmin: int = 0;
  xmax: int = 11000;
  ymin: int = 0;
  ymax: int = 8000;

  static {
    register(this, "zovir.__native.format.swf.data::SWFRectangle", { plain: true });
  }

  constructor(data: SWFData | null = null) {
    super();
    if (data !== null) this.parse(data);
  }

  /** From twips. */
  static create(xmin: int, ymin: int, xmax: int, ymax: int): SWFRectangle {
    const box = Object.assign(new SWFRectangle(), { xmin, ymin, xmax, ymax });
    box._updatePixels();
    return box;
  }

  parse(data: SWFData): void {
    data.bitsPending = 0;
    // One width serves all four sides.
    const bits = data.readUB(5);
    this.xmin = data.readSB(bits);
    this.xmax = data.readSB(bits);
    this.ymin = data.readSB(bits);
    this.ymax = data.readSB(bits);
    this._updatePixels();
  }

  publish(data: SWFData): void {
    const sides = [this.xmin, this.xmax, this.ymin, this.ymax];
    // The widest side decides: 11000 needs 14 bits and one for the sign, so every side takes 15.
    const bits = data.calculateMaxBits(true, sides);
    data.bitsPending = 0;
    data.writeUB(5, bits);
    for (const side of sides) data.writeSB(bits, side);
  }

  override clone(): SWFRectangle {
    const copy = new SWFRectangle();
    copy.xmin = this.xmin;
    copy.xmax = this.xmax;
    copy.ymin = this.ymin;
    copy.ymax = this.ymax;
    copy._updatePixels();
    return copy;
  }

  private _updatePixels(): void {
    this.x = NumberUtils.roundPixels20(this.xmin / 20);
    this.y = NumberUtils.roundPixels20(this.ymin / 20);
    // Measured between rounded edges, so x plus width lands on the rounded right side. Sides of 20
    // and 220 are 1 and 11 pixels, a width of 10.
    this.width = NumberUtils.roundPixels20(this.xmax / 20) - this.x;
    this.height = NumberUtils.roundPixels20(this.ymax / 20) - this.y;
  }
}
