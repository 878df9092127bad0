/*
 * Reads and writes a record made of a character id, four skipped bytes and a payload that takes up
 * the rest of the length.
 */
import type { uint } from "../../kernel/numbers";
import { ByteArray } from "../../language/ByteArray";
import { TagType } from "../consts/TagType";
import { IDefinitionTag } from "../ITag";
import type { SWFData } from "../SWFData";
import { registerTag, TagBase } from "../TagBase";

/** Character id and four bytes without a meaning. */
const BINARY_HEADER = 6;

/** Bytes that a program embeds. */
export class TagDefineBinaryData extends TagBase implements IDefinitionTag {
  static readonly TYPE: uint = TagType.DefineBinaryData;

  characterId: uint = 0;
  binaryData = new ByteArray();

  static {
    registerTag(TagDefineBinaryData, "DefineBinaryData", 9, { implements: IDefinitionTag });
  }

  override parse(data: SWFData, length: uint): void {
    this.characterId = data.readUI16();
    // Read only to move on; writeContent puts 0 here whatever the file had.
    data.readUI32();
    // A length of 10 leaves 4 bytes to read. At 6 the call is left out, since a count of 0 means
    // all remaining bytes to an ActionScript ByteArray.
    if (length > BINARY_HEADER) data.readBytes(this.binaryData, 0, length - BINARY_HEADER);
  }

  clone(): TagDefineBinaryData {
    const copy = new TagDefineBinaryData();
    copy.characterId = this.characterId;
    // The copy fills its own ByteArray, so the two tags do not share one.
    copy.binaryData.writeBytes(this.binaryData);
    return copy;
  }

  protected override writeContent(content: SWFData): void {
    content.writeUI16(this.characterId);
    content.writeUI32(0);
    if (this.binaryData.length > 0) content.writeBytes(this.binaryData);
  }

  protected override describe(): string {
    return `ID: ${this.characterId}, Length: ${this.binaryData.length}`;
  }
}
