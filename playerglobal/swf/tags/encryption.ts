/*
 * Keeps two kinds of encryption tags as unknown content, but under names of their own. Each
 * constructor passes its type code to TagUnknown.
 */
import type { uint } from "../../kernel/numbers";
import { TagType } from "../consts/TagType";
import { registerTag } from "../TagBase";
import { TagUnknown } from "../TagUnknown";

/* Left in files by tools that encrypt them; what they hold is unknown. */

export class TagSWFEncryptActions extends TagUnknown {
  static override readonly TYPE: uint = TagType.SWFEncryptActions;

  static {
    registerTag(TagSWFEncryptActions, "SWFEncryptActions", 0, { package: "tags.etc" });
  }

  constructor() {
    super(TagSWFEncryptActions.TYPE);
  }

  /**
   * Takes the name from the registered kind, so the name given to registerTag is the one that
   * shows.
   */
  override get name(): string {
    return this.__kind.name;
  }
}

export class TagSWFEncryptSignature extends TagUnknown {
  static override readonly TYPE: uint = TagType.SWFEncryptSignature;

  static {
    registerTag(TagSWFEncryptSignature, "SWFEncryptSignature", 0, { package: "tags.etc" });
  }

  constructor() {
    super(TagSWFEncryptSignature.TYPE);
  }

  override get name(): string {
    return this.__kind.name;
  }
}
