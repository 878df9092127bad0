/*
 * Fills a byte array once with the binary data of a definition. The definition comes with the
 * constructor, or through presetTag, which only stores it and needs constructFromTag afterwards.
 */
import { register } from "../../kernel/register";
import { ByteArray } from "../../language/ByteArray";
import type { Definition } from "../symbolFactory";
import { TagDefineBinaryData } from "../tags/TagDefineBinaryData";

/** Bytes that a SWF file holds. */
export class ByteArraySymbol extends ByteArray {
  __tag: TagDefineBinaryData | null = null;
  private _isBuilt = false;

  static {
    register(ByteArraySymbol, "zovir.__native.format.swf.instance::ByteArray", { plain: true });
  }

  constructor(...definitions: readonly unknown[]) {
    super();
    this.constructFromTag(...definitions);
  }

  presetTag(definition: Definition | null): void {
    if (definition instanceof TagDefineBinaryData) this.__tag = definition;
  }

  constructFromTag(...definitions: readonly unknown[]): void {
    // Keeps a repeated call from touching bytes that a script may have changed.
    if (this._isBuilt) return;
    this.__tag = definitions.find((each) => each instanceof TagDefineBinaryData) ?? this.__tag;
    // Not yet marked as built, so a later call with a definition still works.
    if (this.__tag === null) return;
    this._isBuilt = true;
    this.__fromByteArray(this.__tag.binaryData);
  }
}
