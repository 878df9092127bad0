/*
 * Holds images stored as zlib-compressed pixels and turns them into bitmaps on demand. Parsing
 * only keeps the head and the compressed bytes; the first getInstance inflates them, converts them
 * with toPixels and keeps the bitmap. After success the compressed bytes are dropped, so cloning
 * and writing are possible only before that. One class body serves both tags, and the level
 * decides whether there is alpha.
 */
import { Event } from "../../../events/Event";
import type { uint } from "../../../kernel/numbers";
import { ByteArray } from "../../../language/ByteArray";
import { SubByteArray } from "../../../language/SubByteArray";
import type { BitmapData } from "../../../render/bitmap/BitmapData";
import { BitmapFormat } from "../../consts/media";
import { TagType } from "../../consts/TagType";
import { decoders, placeholder } from "../../decoders";
import { IDefinitionBitsTag } from "../../ITag";
import type { SWFData } from "../../SWFData";
import { registerTag, TagBase } from "../../TagBase";
import { copyBytes, requireBytes, takeBytes } from "../byteViews";
import { adoptImage } from "./adoptImage";
import { toPixels } from "./losslessPixels";

/** An opaque image as pixels. It is decoded when it is first shown. */
export class TagDefineBitsLossless extends TagBase implements IDefinitionBitsTag {
  static readonly TYPE: uint = TagType.DefineBitsLossless;

  characterId: uint = 0;
  bitmapFormat: uint = 0;
  bitmapWidth: uint = 0;
  bitmapHeight: uint = 0;
  /** The number of colours less 1. */
  bitmapColorTableSize: uint = 0;
  /** Null once the image is decoded. */
  zlibBitmapData: ByteArray | null = new ByteArray();
  /** 1: whoever prepares the file leaves the image alone. */
  readonly decodeSynchronous = 1;
  private _instance: BitmapData | null = null;

  static {
    registerTag(TagDefineBitsLossless, "DefineBitsLossless", 2, { implements: IDefinitionBitsTag });
  }

  override parse(data: SWFData, length: uint): void {
    const end = data.position + length;
    this.characterId = data.readUI16();
    this.bitmapFormat = data.readUI8();
    this.bitmapWidth = data.readUI16();
    this.bitmapHeight = data.readUI16();
    // Only images with a colour table have this byte. It must be read before the rest is taken as
    // compressed data.
    if (this.bitmapFormat === BitmapFormat.BIT_8) this.bitmapColorTableSize = data.readUI8();
    this.zlibBitmapData = takeBytes(data, end);
  }

  clone(): this {
    const copy = new (this.constructor as new () => this)();
    copy.characterId = this.characterId;
    copy.bitmapFormat = this.bitmapFormat;
    copy.bitmapWidth = this.bitmapWidth;
    copy.bitmapHeight = this.bitmapHeight;
    copy.bitmapColorTableSize = this.bitmapColorTableSize;
    copy.zlibBitmapData = copyBytes(requireBytes(this.zlibBitmapData, this.characterId));
    return copy;
  }

  getInstance(): BitmapData {
    // Later calls return the same bitmap. If decode had no decoder to use, the placeholder is
    // returned and the next call tries again.
    if (this._instance === null) this.decode();
    return this._instance ?? placeholder();
  }

  /** Throws when the data is damaged, and so does the next attempt. */
  decode(onComplete?: (result: Event) => void, _onError?: (reason: Event) => void): number {
    const decoder = decoders.image;
    if (decoder !== null && this.zlibBitmapData !== null) {
      const { bitmapWidth: width, bitmapHeight: height } = this;
      // The base tag is below level 2 and opaque; TagDefineBitsLossless2 is registered with level
      // 2 and so keeps its alpha.
      const transparent = this.level > 1;
      // In an array of its own: the compressed bytes stay for another attempt.
      const data = new SubByteArray(this.zlibBitmapData);
      // The second argument is the size of the finished pixels at four bytes each: 24 for an image
      // of 3 by 2.
      data.uncompress("zlib", width * height * 4);
      // The colour count is stored less 1, so a byte of 1 means 2 colours and 255 means 256.
      const image = {
        format: this.bitmapFormat,
        colorCount: this.bitmapColorTableSize + 1,
        width,
        height,
        transparent,
      };
      const pixels = toPixels(data.__bytes(), image);
      const bitmap = decoder.fromPixels(pixels, width, height, transparent);
      this._instance = bitmap;
      adoptImage(bitmap, this);
      // Comes last, so that an exception in any step above leaves the compressed bytes in place.
      this.__gc();
    }
    // Reached after decoding, when the image was decoded earlier, and when there is no decoder.
    // Damaged data throws before this line and does not go to the error callback.
    onComplete?.(new Event(Event.COMPLETE));
    return 1;
  }

  __gc(): void {
    this.zlibBitmapData = null;
  }

  protected override hasLongHeader(): boolean {
    return true;
  }

  protected override writeContent(content: SWFData): void {
    // Throws once the image has been decoded, before any output is written.
    const bytes = requireBytes(this.zlibBitmapData, this.characterId);
    content.writeUI16(this.characterId);
    content.writeUI8(this.bitmapFormat);
    content.writeUI16(this.bitmapWidth);
    content.writeUI16(this.bitmapHeight);
    // Under the same condition as in parse, so that the head has the same layout when it is read
    // again.
    if (this.bitmapFormat === BitmapFormat.BIT_8) content.writeUI8(this.bitmapColorTableSize);
    content.writeBytes(bytes);
  }

  protected override describe(): string {
    const format = BitmapFormat.toString(this.bitmapFormat);
    const size = `(${this.bitmapWidth},${this.bitmapHeight})`;
    return `ID: ${this.characterId}, Format: ${format}, Size: ${size}`;
  }
}

/** An image with alpha; its colours are premultiplied. */
export class TagDefineBitsLossless2 extends TagDefineBitsLossless {
  static override readonly TYPE: uint = TagType.DefineBitsLossless2;

  static {
    registerTag(TagDefineBitsLossless2, "DefineBitsLossless2", 3, { level: 2 });
  }
}
