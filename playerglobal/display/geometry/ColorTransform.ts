/*
 * Holds a multiplier and an offset for red, green, blue and alpha, and joins, compares and
 * classifies such sets. Calls to `concat` and `copyFrom` pass their argument through `strict` and
 * then hand over to the "__" methods, which read it unchecked. Changes are made in place on plain
 * numeric fields, so whoever shares an instance sees them. No value is clamped to a range here.
 */
import type { uint } from "../../kernel/numbers";
import { ObjectPool } from "../../kernel/ObjectPool";
import { register } from "../../kernel/register";
import { strict } from "../../kernel/typeTests";

/** Turns each channel value v (0 to 255) into v · multiplier + offset. */
export class ColorTransform {
  /** Pooled objects keep the values of their last user. */
  static readonly __pool = new ObjectPool<ColorTransform>(() => new ColorTransform());

  redMultiplier = 1;
  greenMultiplier = 1;
  blueMultiplier = 1;
  alphaMultiplier = 1;
  redOffset = 0;
  greenOffset = 0;
  blueOffset = 0;
  alphaOffset = 0;

  static {
    register(ColorTransform, "zovir.geom::ColorTransform", { plain: true });
  }

  /**
   * An omitted or undefined argument takes its default, so `new ColorTransform()` changes nothing;
   * null becomes 0 through `Number`, even for a multiplier.
   */
  constructor(
    redMultiplier = 1,
    greenMultiplier = 1,
    blueMultiplier = 1,
    alphaMultiplier = 1,
    redOffset = 0,
    greenOffset = 0,
    blueOffset = 0,
    alphaOffset = 0,
  ) {
    this.redMultiplier = Number(redMultiplier);
    this.greenMultiplier = Number(greenMultiplier);
    this.blueMultiplier = Number(blueMultiplier);
    this.alphaMultiplier = Number(alphaMultiplier);
    this.redOffset = Number(redOffset);
    this.greenOffset = Number(greenOffset);
    this.blueOffset = Number(blueOffset);
    this.alphaOffset = Number(alphaOffset);
  }

  /** The second transform is applied first, this one after it. */
  concat(second: ColorTransform): void {
    this.__concat(strict(second, ColorTransform)!);
  }

  copyFrom(source: ColorTransform): void {
    this.__copyFrom(strict(source, ColorTransform)!);
  }

  identity(): void {
    this.__identity();
  }

  /**
   * Packs the offsets as red, green, blue from the high byte down; the multipliers play no part.
   * The bytes stay apart only while each offset lies in 0 to 255, and the bit operators drop
   * fractions.
   */
  get color(): uint {
    return ((this.redOffset << 16) | (this.greenOffset << 8) | this.blueOffset) >>> 0;
  }

  /** Gives a white source exactly this colour; alpha stays. */
  set color(value: uint) {
    // With multipliers of 0 the source's own red, green and blue drop out. 0xFF8000 gives offsets
    // 255, 128 and 0; bits above the lowest 24 are ignored.
    this.redMultiplier = 0;
    this.greenMultiplier = 0;
    this.blueMultiplier = 0;
    this.redOffset = (value >> 16) & 255;
    this.greenOffset = (value >> 8) & 255;
    this.blueOffset = value & 255;
  }

  toString(): string {
    return (
      `(redMultiplier=${this.redMultiplier}, greenMultiplier=${this.greenMultiplier}` +
      `, blueMultiplier=${this.blueMultiplier}, alphaMultiplier=${this.alphaMultiplier}` +
      `, redOffset=${this.redOffset}, greenOffset=${this.greenOffset}` +
      `, blueOffset=${this.blueOffset}, alphaOffset=${this.alphaOffset})`
    );
  }

  __copyFrom(source: ColorTransform): this {
    this.redMultiplier = source.redMultiplier;
    this.greenMultiplier = source.greenMultiplier;
    this.blueMultiplier = source.blueMultiplier;
    this.alphaMultiplier = source.alphaMultiplier;
    this.redOffset = source.redOffset;
    this.greenOffset = source.greenOffset;
    this.blueOffset = source.blueOffset;
    this.alphaOffset = source.alphaOffset;
    return this;
  }

  __concat(second: ColorTransform): void {
    // Offsets come first because they need the multipliers from before the join. With ×0.5 +10
    // here and ×2 +20 in `second`, the offset becomes 10 + 0.5 · 20 = 20 and the multiplier 1: 100
    // goes to 220, then to 120, the same as 100 · 1 + 20.
    this.alphaOffset += this.alphaMultiplier * second.alphaOffset;
    this.redOffset += this.redMultiplier * second.redOffset;
    this.greenOffset += this.greenMultiplier * second.greenOffset;
    this.blueOffset += this.blueMultiplier * second.blueOffset;
    this.alphaMultiplier *= second.alphaMultiplier;
    this.redMultiplier *= second.redMultiplier;
    this.greenMultiplier *= second.greenMultiplier;
    this.blueMultiplier *= second.blueMultiplier;
  }

  /**
   * Compares exactly, without tolerance; a NaN field makes two separate objects differ.
   */
  __equals(other: ColorTransform): boolean {
    return (
      this === other ||
      (this.redMultiplier === other.redMultiplier &&
        this.greenMultiplier === other.greenMultiplier &&
        this.blueMultiplier === other.blueMultiplier &&
        this.alphaMultiplier === other.alphaMultiplier &&
        this.redOffset === other.redOffset &&
        this.greenOffset === other.greenOffset &&
        this.blueOffset === other.blueOffset &&
        this.alphaOffset === other.alphaOffset)
    );
  }

  /**
   * Clears what an earlier user left in a pooled object, and returns it for chaining.
   */
  __identity(): this {
    this.redMultiplier = 1;
    this.greenMultiplier = 1;
    this.blueMultiplier = 1;
    this.alphaMultiplier = 1;
    this.redOffset = 0;
    this.greenOffset = 0;
    this.blueOffset = 0;
    this.alphaOffset = 0;
    return this;
  }

  /**
   * False for the identity, as alpha must differ from 1. Offsets are not looked at, so ask
   * `__getIsOffset` too before treating the transform as plain transparency.
   */
  __getIsAlphaOnlyMultiplier(): boolean {
    return (
      this.redMultiplier === 1 &&
      this.greenMultiplier === 1 &&
      this.blueMultiplier === 1 &&
      this.alphaMultiplier !== 1
    );
  }

  /**
   * Also true when alpha alone is scaled.
   */
  __getIsMultiplier(): boolean {
    return (
      this.redMultiplier !== 1 ||
      this.greenMultiplier !== 1 ||
      this.blueMultiplier !== 1 ||
      this.alphaMultiplier !== 1
    );
  }

  __getIsOffset(): boolean {
    return (
      this.redOffset !== 0 ||
      this.greenOffset !== 0 ||
      this.blueOffset !== 0 ||
      this.alphaOffset !== 0
    );
  }
}
