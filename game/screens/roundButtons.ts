import type { DisplayObject } from "zovir/display";
import { AREA, Cor } from "../framework/Cor";
import { thumb } from "../framework/thumbs";

/** Round buttons of a row, of which one is seen at a time; in units of the game. */
export interface RowPlace {
  readonly buttons: readonly DisplayObject[];
  /** Across, as drawn. */
  readonly drawn: number;
  /** Across, where there is room enough. */
  readonly usual: number;
  /** From the buttons' origin to their middle. */
  readonly middle: number;
}

/** Between the buttons of a row; the first one is a little further away from the edge. */
const GAP = 9.5;
const MARGIN = 12.5;
const ROW_Y = 464;
const LOWEST = 498;
/** Larger ones would reach what stands above them, unless the page has room below the game. */
const LARGEST = 72;

/** Places buttons along the bottom, from a corner inwards. They grow until a thumb finds them. */
export function layOutRow(row: readonly RowPlace[], corner: "left" | "right"): void {
  let edge = MARGIN;
  for (const { buttons, drawn, usual, middle } of row) {
    const size = Math.max(usual, Math.min(thumb(), LARGEST + Cor.deltaY1));
    const scale = size / drawn;
    const inwards = edge + size / 2;
    const y = Math.max(Math.min(ROW_Y, LOWEST - size / 2), LOWEST - LARGEST + size / 2);
    for (const button of buttons) {
      button.scaleX = scale;
      button.scaleY = scale;
      button.x = (corner === "left" ? inwards : AREA.width - inwards) - middle * scale;
      button.y = y - middle * scale;
    }
    edge += size + GAP;
  }
}

/** It has its corner as its origin. */
const CLOSE = { drawn: 39, x: 571, y: 5, right: 645 };

/** Places the button that leads back to the menu. */
export function fitCloseButton(button: DisplayObject): void {
  const size = Math.max(CLOSE.drawn, thumb());
  button.scaleX = size / CLOSE.drawn;
  button.scaleY = button.scaleX;
  button.x = Math.min(CLOSE.x, CLOSE.right - size);
  button.y = CLOSE.y;
}
