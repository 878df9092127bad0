/*
 * Adds an alpha plane and a stored image length to the whole-file image tag. The content is the
 * ID, the length of the image, optional parameters, the image, and alpha up to the end of the tag.
 * The parameter methods do nothing here; a subclass overrides them to put fields between the
 * length and the image without repeating parse or writeContent.
 */
import type { uint } from "../../../kernel/numbers";
import type { ByteArray } from "../../../language/ByteArray";
import { BitmapType } from "../../consts/media";
import { TagType } from "../../consts/TagType";
import type { SWFData } from "../../SWFData";
import { registerTag } from "../../TagBase";
import { requireBytes, takeBytes } from "../byteViews";
import { TagDefineBitsJPEG2 } from "./TagDefineBitsJPEG2";

/** An image file, with an alpha plane for a JPEG. */
export class TagDefineBitsJPEG3 extends TagDefineBitsJPEG2 {
  static override readonly TYPE: uint = TagType.DefineBitsJPEG3;

  static {
    registerTag(TagDefineBitsJPEG3, "DefineBitsJPEG3", 3, { level: 3 });
  }

  /** The alpha plane is compressed with zlib. */
  static override create(
    characterId: uint,
    file: ByteArray,
    alpha: ByteArray | null = null,
  ): TagDefineBitsJPEG3 {
    const tag = new TagDefineBitsJPEG3();
    tag.characterId = characterId;
    tag._setImage(file);
    tag.bitmapAlphaData = alpha;
    return tag;
  }

  override parse(data: SWFData, length: uint, _version: uint, _async = false): void {
    const end = data.position + length;
    this.characterId = data.readUI16();
    const imageLength = data.readUI32();
    // Must run before the image is taken, since whatever it reads moves the position from which
    // the image is measured.
    this._parseParameters(data);
    // A damaged length must not reach into the next tags.
    this._setImage(takeBytes(data, Math.min(data.position + imageLength, end)));
    // What follows the image is alpha. A tag of 106 bytes with an image of 80 has 6 bytes of head
    // and leaves 20.
    if (data.position < end) this.bitmapAlphaData = takeBytes(data, end);
  }

  protected _parseParameters(_data: SWFData): void {}

  /**
   * Must write exactly the bytes that _parseParameters reads, or the image starts at the wrong
   * place.
   */
  protected _writeParameters(_content: SWFData): void {}

  protected _parameterText(): string {
    return "";
  }

  protected override writeContent(content: SWFData): void {
    const image = requireBytes(this.bitmapData, this.characterId);
    content.writeUI16(this.characterId);
    // Counts the image alone, without parameters or alpha, as parse expects.
    content.writeUI32(image.length);
    this._writeParameters(content);
    content.writeBytes(image);
    if (this.bitmapAlphaData) content.writeBytes(this.bitmapAlphaData);
  }

  protected override describe(): string {
    const type = `${BitmapType.toString(this.bitmapType)}${this._parameterText()}`;
    const alphaLength = this.bitmapAlphaData?.length ?? 0;
    const alpha = alphaLength > 0 ? `true, BitmapAlphaLength: ${alphaLength}` : "false";
    const length = this.bitmapData?.length ?? 0;
    return `ID: ${this.characterId}, Type: ${type}, HasAlphaData: ${alpha}, BitmapLength: ${length}`;
  }
}
