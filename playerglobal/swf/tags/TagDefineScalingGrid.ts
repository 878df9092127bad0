/*
 * Carries a character id and one rectangle between the file and memory. Reading and writing keep
 * the same order, id first, and the record's length is not needed because the rectangle is the
 * last thing read.
 */
import type { uint } from "../../kernel/numbers";
import { TagType } from "../consts/TagType";
import type { SWFRectangle } from "../data/SWFRectangle";
import { IDefinitionTag } from "../ITag";
import type { SWFData } from "../SWFData";
import { registerTag, TagBase } from "../TagBase";

/** Tells which part of a sprite stretches while its corners keep their size. */
export class TagDefineScalingGrid extends TagBase implements IDefinitionTag {
  static readonly TYPE: uint = TagType.DefineScalingGrid;

  /** The sprite, which is defined elsewhere. */
  characterId: uint = 0;
  /**
   * Null in a new tag until parse or a caller sets it; writeContent then puts out the id alone.
   */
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
    // Cloned so that changing the rectangle of one tag leaves the other as it was; a missing one
    // stays null.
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
