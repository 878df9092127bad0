/*
 * Reads, writes, copies and prints one record of a button. The level decides how far a record
 * reaches: level 1 ends after the matrix, while higher ones go on with a colour transform and,
 * where the flags announce them, filters and a blend mode. The flags are stored as read and never
 * derived from the other fields, so code that sets filters or a blend mode must set the matching
 * bit too. `parse` and `publish` have to be given the same level for the bytes to match.
 */
import type { uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { BlendMode } from "../consts/BlendMode";
import { BUTTON_STATES } from "../consts/ButtonState";
import type { SWFData } from "../SWFData";
import type { IFilter } from "./filters/IFilter";
import type { SWFColorTransformWithAlpha } from "./SWFColorTransformWithAlpha";
import { SWFMatrix } from "./SWFMatrix";

/**
 * These two bits lie directly above the four state bits.
 */
export const HAS_FILTER_LIST = 0x10;
export const HAS_BLEND_MODE = 0x20;

/** A character that a button shows in some of its states. */
export class SWFButtonRecord {
  /** The states in the low four bits, then whether there are filters and a blend mode. */
  flags: uint = 0;
  characterId: uint = 0;
  placeDepth: uint = 0;
  placeMatrix: SWFMatrix = new SWFMatrix();
  /** This and what follows exists from level 2 on. */
  colorTransform: SWFColorTransformWithAlpha | null = null;
  /**
   * Stays null while its flag is unset; with the flag set, `publish` needs a list, even an empty
   * one.
   */
  filterList: IFilter[] | null = null;
  blendMode: uint = 0;

  static {
    register(this, "zovir.__native.format.swf.data::SWFButtonRecord", { plain: true });
  }

  constructor(data: SWFData | null = null, level = 1) {
    if (data !== null) this.parse(data, level);
  }

  parse(data: SWFData, level = 1): void {
    this.flags = data.readUI8();
    this.characterId = data.readUI16();
    this.placeDepth = data.readUI16();
    this.placeMatrix = data.readMATRIX();
    // The colour transform, filters and blend mode keep their defaults here.
    if (level < 2) return;
    this.colorTransform = data.readCXFORMWITHALPHA();
    if (this.flags & HAS_FILTER_LIST) {
      this.filterList = [];
      // The count is read once, as the loop starts; each pass then reads one whole filter.
      for (let left = data.readUI8(); left > 0; left--) this.filterList.push(data.readFILTER());
    }
    if (this.flags & HAS_BLEND_MODE) this.blendMode = data.readUI8();
  }

  publish(data: SWFData, level = 1): void {
    data.writeUI8(this.flags);
    data.writeUI16(this.characterId);
    data.writeUI16(this.placeDepth);
    data.writeMATRIX(this.placeMatrix);
    if (level < 2) return;
    // Must not be null from level 2 on. A record that was parsed at level 1 needs one before it
    // can be written at a higher level.
    data.writeCXFORMWITHALPHA(this.colorTransform!);
    if (this.flags & HAS_FILTER_LIST) {
      // The count takes a single byte, which leaves room for 255 filters.
      data.writeUI8(this.filterList!.length);
      for (const filter of this.filterList!) data.writeFILTER(filter);
    }
    if (this.flags & HAS_BLEND_MODE) data.writeUI8(this.blendMode);
  }

  /**
   * The matrix, the colour transform and each filter are cloned as well, so the copy can be
   * changed without touching this record.
   */
  clone(): SWFButtonRecord {
    const copy = new SWFButtonRecord();
    copy.flags = this.flags;
    copy.characterId = this.characterId;
    copy.placeDepth = this.placeDepth;
    copy.placeMatrix = this.placeMatrix.clone();
    copy.colorTransform = this.colorTransform?.clone() ?? null;
    copy.filterList = this.filterList?.map((filter) => filter.clone()) ?? null;
    copy.blendMode = this.blendMode;
    return copy;
  }

  toString(indent = 0): string {
    const { flags, placeMatrix, colorTransform } = this;
    // Keeps the names whose bit is set: flags of 0x05 have bits 0 and 2, which print as "up,down".
    const states = BUTTON_STATES.filter((_, bit) => (flags >> bit) & 1);
    const start = `\n${" ".repeat(indent + 2)}`;
    let text = `Depth: ${this.placeDepth}, CharacterID: ${this.characterId}, States: ${states}`;
    if (flags & HAS_BLEND_MODE) text += `, BlendMode: ${BlendMode.toString(this.blendMode)}`;
    // Matrices and colour transforms that change nothing are left out, to keep the listing short.
    if (!placeMatrix.__isIdentical()) text += `${start}Matrix: ${placeMatrix}`;
    if (colorTransform !== null && !colorTransform.isIdentical) {
      text += `${start}ColorTransform: ${colorTransform}`;
    }
    if (flags & HAS_FILTER_LIST) text += `${start}Filters:${this._filterLines(indent + 4)}`;
    return text;
  }

  private _filterLines(indent: number): string {
    const start = `\n${" ".repeat(indent)}`;
    // Flags may announce filters while the list is null; the text then ends after the heading.
    const filters = this.filterList ?? [];
    return filters.map((filter, i) => `${start}[${i}] ${filter.toString(indent)}`).join("");
  }
}
