/*
 * Holds the measures of a font at one size as plain values handed to the constructor, and can make
 * a duplicate of itself. Nothing is calculated or checked here.
 */
import type { Rectangle } from "../../display/geometry/Rectangle";
import { AS3Object } from "../../kernel/AS3Object";
import { register } from "../../kernel/register";

/** Measures of a font at one size. Those of raised and lowered text are parts of the size. */
export class FontMetrics extends AS3Object {
  static {
    register(FontMetrics, "zovir.text.engine::FontMetrics");
  }

  constructor(
    public emBox: Rectangle,
    public strikethroughOffset: number,
    public strikethroughThickness: number,
    public underlineOffset: number,
    public underlineThickness: number,
    public subscriptOffset: number,
    public subscriptScale: number,
    public superscriptOffset: number,
    public superscriptScale: number,
    public lineGap = 0,
  ) {
    super();
  }

  /**
   * Passes the values in the order of the constructor. Nine of its ten parameters are numbers, so
   * two that changed places would get past the type checker.
   */
  __clone(): FontMetrics {
    return new FontMetrics(
      this.emBox.clone(),
      this.strikethroughOffset,
      this.strikethroughThickness,
      this.underlineOffset,
      this.underlineThickness,
      this.subscriptOffset,
      this.subscriptScale,
      this.superscriptOffset,
      this.superscriptScale,
      this.lineGap,
    );
  }
}
