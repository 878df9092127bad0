/*
 * Gives two kinds of encryption tags their own type and name while TagUnknown handles their
 * content. The shared base reads both from the registered kind, so the subclasses need no
 * constructor, only a TYPE and a registration.
 */
import type { uint } from "../../../kernel/numbers";
import { TagType } from "../../consts/TagType";
import { registerTag } from "../../TagBase";
import { TagUnknown } from "../../TagUnknown";

/** Left in files by tools that encrypt them; what it holds is unknown. */
abstract class EncryptionTag extends TagUnknown {
  override get type(): uint {
    return this.__kind.type;
  }

  override get name(): string {
    return this.__kind.name;
  }
}

export class TagSWFEncryptActions extends EncryptionTag {
  static override readonly TYPE: uint = TagType.SWFEncryptActions;

  static {
    registerTag(TagSWFEncryptActions, "SWFEncryptActions", 0, { package: "tags.etc" });
  }
}

export class TagSWFEncryptSignature extends EncryptionTag {
  static override readonly TYPE: uint = TagType.SWFEncryptSignature;

  static {
    registerTag(TagSWFEncryptSignature, "SWFEncryptSignature", 0, { package: "tags.etc" });
  }
}
