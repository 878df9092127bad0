/*
 * Adds a deblocking parameter to the image with alpha by filling in the parent's parameter
 * methods, and carries it through cloning and listing.
 */
import type { uint } from "../../../kernel/numbers";
import { TagType } from "../../consts/TagType";
import type { SWFData } from "../../SWFData";
import { registerTag } from "../../TagBase";
import { TagDefineBitsJPEG3 } from "./TagDefineBitsJPEG3";

export class TagDefineBitsJPEG4 extends TagDefineBitsJPEG3 {
  static override readonly TYPE: uint = TagType.DefineBitsJPEG4;

  /** How much the edges of JPEG blocks are to be smoothed; decoding leaves them as they are. */
  deblockParam = 0;

  static {
    registerTag(TagDefineBitsJPEG4, "DefineBitsJPEG4", 10, { level: 4 });
  }

  /**
   * The parent derives the version from the image type; here the registered one holds for every
   * type.
   */
  override get version(): uint {
    return this.__kind.version;
  }

  override clone(): this {
    const copy = super.clone();
    copy.deblockParam = this.deblockParam;
    return copy;
  }

  protected override _parseParameters(data: SWFData): void {
    // An 8.8 fixed-point number in two bytes: 0x0180 is 1.5.
    this.deblockParam = data.readFIXED8();
  }

  protected override _writeParameters(content: SWFData): void {
    content.writeFIXED8(this.deblockParam);
  }

  protected override _parameterText(): string {
    return `, DeblockParam: ${this.deblockParam}`;
  }
}
