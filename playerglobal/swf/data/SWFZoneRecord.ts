/*
 * Reads and writes the zones of a glyph: a count of one byte, that many zones, then a byte with
 * the two mask flags. The flags stand behind the list, so `parse` has to read every zone before it
 * can reach them.
 */
import { register } from "../../kernel/register";
import type { SWFData } from "../SWFData";
import type { SWFZoneData } from "./SWFZoneData";

const MASK_X = 1;
const MASK_Y = 2;

/** Where the strokes of a glyph lie, so that they can be set on whole pixels. */
export class SWFZoneRecord {
  maskX = false;
  maskY = false;
  private readonly _zoneData: SWFZoneData[] = [];

  static {
    register(this, "zovir.__native.format.swf.data::SWFZoneRecord", { plain: true });
  }

  constructor(data: SWFData | null = null) {
    if (data !== null) this.parse(data);
  }

  /**
   * Hands out the list itself, not a copy: zones added to it are counted and written by `publish`.
   */
  get zoneData(): SWFZoneData[] {
    return this._zoneData;
  }

  parse(data: SWFData): void {
    for (let left = data.readUI8(); left > 0; left--) this._zoneData.push(data.readZONEDATA());
    const flags = data.readUI8();
    this.maskX = (flags & MASK_X) !== 0;
    this.maskY = (flags & MASK_Y) !== 0;
  }

  publish(data: SWFData): void {
    data.writeUI8(this._zoneData.length);
    for (const zone of this._zoneData) data.writeZONEDATA(zone);
    data.writeUI8((this.maskX ? MASK_X : 0) | (this.maskY ? MASK_Y : 0));
  }

  toString(_indent = 0): string {
    const zones = this._zoneData.map((zone, index) => `, ${index}: ${zone}`);
    return `MaskY: ${this.maskY}, MaskX: ${this.maskX}${zones.join("")}`;
  }
}
