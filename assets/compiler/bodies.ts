import { Clip, type Layer } from "./characters/Clip";
import { Shape } from "./characters/Shape";
import { disc, group, put } from "./clips";
import { IDENTITY } from "./matrix";
import { Outline } from "./svg/Outline";

/* The outlines of things for the physics. They stand among the layers of an element's clip, hidden. */

export type BodyShape =
  | { readonly circle: readonly [radius: number, x: number, y: number] }
  /** Around its centre. */
  | { readonly box: readonly [width: number, height: number, x: number, y: number] }
  /** The corners of a convex outline. */
  | { readonly poly: readonly (readonly [x: number, y: number])[] };

const MOST_CORNERS = 8;
/** Half the size of the templates; placing them scales them. */
const HALF = 16;

/** The library exports both under these names: by their classes the game knows them. */
export const physCircle = group(disc(HALF));
export const physRect = group(put(square()));

/** A corner: only its place matters. */
const corner = new Clip({ layers: [] });

export function bodyLayers(shapes: readonly BodyShape[]): Layer[] {
  return shapes.map((shape) => {
    if ("circle" in shape) {
      const [radius, x, y] = shape.circle;
      return put(physCircle, { x, y, scale: radius / HALF });
    }
    if ("box" in shape) {
      const [width, height, x, y] = shape.box;
      return put(physRect, { x, y, scaleX: width / HALF / 2, scaleY: height / HALF / 2 });
    }
    return put(polygon(shape.poly));
  });
}

/** The engine takes the corners in one direction only. */
function polygon(corners: readonly (readonly [number, number])[]): Clip {
  if (corners.length < 3 || corners.length > MOST_CORNERS) {
    throw new Error(`A body has 3 to ${MOST_CORNERS} corners, not ${corners.length}.`);
  }
  const area = corners.reduce((sum, [x, y], i) => {
    const [nextX, nextY] = corners[(i + 1) % corners.length];
    return sum + x * nextY - nextX * y;
  }, 0);
  const ordered = area < 0 ? corners.toReversed() : corners;
  return group(...ordered.map(([x, y], i) => put(corner, { name: `p${i + 1}`, x, y })));
}

function square(): Shape {
  const outline = new Outline(IDENTITY);
  outline.rectangle(-HALF, -HALF, 2 * HALF, 2 * HALF);
  return new Shape([{ steps: outline.steps, paint: { kind: "color", color: 0xff000000 } }]);
}
