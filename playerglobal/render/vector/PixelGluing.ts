import type { CommandList } from "./CommandList";
import { FillBoxes } from "./FillBoxes";

/** Longer lists are painted as they are: looking for neighbours would take too long. */
const LONGEST = 64 * 512;
/** In pixels: how far a fill reaches over the one it touches. */
const OVERLAP = 0.8;

/**
 * Closes the seams between fills that touch. Each fill is painted with soft edges, so that along a
 * common edge the ground would show through; therefore a fill that touches one painted before it is
 * stretched a little towards that.
 */
export class PixelGluing {
  private static readonly _shared = new PixelGluing();
  private _boxes!: FillBoxes;
  private _next = 0;
  private _overlapX = 0;
  private _overlapY = 0;

  /** Null when there is nothing to close. The next call answers the same object. */
  static of(
    list: CommandList,
    scaleX: number,
    scaleY: number,
    asMask: boolean,
  ): PixelGluing | null {
    if (list.length > LONGEST || scaleX === 0 || scaleY === 0) return null;
    const boxes = boxesOf(list, asMask);
    if (!boxes.join(scaleX, scaleY)) return null;
    const gluing = PixelGluing._shared;
    gluing._boxes = boxes;
    gluing._next = 0;
    gluing._overlapX = OVERLAP / scaleX;
    gluing._overlapY = OVERLAP / scaleY;
    return gluing;
  }

  /** Called in the shape's space for each fill that is painted, in their order. */
  stretchNext(ctx: CanvasRenderingContext2D): void {
    const { boxes, strengths, stretches } = this._boxes;
    const at = 4 * this._next;
    const strength = Math.min(strengths[this._next++], 1);
    const x = this._overlapX * strength;
    const y = this._overlapY * strength;
    const left = reach(stretches[at], x);
    const top = reach(stretches[at + 1], y);
    const right = reach(stretches[at + 2], x);
    const bottom = reach(stretches[at + 3], y);
    if (left === 0 && top === 0 && right === 0 && bottom === 0) return;
    const xMin = boxes[at];
    const yMin = boxes[at + 1];
    const scaleX = 1 + (left + right) / (boxes[at + 2] - xMin);
    const scaleY = 1 + (top + bottom) / (boxes[at + 3] - yMin);
    ctx.transform(scaleX, 0, 0, scaleY, xMin - left - xMin * scaleX, yMin - top - yMin * scaleY);
  }
}

/** A side without a neighbour stays where it is. */
function reach(stretch: number, overlap: number): number {
  return Number.isNaN(stretch) ? 0 : stretch + overlap;
}

/** As a mask a drawing has other fills: also those that are too pale to be seen. */
function boxesOf(list: CommandList, asMask: boolean): FillBoxes {
  if (asMask) return new FillBoxes(list, true);
  if (list.fillBoxes?.revision !== list.revision) list.fillBoxes = new FillBoxes(list, false);
  return list.fillBoxes;
}
