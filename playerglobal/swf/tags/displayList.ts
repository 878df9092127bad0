/*
 * Defines the two tags that mark the end of a timeline and of a frame. They add no content to what
 * TagBase provides; evaluating the module registers them.
 */
import type { uint } from "../../kernel/numbers";
import { TagType } from "../consts/TagType";
import { IDisplayListTag } from "../ITag";
import { registerTag, TagBase } from "../TagBase";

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
