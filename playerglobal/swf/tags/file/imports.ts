/*
 * Reads and writes import tags and loads the files they name through decoders.file. While a load
 * runs, the module-wide `waiting` map records which file waits for which, and waitsFor searches it
 * before each new load to refuse rings. Both outcomes of a load remove the record again.
 */
import { Error } from "../../../kernel/errors/Error";
import type { uint } from "../../../kernel/numbers";
import { getAbsoluteURL } from "../../../kernel/utils/url";
import { TagType } from "../../consts/TagType";
import type { SWFSymbol } from "../../data/SWFSymbol";
import { decoders } from "../../decoders";
import type { SWF } from "../../SWF";
import type { SWFData } from "../../SWFData";
import { listText } from "../../Tag";
import { registerTag, TagBase } from "../../TagBase";
import { readSymbols, writeSymbols } from "./linkage";

/** Names another file whose classes this one uses. */
export class TagImportAssets extends TagBase {
  static readonly TYPE: uint = TagType.ImportAssets;

  readonly decodeSynchronous: 0 | 1 = 0;
  url: string | null = null;
  symbols: SWFSymbol[] = [];
  /**
   * Stays null until a load succeeds; copies of the tag do not receive it.
   */
  private _instance: SWF | null = null;

  static {
    registerTag(TagImportAssets, "ImportAssets", 5);
  }

  override parse(data: SWFData): void {
    this.url = data.readString();
    this.symbols = readSymbols(data);
  }

  /** The entries of the list are shared with the copy. */
  clone(): TagImportAssets {
    return this._copyTo(new TagImportAssets());
  }

  /** The imported file, once it is loaded. */
  getInstance(): SWF | null {
    return this._instance;
  }

  /** Answers 0 when there is nothing to load. */
  decode(onComplete?: (result: unknown) => void, onError?: (reason: unknown) => void): 0 | 1 {
    if (!this.url) {
      onComplete?.(undefined);
      return 0;
    }
    // Absolute addresses let different spellings of one file count as the same in the ring check.
    const address = getAbsoluteURL(this.url);
    const importer = getAbsoluteURL(this.root?.bytesURL ?? "");
    if (decoders.file === null || waitsFor(address, importer)) {
      const reason = decoders.file ? "imports itself" : "cannot be loaded here";
      onError?.(new Error(`The file ${this.url} ${reason}.`));
      // Also 1 after a refusal: the outcome was told through onError, not through the return
      // value.
      return 1;
    }
    const importers = waiting.get(address) ?? new Set();
    // Has to come before load, which may run nested imports before it returns; they find the ring
    // through this entry.
    waiting.set(address, importers.add(importer));
    decoders.file.load(this.url, {
      complete: (file) => {
        // Without this, and its twin in `error`, the importer would seem to wait for ever and
        // later imports could be refused as rings.
        importers.delete(importer);
        // Set before the callback, which may already ask for getInstance.
        this._instance = file as SWF;
        onComplete?.(file);
      },
      error: (reason) => {
        importers.delete(importer);
        onError?.(reason);
      },
    });
    return 1;
  }

  protected override writeContent(content: SWFData): void {
    content.writeString(this.url ?? "");
    writeSymbols(content, this.symbols);
  }

  protected override describe(indent: uint): string {
    return listText("Assets", this.symbols, indent);
  }

  protected _copyTo<T extends TagImportAssets>(copy: T): T {
    copy.url = this.url;
    copy.symbols = this.symbols.slice();
    return copy;
  }
}

/** Differs by two bytes without a meaning, of which the format wants a 1 and a 0. */
export class TagImportAssets2 extends TagImportAssets {
  static override readonly TYPE: uint = TagType.ImportAssets2;

  static {
    registerTag(TagImportAssets2, "ImportAssets2", 8, { level: 2 });
  }

  override parse(data: SWFData): void {
    this.url = data.readString();
    data.skipBytes(2);
    this.symbols = readSymbols(data);
  }

  override clone(): TagImportAssets2 {
    return this._copyTo(new TagImportAssets2());
  }

  protected override writeContent(content: SWFData): void {
    content.writeString(this.url ?? "");
    content.writeUI8(1);
    content.writeUI8(0);
    writeSymbols(content, this.symbols);
  }
}

/** The files that wait for a file, by their addresses. */
const waiting = new Map<string, Set<string>>();

/** Files that import each other in a ring would load for ever. */
function waitsFor(address: string, importer: string, seen = new Set<string>()): boolean {
  // If a waits for b and b for c, then c asking for a is followed from c to b to a, and the match
  // refuses the load.
  if (address === importer) return true;
  // Stops the search from visiting a file twice when several chains lead to it.
  if (seen.has(importer)) return false;
  seen.add(importer);
  return [...(waiting.get(importer) ?? [])].some((next) => waitsFor(address, next, seen));
}
