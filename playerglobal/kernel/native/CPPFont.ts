/*
 * Wraps a font object that lives inside the native module. Loading keeps the object's address and
 * copies its metrics into fields, so reading them costs no call. The glyph methods pass that
 * address to the module, take state 0 as success and then read the numbers from the core's answer
 * slots. Without a loaded font they give zeros or draw nothing.
 */
import type { GlyphBox, GlyphRecord, NativeFont } from "./contract";
import type { Core } from "./core";

/** The metrics in the order in which the module writes them. */
const METRICS = [
  "numGlyphs",
  "unitsPerEm",
  "usWinAscent",
  "usWinDescent",
  "advanceWidthMax",
  "typoAscent",
  "typoDescent",
  "typoLineGap",
  "underlinePos",
  "underlineThickness",
  "underlinePosYMin",
  "underlinePosYMax",
  "ySubscriptYSize",
  "ySubscriptYOffset",
  "ySuperscriptYSize",
  "ySuperscriptYOffset",
  "yStrikeoutSize",
  "yStrikeoutPosition",
] as const;

export class CPPFont implements NativeFont {
  numGlyphs = 0;
  unitsPerEm = 0;
  usWinAscent = 0;
  usWinDescent = 0;
  advanceWidthMax = 0;
  typoAscent = 0;
  typoDescent = 0;
  typoLineGap = 0;
  underlinePos = 0;
  underlineThickness = 0;
  underlinePosYMin = 0;
  underlinePosYMax = 0;
  ySubscriptYSize = 0;
  ySubscriptYOffset = 0;
  ySuperscriptYSize = 0;
  ySuperscriptYOffset = 0;
  yStrikeoutSize = 0;
  yStrikeoutPosition = 0;
  readonly fontId: number;
  private readonly _core: Core;
  /** Address of the module's font object; 0 while no font is loaded. */
  private _font = 0;

  constructor(core: Core, fontId: number) {
    this._core = core;
    this.fontId = fontId;
  }

  load(address: number): boolean {
    // Closes an earlier font first, so one instance can load several files in turn without
    // leaking. If the new file is refused, the address stays 0.
    this.delete();
    const core = this._core;
    const done = core.call(core.exports.font_open, address) === 0;
    if (!done) return false;
    this._font = core.answer(0);
    // Slot 0 holds the font's address, so the metrics begin at slot 1: unitsPerEm, at index 1,
    // comes from slot 2.
    for (let i = 0; i < METRICS.length; i++) this[METRICS[i]] = core.answer(1 + i);
    return true;
  }

  getGlyph(charCode: number): GlyphRecord {
    const core = this._core;
    const found = this._call(core.exports.font_glyph, charCode) === 0;
    return {
      found,
      index: found ? core.answer(0) : 0,
      leftSideBearing: found ? core.answer(1) : 0,
      y1: found ? core.answer(2) : 0,
      y2: found ? core.answer(3) : 0,
      advanceWidth: found ? core.answer(4) : 0,
    };
  }

  kernAdvance(glyphIndex: number, nextGlyphIndex: number): number {
    // The entry returns the kerning itself and not a state, so this skips _call, whose -1 would
    // pass for a distance.
    if (this._font === 0) return 0;
    return this._core.exports.font_kerning(this._font, glyphIndex, nextGlyphIndex);
  }

  getGlyphScaleMatrix(glyphIndex: number, a: number, b: number, c: number, d: number): GlyphBox {
    const core = this._core;
    const found = this._call(core.exports.font_box, glyphIndex, a, b, c, d) === 0;
    return {
      x1: found ? core.answer(0) : 0,
      x2: found ? core.answer(1) : 0,
      y1: found ? core.answer(2) : 0,
      y2: found ? core.answer(3) : 0,
    };
  }

  renderGlyphMatrix(
    buffer: number,
    glyphIndex: number,
    a: number,
    b: number,
    c: number,
    d: number,
    width: number,
    height: number,
    border: number,
  ): number {
    const { font_render } = this._core.exports;
    this._call(font_render, buffer, glyphIndex, a, b, c, d, width, height, border);
    // The address comes back whatever the state was; with no font loaded the buffer is left as it
    // is.
    return buffer;
  }

  delete(): void {
    if (this._font !== 0) this._core.call(this._core.exports.font_close, this._font);
    // Clearing the address makes a second delete do nothing.
    this._font = 0;
  }

  /**
   * Puts the font's address before the arguments. The -1 for a missing font differs from the
   * success state 0, so callers treat it like a failure in the module.
   */
  private _call(entry: (...args: number[]) => number, ...args: number[]): number {
    return this._font === 0 ? -1 : this._core.call(entry, this._font, ...args);
  }
}
