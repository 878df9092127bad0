import { register } from "../../kernel/register";
import { Font } from "../../text/font/Font";
import type { Definition } from "../symbolFactory";
import { TagDefineFont } from "../tags/text/TagDefineFont";

/** A font of a SWF file, which stands for the one that was prepared from it. */
export class FontSymbol extends Font {
  __tag!: TagDefineFont | null;

  static {
    FontSymbol.prototype.__tag = null;
    register(FontSymbol, "zovir.__native.format.swf.instance::Font");
  }

  constructor(...definitions: readonly unknown[]) {
    super();
    this.constructFromTag(...definitions);
  }

  override presetTag(definition: Definition | null): void {
    if (definition instanceof TagDefineFont) this.__tag = definition;
  }

  override constructFromTag(...definitions: readonly unknown[]): void {
    const tag = definitions.find((each) => each instanceof TagDefineFont) ?? this.__tag;
    if (tag === null) return;
    this.__tag = tag;
    const hash = tag.root?.getHash() ?? null;
    this.__copyFrom(hash === null ? null : Font.__findEmbeddedFontByTag(tag.characterId, hash));
  }
}

/** The class that compilers give to an embedded font. */
export class FontAsset extends FontSymbol {
  static {
    register(FontAsset, "zovir.__native.format.swf.instance::FontAsset");
  }

  override toString(): string {
    return "[object FontAsset]";
  }
}
