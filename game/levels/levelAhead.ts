import type { Sprite } from "zovir/display";
import { drawAhead, endDrawingAhead, whenLibraryReady } from "zovir/model";
import type { XML } from "zovir/xml";
import { isComic } from "./levelData";
import { paintLevel } from "./paintLevel";

/** The level that is being made ready. */
let next: XML | null = null;

/**
 * Gets the drawings of the level ready that will most likely be opened next, so that it is there when
 * one taps it. It will be shown in the given place. Without a level, what was made ready soon goes.
 */
export function prepareLevel(level: XML | null, place: Sprite): void {
  endDrawingAhead();
  next = level;
  if (level === null || isComic(level)) return;
  whenLibraryReady("WumbasLib").then(() => {
    if (next === level) drawAhead(() => paintAtRest(level), place);
  });
}

/** Nobody sees its clips play. */
function paintAtRest(level: XML): Sprite {
  const picture = paintLevel(level);
  picture.stopAllMovieClips();
  return picture;
}
