/*
 * Holds two tags that attach data to a character id: embedded bytes, and the grid by which a
 * sprite stretches. In both, parse and writeContent have to agree on the order of the fields. The
 * static blocks register the classes as soon as the module is evaluated, so importing it is enough
 * to make them known.
 */
import type { uint } from "../../kernel/numbers";
import { ByteArray } from "../../language/ByteArray";
import { TagType } from "../consts/TagType";
import type { SWFRectangle } from "../data/SWFRectangle";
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
    // Read only to move past the four bytes; writeContent puts 0 in their place.
    data.readUI32();
    // A length of 10 leaves 4 bytes of data; one of 6 leaves none, and the array stays empty. The
    // check avoids a read with length 0, which ActionScript's ByteArray takes as "all that is
    // left".
    if (length > BINARY_HEADER) data.readBytes(this.binaryData, 0, length - BINARY_HEADER);
  }

  clone(): TagDefineBinaryData {
    const copy = new TagDefineBinaryData();
    copy.characterId = this.characterId;
    // Copies the bytes into the new tag's own array, so that later changes to one do not show in
    // the other.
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

/** Tells which part of a sprite stretches while its corners keep their size. */
export class TagDefineScalingGrid extends TagBase implements IDefinitionTag {
  static readonly TYPE: uint = TagType.DefineScalingGrid;

  /** The sprite, which is defined elsewhere. */
  characterId: uint = 0;
  splitter: SWFRectangle | null = null;

  static {
    registerTag(TagDefineScalingGrid, "DefineScalingGrid", 8, { implements: IDefinitionTag });
  }

  override parse(data: SWFData): void {
    this.characterId = data.readUI16();
    this.splitter = data.readRECT();
  }

  clone(): TagDefineScalingGrid {
    const copy = new TagDefineScalingGrid();
    copy.characterId = this.characterId;
    // The rectangle is cloned too, so the tags share no state; a missing one stays null.
    copy.splitter = this.splitter?.clone() ?? null;
    return copy;
  }

  protected override writeContent(content: SWFData): void {
    content.writeUI16(this.characterId);
    if (this.splitter) content.writeRECT(this.splitter);
  }

  protected override describe(): string {
    return `CharacterID: ${this.characterId}, Splitter: ${this.splitter}`;
  }
}
