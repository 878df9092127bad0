/*
 * Turns the description of a text into a tag for editable text, with the font replaced by its id.
 */
import {
  createEditText,
  type EditTextSource,
} from "../../../playerglobal/swf/tags/create/createText";
import type { LibraryWriter } from "../LibraryWriter";
import type { Character } from "./Character";

export interface TextFieldSource extends Omit<EditTextSource, "characterId" | "fontId"> {
  readonly font: Character;
}

/** A text that programs can change. */
export class TextField implements Character {
  constructor(readonly source: TextFieldSource) {}

  define(library: LibraryWriter): number {
    const { font, ...source } = this.source;
    // Asked for first, so that the font's definition stands before the text that refers to it.
    const fontId = library.idOf(font);
    const tag = createEditText({ ...source, characterId: library.nextId(), fontId });
    library.add(tag);
    return tag.characterId;
  }
}
