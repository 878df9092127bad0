import type { Sprite } from "zovir/display";
import { drawAhead, endDrawingAhead, whenLibraryReady } from "zovir/model";
import type { XML } from "zovir/xml";
import { libraryOf } from "./levelData";
import { paintParts } from "./paintLevel";

/** The levels that are being made ready. */
let next: readonly XML[] = [];

/**
 * Gets the drawings of the levels ready that will most likely be opened next, so that they are there when
 * one taps them. They will be shown in the given place. What was made ready before soon goes, but for a
 * level that is still the first one.
 */
export function prepareLevels(levels: readonly XML[], place: Sprite): void {
  const isBegun = levels.length > 0 && levels[0] === next[0];
  if (!isBegun) endDrawingAhead();
  next = levels;
  for (const level of isBegun ? levels.slice(1) : levels) {
    whenLibraryReady(libraryOf(level)).then(() => {
      if (next.includes(level)) drawAhead(paintAtRest(level), place, level !== levels[0]);
    });
  }
}

/** The level's clips stand still: nobody sees them. */
function* paintAtRest(level: XML): Generator<Sprite> {
  for (const part of paintParts(level)) {
    part.stopAllMovieClips();
    yield part;
  }
}
