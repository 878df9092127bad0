/*
 * Holds one gradient stop at the start and at the end of a morph, and computes the plain stop in
 * between. Both ends are stored in full, so a stop takes 10 bytes: a place and an RGBA colour,
 * twice.
 */
import type { uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import type { SWFData } from "../SWFData";
import { ColorUtils } from "../utils/ColorUtils";
import { SWFGradientRecord } from "./SWFGradientRecord";

export class SWFMorphGradientRecord {
  startRatio: uint = 0;
  startColor: uint = 0;
  endRatio: uint = 0;
  endColor: uint = 0;

  static {
    register(this, "zovir.__native.format.swf.data::SWFMorphGradientRecord", { plain: true });
  }

  constructor(data: SWFData | null = null) {
    if (data !== null) this.parse(data);
  }

  parse(data: SWFData): void {
    this.startRatio = data.readUI8();
    this.startColor = data.readRGBA();
    // The fields run end by end, not place by place: the start colour lies between the two places.
    this.endRatio = data.readUI8();
    this.endColor = data.readRGBA();
  }

  publish(data: SWFData): void {
    data.writeUI8(this.startRatio);
    data.writeRGBA(this.startColor);
    data.writeUI8(this.endRatio);
    data.writeRGBA(this.endColor);
  }

  getMorphedGradientRecord(ratio = 0): SWFGradientRecord {
    const record = new SWFGradientRecord();
    record.color = ColorUtils.interpolate(this.startColor, this.endColor, ratio);
    // The place must be a whole number, so the fraction is cut off: from 0 to 255 at ratio 0.5
    // gives 127.5, kept as 127.
    record.ratio = Math.trunc(this.startRatio + (this.endRatio - this.startRatio) * ratio);
    return record;
  }

  toString(): string {
    const start = ColorUtils.rgbaToString(this.startColor);
    const end = ColorUtils.rgbaToString(this.endColor);
    return `[${this.startRatio},${start},${this.endRatio},${end}]`;
  }
}
