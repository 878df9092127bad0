/*
 * Reads, writes and describes the run of fields shared by filters with an angle, ending in a byte
 * of flags. FilterDropShadow and FilterGradientGlow handle their colours first, then call
 * _readSlant, then make their public filter. A subclass must give _readSlant and _writeSlant the
 * same mask, as that decides whether bit 0x10 belongs to the passes or to onTop.
 */
import type { uint } from "../../../kernel/numbers";
import type { SWFData } from "../../SWFData";
import { degrees, Filter, flagsText } from "./Filter";

const INNER = 0x80;
const KNOCKOUT = 0x40;
const COMPOSITE_SOURCE = 0x20;
const ON_TOP = 0x10;

/** The fields that end every filter with an angle and a distance. */
export abstract class SlantedFilter extends Filter {
  blurX = 0;
  blurY = 0;
  /** In radians. */
  angle = 0;
  distance = 0;
  strength = 0;
  innerShadow = false;
  knockout = false;
  compositeSource = false;
  onTop = false;
  passes: uint = 0;

  /** The public bevels and gradient filters differ only in their colours. */
  protected _makeBevel(name: string, ...colors: readonly unknown[]): void {
    // onTop wins over innerShadow: with both set the type is "full".
    this._makeFilter(
      name,
      this.distance,
      degrees(this.angle),
      ...colors,
      this.blurX,
      this.blurY,
      this.strength,
      this.passes,
      this.onTop ? "full" : this.innerShadow ? "inner" : "outer",
      this.knockout,
    );
  }

  /** The passes take the low bits of the flags; where they leave one, it is the one for `onTop`. */
  protected _readSlant(data: SWFData, passesMask: number): void {
    this.blurX = data.readFIXED();
    this.blurY = data.readFIXED();
    this.angle = data.readFIXED();
    this.distance = data.readFIXED();
    this.strength = data.readFIXED8();
    const flags = data.readUI8();
    this.innerShadow = (flags & INNER) !== 0;
    this.knockout = (flags & KNOCKOUT) !== 0;
    this.compositeSource = (flags & COMPOSITE_SOURCE) !== 0;
    // For 0x11, a mask of 0x0f gives onTop and one pass, while 0x1f gives 17 passes and no onTop.
    this.onTop = (flags & ON_TOP & ~passesMask) !== 0;
    this.passes = flags & passesMask;
  }

  protected _writeSlant(data: SWFData, passesMask: number): void {
    data.writeFIXED(this.blurX);
    data.writeFIXED(this.blurY);
    data.writeFIXED(this.angle);
    data.writeFIXED(this.distance);
    data.writeFIXED8(this.strength);
    // The masks keep the fields apart: a pass count too large for its bits loses the excess, and
    // onTop is dropped where the passes own its bit.
    data.writeUI8(
      (this.innerShadow ? INNER : 0) |
        (this.knockout ? KNOCKOUT : 0) |
        (this.compositeSource ? COMPOSITE_SOURCE : 0) |
        (this.onTop ? ON_TOP & ~passesMask : 0) |
        (this.passes & passesMask),
    );
  }

  protected _slantText(): string {
    const flags = flagsText({
      InnerShadow: this.innerShadow,
      Knockout: this.knockout,
      CompositeSource: this.compositeSource,
      OnTop: this.onTop,
    });
    return (
      `BlurX: ${this.blurX}, BlurY: ${this.blurY}, Angle: ${this.angle}` +
      `, Distance: ${this.distance}, Strength: ${this.strength}, Passes: ${this.passes}${flags}`
    );
  }
}
