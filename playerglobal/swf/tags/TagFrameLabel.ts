/*
 * Reads and writes a frame's name, followed by an optional flag byte whose absence means false.
 */
import type { uint } from "../../kernel/numbers";
import { TagType } from "../consts/TagType";
import type { SWFData } from "../SWFData";
import { registerTag, TagBase } from "../TagBase";

/** Names the frame in which it stands. */
export class TagFrameLabel extends TagBase {
  static readonly TYPE: uint = TagType.FrameLabel;

  frameName: string | null = null;
  namedAnchorFlag = false;

  static {
    registerTag(TagFrameLabel, "FrameLabel", 3);
  }

  override parse(data: SWFData, length: uint): void {
    const end = data.position + length;
    this.frameName = data.readString();
    // Only the length tells whether the flag is there: "intro" takes 6 bytes with its closing
    // zero, so a length of 6 has no flag and 7 has one.
    if (data.position < end) this.namedAnchorFlag = data.readUI8() === 1;
  }

  protected override writeContent(content: SWFData): void {
    content.writeString(this.frameName ?? "");
    if (this.namedAnchorFlag) content.writeUI8(1);
  }

  protected override describe(): string {
    return `Name: ${this.frameName}${this.namedAnchorFlag ? ", NamedAnchor = true" : ""}`;
  }
}
