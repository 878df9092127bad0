/*
 * Wraps another tag and answers with that tag's type number under a name of question marks;
 * publishing it throws, so that no record is written for it.
 */
import { Error } from "../kernel/errors/Error";
import type { uint } from "../kernel/numbers";
import type { ITag } from "./ITag";
import type { SWFData } from "./SWFData";
import { registerTag, TagBase } from "./TagBase";

/** Stands for a tag that a listener refused because its length is wrong. */
export class TagBroken extends TagBase {
  static readonly TYPE: uint = 0;

  private readonly _source: ITag;

  static {
    registerTag(TagBroken, "Broken", 0);
  }

  constructor(source: ITag) {
    super();
    this._source = source;
  }

  /**
   * Without this, TagBase would answer the 0 that is registered as `TYPE`.
   */
  override get type(): uint {
    return this._source.type;
  }

  override get name(): string {
    return "????";
  }

  override publish(_data: SWFData, _version: uint): void {
    throw new Error("This tag is broken.");
  }
}
