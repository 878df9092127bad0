import type { LibraryWriter } from "../LibraryWriter";

/** Anything that a library defines and that clips show: a shape, a clip, a button, a text, a sound. */
export interface Character {
  /** Writes the definition, with those that it needs before it, and answers its id. */
  define(library: LibraryWriter): number;
}
