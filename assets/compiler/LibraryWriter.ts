import { ByteArray } from "../../playerglobal/language/ByteArray";
import { SWFRectangle } from "../../playerglobal/swf/data/SWFRectangle";
import { SWFSymbol } from "../../playerglobal/swf/data/SWFSymbol";
import type { ITag } from "../../playerglobal/swf/ITag";
import { SWF } from "../../playerglobal/swf/SWF";
import { toTwips } from "../../playerglobal/swf/tags/create/styles";
import { TagEnd, TagShowFrame } from "../../playerglobal/swf/tags/displayList";
import { TagSymbolClass } from "../../playerglobal/swf/tags/linkage";
import type { Character } from "./characters/Character";

export const FRAME_RATE = 24;
const VERSION = 10;
const STAGE = { width: 650, height: 500 };

/** Collects the definitions of one library. */
export class LibraryWriter {
  private readonly _tags: ITag[] = [];
  private readonly _ids = new Map<Character, number>();
  private readonly _shared = new Map<string, number>();
  private readonly _symbols: SWFSymbol[] = [];
  private readonly _reserved: ReadonlySet<number>;
  private _lastId = 0;

  /** The reserved ids are those that something outside refers to. */
  constructor(reserved: readonly number[] = []) {
    this._reserved = new Set(reserved);
  }

  /** Defines the character when it is first asked for. */
  idOf(character: Character): number {
    const known = this._ids.get(character);
    if (known !== undefined) return known;
    const id = character.define(this);
    this._ids.set(character, id);
    return id;
  }

  nextId(): number {
    do this._lastId++;
    while (this._reserved.has(this._lastId));
    return this._lastId;
  }

  add(...tags: readonly ITag[]): void {
    this._tags.push(...tags);
  }

  /** Definitions of equal content are written once. */
  share(content: string, define: (id: number) => readonly ITag[]): number {
    const known = this._shared.get(content);
    if (known !== undefined) return known;
    const id = this.nextId();
    this.add(...define(id));
    this._shared.set(content, id);
    return id;
  }

  /** Gives a character its class. */
  export(name: string, character: Character): void {
    this._symbols.push(SWFSymbol.create(this.idOf(character), name));
  }

  /** The library as a file. It is packed with the bundle, not by itself. */
  publish(): Uint8Array {
    const swf = new SWF();
    swf.version = VERSION;
    swf.compressed = false;
    swf.frameRate = FRAME_RATE;
    swf.frameSize = SWFRectangle.create(0, 0, toTwips(STAGE.width), toTwips(STAGE.height));
    const classes = new TagSymbolClass();
    classes.symbols = this._symbols;
    swf._tags.push(...this._tags, classes, new TagShowFrame(), new TagEnd());
    const bytes = new ByteArray();
    swf.publish(bytes);
    return bytes.__bytes();
  }
}
