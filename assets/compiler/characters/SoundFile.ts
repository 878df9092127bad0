/*
 * Reads an MP3 by its bare name, without folder or ending, and adds it as a sound tag under a
 * fresh id.
 */
import { ByteArray } from "../../../playerglobal/language/ByteArray";
import { TagDefineSound } from "../../../playerglobal/swf/tags/sounds/TagDefineSound";
import type { LibraryWriter } from "../LibraryWriter";
import { readSource } from "../sources";
import type { Character } from "./Character";

/** An MP3 file of `assets/sounds`. */
export class SoundFile implements Character {
  constructor(readonly name: string) {}

  define(library: LibraryWriter): number {
    const file = new ByteArray();
    // The file is read on definition, so a missing one fails here, not in the constructor.
    file.__writeRaw(readSource(`sounds/${this.name}.mp3`));
    const tag = TagDefineSound.createWithMP3(library.nextId(), file);
    library.add(tag);
    return tag.characterId;
  }
}
