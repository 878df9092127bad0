/*
 * Turns the layers of four states into one button tag. Each layer is looked at in frame 1 only,
 * and one that is absent there is left out.
 */
import { createButton } from "../../../playerglobal/swf/tags/create/createButton";
import type { LibraryWriter } from "../LibraryWriter";
import type { Character } from "./Character";
import type { Layer } from "./Clip";
import { runtimeMatrix } from "./Shape";

const STATES = ["up", "over", "down", "hit"] as const;

/** What each state shows, from back to front. `hit` is the area that takes the pointer. */
export type ButtonSource = Readonly<Record<(typeof STATES)[number], readonly Layer[]>>;

export class Button implements Character {
  constructor(readonly source: ButtonSource) {}

  define(library: LibraryWriter): number {
    const parts = STATES.flatMap((state) =>
      this.source[state].flatMap(({ show, at }) => {
        const place = at(1);
        if (place === null) return [];
        const matrix = runtimeMatrix(place.matrix);
        return [{ states: [state], characterId: library.idOf(show), matrix }];
      }),
    );
    // The id is taken after the parts have been defined, so their definitions stand before the
    // button. A character shown in several states is defined once and listed for each.
    const tag = createButton(library.nextId(), parts);
    library.add(tag);
    return tag.characterId;
  }
}
