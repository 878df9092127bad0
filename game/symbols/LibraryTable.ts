/** What a clip promises to programs, besides its looks. The asset compiler holds it to that. */
export interface ClipRow {
  /**
   * Children that programs find by name. Names in "_btn" are buttons, those in "_txt" are texts, all
   * others are clips.
   */
  readonly children?: readonly string[];
  readonly labels?: readonly string[];
  /** It has so many frames at least. */
  readonly frames?: number;
  /** Promises of its children. */
  readonly inside?: Readonly<Record<string, ClipRow>>;
}

export interface SymbolRow extends ClipRow {
  /** A movie clip when it is not told. */
  readonly base?: "MovieClip" | "SimpleButton" | "Sprite" | "Sound" | "Font";
  /** For what stands in levels: the class that gives it its behaviour. */
  readonly element?: string;
  /** One command for each frame that has one; frames count from 1. */
  readonly scripts?: Readonly<Record<number, string>>;
}

/** A library with a row for each of its symbols, by the name under which it brings them. */
export interface LibraryTable {
  readonly name: string;
  /** "__" and 32 hexadecimal digits of its own: the runtime keeps the library under it. */
  readonly id: string;
  readonly symbols: Readonly<Record<string, SymbolRow>>;
}
