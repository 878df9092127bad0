import type { uint } from "../../../kernel/numbers";
import { TagType } from "../../consts/TagType";
import { IDisplayListTag } from "../../ITag";
import type { SWFData } from "../../SWFData";
import { registerTag, TagBase } from "../../TagBase";

/** Ends a timeline. */
export class TagEnd extends TagBase {
  static readonly TYPE: uint = TagType.End;

  static {
    registerTag(TagEnd, "End", 1);
  }
}

/** Ends a frame. */
export class TagShowFrame extends TagBase implements IDisplayListTag {
  static readonly TYPE: uint = TagType.ShowFrame;

  static {
    registerTag(TagShowFrame, "ShowFrame", 1, { implements: IDisplayListTag });
  }
}

/** Clears a depth. The character, which files of the first version name, decides nothing. */
export class TagRemoveObject extends TagBase implements IDisplayListTag {
  static readonly TYPE: uint = TagType.RemoveObject;

  characterId: uint = 0;
  depth: uint = 0;

  static {
    registerTag(TagRemoveObject, "RemoveObject", 1, { implements: IDisplayListTag });
  }

  override parse(data: SWFData): void {
    this.characterId = data.readUI16();
    this.depth = data.readUI16();
  }

  protected override writeContent(content: SWFData): void {
    content.writeUI16(this.characterId);
    content.writeUI16(this.depth);
  }

  protected override describe(): string {
    return `CharacterID: ${this.characterId}, Depth: ${this.depth}`;
  }
}

export class TagRemoveObject2 extends TagRemoveObject {
  static override readonly TYPE: uint = TagType.RemoveObject2;

  static {
    registerTag(TagRemoveObject2, "RemoveObject2", 3, { level: 2 });
  }

  override parse(data: SWFData): void {
    this.depth = data.readUI16();
  }

  protected override writeContent(content: SWFData): void {
    content.writeUI16(this.depth);
  }

  protected override describe(): string {
    return `Depth: ${this.depth}`;
  }
}
