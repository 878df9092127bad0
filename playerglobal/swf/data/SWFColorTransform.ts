/*
 * Reads and writes a colour transform packed in bits: two presence flags, a four-bit width, then
 * the terms in that width. The flags alone decide which groups are stored, so a changed multiplier
 * or offset is written only if its flag is set. `parse` and `publish` fix the layout, while the
 * protected methods supply the terms, which lets a subclass add to each group without repeating
 * the layout.
 */
import { ColorTransform } from "../../display/geometry/ColorTransform";
import { register } from "../../kernel/register";
import type { SWFData } from "../SWFData";

/** The format's field for the width of the terms has four bits. */
const HIGHEST_TERM = 2 ** 14 - 1;
/**
 * The width can be 15 at most, and 15 signed bits hold -16384 to 16383.
 */
const LOWEST_TERM = -(2 ** 14);

/** A colour transform as files store it, without alpha. */
export class SWFColorTransform extends ColorTransform {
  hasAddTerms = false;
  hasMultTerms = false;

  static {
    register(this, "zovir.__native.format.swf.data::SWFColorTransform", { plain: true });
  }

  constructor(data: SWFData | null = null) {
    super();
    if (data !== null) this.parse(data);
  }

  /** Whether it has no terms at all; their values are not looked at. */
  get isIdentical(): boolean {
    return !(this.hasMultTerms || this.hasAddTerms);
  }

  parse(data: SWFData): void {
    // Drops bits left over from an earlier field, so that the flags are not taken from them.
    data.bitsPending = 0;
    this.hasAddTerms = data.readUB(1) === 1;
    this.hasMultTerms = data.readUB(1) === 1;
    const bits = data.readUB(4);
    // The flag for offsets comes first, yet the multipliers come first among the terms. Both
    // groups share the one width.
    if (this.hasMultTerms) this._readMultipliers(data, bits);
    if (this.hasAddTerms) this._readOffsets(data, bits);
  }

  publish(data: SWFData): void {
    const terms: number[] = [];
    // Multipliers are stored in 256ths: 1 becomes 256 and 0.5 becomes 128, which
    // `_readMultipliers` divides back.
    if (this.hasMultTerms) terms.push(...this._multipliers().map((value) => value * 256));
    if (this.hasAddTerms) terms.push(...this._offsets());
    const stored = terms.map(storable);
    // The width is measured on the limited terms, across both groups, since one field has to serve
    // them all.
    const bits = this.isIdentical ? this._emptyWidth() : data.calculateMaxBits(true, stored);
    data.bitsPending = 0;
    data.writeUB(1, this.hasAddTerms ? 1 : 0);
    data.writeUB(1, this.hasMultTerms ? 1 : 0);
    data.writeUB(4, bits);
    for (const term of stored) data.writeSB(bits, term);
  }

  clone(): SWFColorTransform {
    return this._copyTo(new SWFColorTransform());
  }

  /**
   * Fills a copy made by the caller, so that each class can return its own type from `clone`.
   */
  protected _copyTo<T extends SWFColorTransform>(copy: T): T {
    copy.hasAddTerms = this.hasAddTerms;
    copy.hasMultTerms = this.hasMultTerms;
    return copy.__copyFrom(this);
  }

  protected _readMultipliers(data: SWFData, bits: number): void {
    this.redMultiplier = data.readSB(bits) / 256;
    this.greenMultiplier = data.readSB(bits) / 256;
    this.blueMultiplier = data.readSB(bits) / 256;
  }

  protected _readOffsets(data: SWFData, bits: number): void {
    this.redOffset = data.readSB(bits);
    this.greenOffset = data.readSB(bits);
    this.blueOffset = data.readSB(bits);
  }

  /**
   * The order must match that of `_readMultipliers`, because the terms carry no names in the file.
   */
  protected _multipliers(): number[] {
    return [this.redMultiplier, this.greenMultiplier, this.blueMultiplier];
  }

  protected _offsets(): number[] {
    return [this.redOffset, this.greenOffset, this.blueOffset];
  }

  /** Width written when there are no terms. */
  protected _emptyWidth(): number {
    return 0;
  }
}

function storable(term: number): number {
  // Fractions are cut towards zero, then the range is applied: a multiplier of 70 gives 17920 and
  // is stored as 16383.
  return Math.max(LOWEST_TERM, Math.min(HIGHEST_TERM, Math.trunc(term)));
}
