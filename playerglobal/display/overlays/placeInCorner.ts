export type Align = "left" | "right";

/** Overlays are laid out for a screen of this length. */
const LAYOUT_LENGTH = 1920;

/**
 * Puts an overlay into an upper corner of the stage, as large in comparison with it on every screen. At
 * the right it is mirrored, so that it grows to the left; what is to be read is mirrored back.
 */
export function placeInCorner(
  body: HTMLElement,
  readable: readonly HTMLElement[],
  align: Align,
  x: number,
  y: number,
  width: number,
  length: number,
): void {
  const scale = length > 0 ? length / LAYOUT_LENGTH : 1 / (window.devicePixelRatio || 1);
  const isRight = align === "right";
  const left = isRight ? x + width : x;
  body.style.transform = `matrix(${isRight ? -scale : scale}, 0, 0, ${scale}, ${left}, ${y})`;
  for (const part of readable) part.style.transform = isRight ? "scale(-1, 1)" : "";
}
