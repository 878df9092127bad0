import type { uint } from "../../../kernel/numbers";
import type { ByteArray } from "../../../language/ByteArray";
import { BitmapType } from "../../consts/media";
import { TagType } from "../../consts/TagType";
import type { SWFData } from "../../SWFData";
import { registerTag } from "../../TagBase";
import { TagDefineBits } from "./TagDefineBits";

/** In this order; a file that fits none counts as JPEG. */
const SIGNATURES: readonly (readonly [type: number, bytes: readonly number[]])[] = [
  [BitmapType.JPEG, [0xff, 0xd8]],
  [BitmapType.JPEG, [0xff, 0xd9]],
  [BitmapType.PNG, [0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]],
  [BitmapType.GIF89A, [0x47, 0x49, 0x46, 0x38, 0x39, 0x61]],
];
/** The first SWF version that knows other files than JPEG here. */
const ANY_FILE_VERSION = 8;

/** A whole image file. */
export class TagDefineBitsJPEG2 extends TagDefineBits {
  static override readonly TYPE: uint = TagType.DefineBitsJPEG2;

  static {
    registerTag(TagDefineBitsJPEG2, "DefineBitsJPEG2", 2, { level: 2 });
  }

  /** From a JPEG, PNG or GIF file. */
  static create(characterId: uint, file: ByteArray): TagDefineBitsJPEG2 {
    const tag = new TagDefineBitsJPEG2();
    tag.characterId = characterId;
    tag._setImage(file);
    return tag;
  }

  override get version(): uint {
    return this.bitmapType === BitmapType.JPEG ? super.version : ANY_FILE_VERSION;
  }

  override parse(data: SWFData, length: uint, version: uint, async = false): void {
    super.parse(data, length, version, async);
    this._setImage(this.bitmapData!);
  }

  /** Takes the file, and its type from its first bytes. */
  protected _setImage(file: ByteArray): void {
    this.bitmapData = file;
    const known = SIGNATURES.find(([, bytes]) => bytes.every((byte, i) => file.__get(i) === byte));
    if (known) this.bitmapType = known[0];
  }

  protected override describe(): string {
    const type = BitmapType.toString(this.bitmapType);
    return `ID: ${this.characterId}, Type: ${type}, BitmapLength: ${this.bitmapData?.length ?? 0}`;
  }
}
