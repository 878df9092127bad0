/*
 * Reads, writes and lists tags that tie character IDs to names or classes. Two of them hold a
 * 16-bit count followed by that many records, and the records read and publish themselves; the
 * third holds one ID and gives the rest of its length to a name. Each class registers itself in a
 * static block, so the module must be loaded before tags of these types can be made.
 */
import type { uint } from "../../../kernel/numbers";
import { ByteArray } from "../../../language/ByteArray";
import { TagType } from "../../consts/TagType";
import { SWFAsset } from "../../data/SWFAsset";
import { SWFSymbol } from "../../data/SWFSymbol";
import type { SWFData } from "../../SWFData";
import { listText } from "../../Tag";
import { registerTag, TagBase } from "../../TagBase";

/** Gives characters the names under which other files import them. */
export class TagExportAssets extends TagBase {
  static readonly TYPE: uint = TagType.ExportAssets;

  assets: SWFAsset[] = [];

  static {
    registerTag(TagExportAssets, "ExportAssets", 5);
  }

  override parse(data: SWFData): void {
    // The count is read once, while the argument is built; the records then follow it in file
    // order.
    this.assets = Array.from({ length: data.readUI16() }, () => new SWFAsset(data));
  }

  protected override writeContent(content: SWFData): void {
    content.writeUI16(this.assets.length);
    for (const asset of this.assets) asset.publish(content);
  }

  protected override describe(indent: uint): string {
    return listText("Assets", this.assets, indent);
  }
}

/** Binds characters to classes. */
export class TagSymbolClass extends TagBase {
  static readonly TYPE: uint = TagType.SymbolClass;

  symbols: SWFSymbol[] = [];

  static {
    registerTag(TagSymbolClass, "SymbolClass", 9);
  }

  override parse(data: SWFData): void {
    this.symbols = readSymbols(data);
  }

  protected override writeContent(content: SWFData): void {
    writeSymbols(content, this.symbols);
  }

  protected override describe(indent: uint): string {
    return listText("Symbols", this.symbols, indent);
  }
}

/** Carries a name for one character, which nothing uses. */
export class TagNameCharacter extends TagBase {
  static readonly TYPE: uint = TagType.NameCharacter;

  characterId: uint = 0;
  /** The name with the zero that ends it. */
  binaryData = new ByteArray();

  static {
    registerTag(TagNameCharacter, "NameCharacter", 3);
  }

  override parse(data: SWFData, length: uint): void {
    this.characterId = data.readUI16();
    // The length includes the two bytes of the ID: a length of 7 leaves 5 for the name. The test
    // also keeps 0 away from readBytes, where ByteArray takes 0 to mean all the bytes left.
    if (length > 2) data.readBytes(this.binaryData, 0, length - 2);
  }

  clone(): TagNameCharacter {
    const copy = new TagNameCharacter();
    copy.characterId = this.characterId;
    // The bytes go into an array of the copy's own, so a later change to one tag does not reach
    // the other.
    copy.binaryData.writeBytes(this.binaryData);
    return copy;
  }

  protected override writeContent(content: SWFData): void {
    content.writeUI16(this.characterId);
    if (this.binaryData.length > 0) content.writeBytes(this.binaryData);
  }

  protected override describe(): string {
    const text = `ID: ${this.characterId}`;
    if (this.binaryData.length === 0) return text;
    // Reading moves the position, so it is set to the start before and after. Five stored bytes
    // give a name of four, without the closing zero.
    this.binaryData.position = 0;
    const name = this.binaryData.readUTFBytes(this.binaryData.length - 1);
    this.binaryData.position = 0;
    return `${text}, Name: ${name}`;
  }
}

export function readSymbols(data: SWFData): SWFSymbol[] {
  return Array.from({ length: data.readUI16() }, () => new SWFSymbol(data));
}

export function writeSymbols(content: SWFData, symbols: readonly SWFSymbol[]): void {
  content.writeUI16(symbols.length);
  for (const symbol of symbols) symbol.publish(content);
}
