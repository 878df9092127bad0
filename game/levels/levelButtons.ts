import type { DisplayObject } from "zovir/display";
import { AREA, Cor } from "../framework/Cor";
import { thumb } from "../framework/thumbs";
import type { WorkZone } from "./WorkZone";

/** Across, as drawn; their origin is a corner. */
const DRAWN = 39;
const STEP = 40;
const MARGIN = { x: 7, y: 5 };
/** Between the page's edge and a column beside the level, in pixels: phones have cameras there. */
const BEZEL = 56;
/** The comic's button for going on. */
const SKIP = { drawn: 50, x: 7, bottom: 493 };

interface Row {
  readonly x: number;
  readonly y: number;
  /** From one button to the next. */
  readonly dx: number;
  readonly dy: number;
}

/**
 * Places a level's buttons. On small screens they grow until a thumb finds them. Where the page has
 * room beside the level they stand in its corners, else on small screens above it: they hide nothing.
 */
export function placeButtons(zone: WorkZone): void {
  const size = Math.max(DRAWN, thumb());
  const { left, right } = rowsFor(size);
  const { soundPanel_mc: sounds, close_btn, replay_btn, skip_comix_btn } = zone;
  place([sounds.mYes, sounds.sYes], left, size);
  place([sounds.mNo, sounds.sNo], left, size);
  // Publishers' editions help players in place of letting them skip a level.
  for (const third of [zone.skip_level_btn, zone.help_btn]) {
    place([close_btn, replay_btn, third], right, size);
  }
  const isInside = left.x > 0 && left.y > 0;
  if (zone.isComix) makeRoom(zone.objectsMc, isInside ? size + 2 * MARGIN.y : 0);
  if (zone.isComix && isInside) {
    place([skip_comix_btn], { ...right, x: right.x + 2 * right.dx }, size, SKIP.drawn);
    return;
  }
  // Beside or below the comic, where the others are beside or above it.
  const skipSize = Math.max(SKIP.drawn, size);
  const x = left.x < 0 ? Math.min(left.x, -MARGIN.x - skipSize) : SKIP.x;
  const y = left.y < 0 ? AREA.height + MARGIN.y : SKIP.bottom - skipSize;
  place([skip_comix_btn], { x, y, dx: 0, dy: 0 }, skipSize, SKIP.drawn);
}

/** Where the page has none left, the comic gives way to them. */
function makeRoom(comic: DisplayObject, height: number): void {
  const scale = (AREA.height - height) / AREA.height;
  comic.scaleX = scale;
  comic.scaleY = scale;
  comic.x = (AREA.width * (1 - scale)) / 2;
  comic.y = height;
}

function rowsFor(size: number): { left: Row; right: Row } {
  const step = size + STEP - DRAWN;
  const away = size + MARGIN.x;
  if (Cor.deltaX1 >= away) {
    const column = { y: MARGIN.y, dx: 0, dy: step + MARGIN.y };
    const out = Math.max(away, Cor.deltaX1 - BEZEL / Cor.gamepadScale);
    return { left: { x: -out, ...column }, right: { x: AREA.width + out - size, ...column } };
  }
  const isAbove = size > DRAWN && Cor.deltaY1 >= away;
  const y = isAbove ? -size - MARGIN.y : MARGIN.y;
  return {
    left: { x: MARGIN.x, y, dx: step, dy: 0 },
    right: { x: AREA.width - MARGIN.x - size, y, dx: -step, dy: 0 },
  };
}

function place(buttons: readonly DisplayObject[], row: Row, size: number, drawn = DRAWN): void {
  buttons.forEach((button, i) => {
    button.scaleX = size / drawn;
    button.scaleY = size / drawn;
    button.x = row.x + i * row.dx;
    button.y = row.y + i * row.dy;
  });
}
