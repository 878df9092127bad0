/*
 * Holds an encoded image from parsing until decoding, then the finished bitmap in its place.
 * Parsing fills bitmapData, decode passes it to the shared image decoder, and the result goes to
 * _instance and to the file that owns the tag. Decoding frees the encoded bytes, so cloning and
 * writing must happen before it. A level 1 JPEG also needs jpegTablesTag, which must be set from
 * outside before decode is called.
 */
import { Event } from "../../../events/Event";
import { IOErrorEvent } from "../../../events/IOErrorEvent";
import type { uint } from "../../../kernel/numbers";
import { ByteArray } from "../../../language/ByteArray";
import type { BitmapData } from "../../../render/bitmap/BitmapData";
import { BitmapType } from "../../consts/media";
import { TagType } from "../../consts/TagType";
import { decoders, placeholder } from "../../decoders";
import { IDefinitionBitsTag } from "../../ITag";
import type { SWFData } from "../../SWFData";
import { registerTag, TagBase } from "../../TagBase";
import { wholeJpeg } from "../../utils/jpeg";
import { copyBytes, requireBytes, takeBytes } from "../byteViews";
import { adoptImage } from "./adoptImage";
import type { TagJPEGTables } from "./TagJPEGTables";

/** An image file without its tables, which stand in a tag of their own. */
export class TagDefineBits extends TagBase implements IDefinitionBitsTag {
  static readonly TYPE: uint = TagType.DefineBits;

  characterId: uint = 0;
  bitmapType: uint = BitmapType.JPEG;
  /** The image file; null once it is decoded. */
  bitmapData: ByteArray | null = new ByteArray();
  /** An alpha for each pixel, compressed with zlib. */
  bitmapAlphaData: ByteArray | null = null;
  jpegTablesTag: TagJPEGTables | null = null;
  /** 0: whoever prepares the file decodes the image before anything is shown. */
  readonly decodeSynchronous = 0;
  private _instance: BitmapData | null = null;

  static {
    registerTag(TagDefineBits, "DefineBits", 1, { implements: IDefinitionBitsTag });
  }

  override parse(data: SWFData, length: uint, _version: uint, _async = false): void {
    const end = data.position + length;
    this.characterId = data.readUI16();
    // When the tag holds nothing but its ID, bitmapData stays the empty array it began as.
    if (end > data.position) this.bitmapData = takeBytes(data, end);
  }

  clone(): this {
    // Built from the constructor of this object, so that a subclass is cloned as its own kind.
    const copy = new (this.constructor as new () => this)();
    copy.characterId = this.characterId;
    copy.bitmapType = this.bitmapType;
    copy.bitmapData = copyBytes(requireBytes(this.bitmapData, this.characterId));
    copy.bitmapAlphaData = this.bitmapAlphaData && copyBytes(this.bitmapAlphaData);
    return copy;
  }

  /** The callbacks get an event, possibly before this returns. Without a decoder nothing is done. */
  decode(onComplete?: (result: Event) => void, onError?: (reason: Event) => void): number {
    const decoder = decoders.image;
    // A second call also ends here, because the first one freed the bytes; it reports completion
    // at once.
    if (decoder === null || this.bitmapData === null) {
      onComplete?.(new Event(Event.COMPLETE));
      return 1;
    }
    decoder.decode(this._file(this.bitmapData), this.bitmapAlphaData, {
      complete: (bitmap) => {
        // The bitmap is stored before the callback runs, so a listener can already get it from
        // getInstance.
        this._instance = bitmap;
        adoptImage(bitmap, this);
        this.__gc();
        onComplete?.(new Event(Event.COMPLETE));
      },
      error: (reason) => {
        // Failure frees the bytes too: there is no second attempt, and getInstance keeps returning
        // the placeholder.
        this.__gc();
        onError?.(new IOErrorEvent(IOErrorEvent.IO_ERROR, false, false, String(reason)));
      },
    });
    return 1;
  }

  getInstance(): BitmapData {
    return this._instance ?? placeholder();
  }

  __gc(): void {
    this.bitmapData = null;
    this.bitmapAlphaData = null;
  }

  protected override hasLongHeader(): boolean {
    return true;
  }

  protected override writeContent(content: SWFData): void {
    // Fetched before anything is written, so that a freed image throws without leaving half a tag
    // in the output.
    const bytes = requireBytes(this.bitmapData, this.characterId);
    content.writeUI16(this.characterId);
    content.writeBytes(bytes);
  }

  protected override describe(): string {
    return `ID: ${this.characterId}, BitmapLength: ${this.bitmapData?.length ?? 0}`;
  }

  private _file(image: ByteArray): ByteArray {
    // Other kinds of file go to the decoder as they are. Only level 1 joins the shared tables to a
    // JPEG; higher levels pass null.
    if (this.bitmapType !== BitmapType.JPEG) return image;
    return wholeJpeg(image, this.level === 1 ? (this.jpegTablesTag?.jpegTables ?? null) : null);
  }
}
