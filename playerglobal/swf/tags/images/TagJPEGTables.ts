/*
 * Keeps the shared JPEG tables as raw bytes and writes them back unchanged. TagDefineBits reads
 * them through the getter when it decodes.
 */
import type { uint } from "../../../kernel/numbers";
import { ByteArray } from "../../../language/ByteArray";
import { TagType } from "../../consts/TagType";
import type { SWFData } from "../../SWFData";
import { registerTag, TagBase } from "../../TagBase";
import { takeBytes } from "../byteViews";

/** Tables that all `TagDefineBits` of a file share. */
export class TagJPEGTables extends TagBase {
  static readonly TYPE: uint = TagType.JPEGTables;

  private _jpegTables = new ByteArray();

  static {
    registerTag(TagJPEGTables, "JPEGTables", 1);
  }

  get jpegTables(): ByteArray {
    return this._jpegTables;
  }

  override parse(data: SWFData, length: uint): void {
    // An empty tag keeps the empty array. Otherwise takeBytes gets an end position, not a length.
    if (length > 0) this._jpegTables = takeBytes(data, data.position + length);
  }

  protected override writeContent(content: SWFData): void {
    content.writeBytes(this._jpegTables);
  }

  protected override describe(): string {
    return `Length: ${this._jpegTables.length}`;
  }
}
