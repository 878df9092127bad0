import type { BitmapFilter } from "../../filters/BitmapFilter";
import { Matrix } from "../geometry/Matrix";
import { Rectangle } from "../geometry/Rectangle";
import type { DisplayObjectContainerInternal } from "./DisplayObjectContainerInternal";
import type { DisplayObjectInternal } from "./DisplayObjectInternal";
import { joinTransforms } from "./transforms";

/** The bounds that the program is told: those of the scroll rectangle, where there is one. */
export function measure(
  internal: DisplayObjectInternal,
  matrix: Matrix | null,
  result: Rectangle,
): Rectangle {
  const window = internal._scrollRect;
  if (window === null) return internal.__getBounds(result.__identity(), matrix);
  result.__setTo(0, 0, window.width, window.height);
  return matrix === null ? result : matrix.__transformRectangleInPlace(result);
}

export function addGraphicsBounds(
  internal: DisplayObjectInternal,
  result: Rectangle,
  matrix: Matrix | null,
): Rectangle {
  const graphics = internal._graphics;
  if (graphics?.__hasCommands()) graphics.__getBounds(result, matrix);
  return result;
}

/** While a container shows what its tag built, its bounds are gathered once and then transformed. */
export function addContainerBounds(
  internal: DisplayObjectContainerInternal,
  result: Rectangle,
  matrix: Matrix | null,
  visible: boolean,
): Rectangle {
  if (internal.__staticContent === 0) return gather(internal, result, matrix, visible);
  const own = visible ? internal.__staticBoundsVisible : internal.__staticBounds;
  const local = own ?? gather(internal, Rectangle.__pool.get().__identity(), null, visible);
  if (visible) internal.__staticBoundsVisible = local;
  else internal.__staticBounds = local;
  return addRectangle(local, result, matrix);
}

function gather(
  internal: DisplayObjectContainerInternal,
  result: Rectangle,
  matrix: Matrix | null,
  visible: boolean,
): Rectangle {
  addGraphicsBounds(internal, result, matrix);
  const children = internal._children;
  for (let i = 0; i < internal._childrenLength; i++) {
    const child = children![i];
    if (visible && (child.__disableDraw === 1 || internal.__excludes(child))) continue;
    addPartBounds(child, result, matrix, visible);
  }
  return result;
}

/** Adds the bounds of a child or a state; one that is scaled to nothing has none. */
export function addPartBounds(
  part: DisplayObjectInternal,
  result: Rectangle,
  matrix: Matrix | null,
  visible: boolean,
): Rectangle {
  if (part.__scaleX === 0 || part.__scaleY === 0) return result;
  part.__settle();
  const joined = Matrix.__pool.get();
  joinTransforms(part.__matrix, matrix, joined);
  if (!visible) part.__getBounds(result, joined);
  else if (part._scrollRect !== null) addWindow(part, part._scrollRect, result, joined);
  else part.__getBounds__visible(result, joined);
  Matrix.__pool.release(joined);
  return result;
}

/** Scrolled content is seen in the window alone, which stays at the origin of the part. */
function addWindow(
  part: DisplayObjectInternal,
  window: Rectangle,
  result: Rectangle,
  matrix: Matrix,
): void {
  const seen = part.__getBounds__visible(Rectangle.__pool.get().__identity(), null);
  seen.__intersectInPlace(window);
  if (!seen.isEmpty()) addRectangle(seen.__offset(-window.x, -window.y), result, matrix);
  Rectangle.__pool.release(seen);
}

export function addRectangle(
  local: Rectangle,
  result: Rectangle,
  matrix: Matrix | null,
): Rectangle {
  if (matrix === null) {
    result.__expand(local.x, local.y, local.width, local.height);
    return result;
  }
  const box = Rectangle.__pool.get();
  local.__transform(box, matrix);
  result.__expand(box.x, box.y, box.width, box.height);
  Rectangle.__pool.release(box);
  return result;
}

/** Which filters `__unionFilterBounds` counts: the object's own, those of its parts. */
export const Margins = { OWN: 1, PARTS: 2 } as const;

const grown = new Rectangle();

/** Radii and distances grow with the object and the pixel ratio; shadows do not turn with it. */
export function scaleFilter(filter: BitmapFilter, { a, b, c, d }: Matrix): void {
  filter.__setScale(Math.sqrt(a * a + c * c), Math.sqrt(b * b + d * d));
}

/** Adds the room that the object's filters need: offsets of the edges, growth of the sides. */
export function addFilterMargins(internal: DisplayObjectInternal, margins: Rectangle): Rectangle {
  const filters = internal.__filtersPure;
  if (filters === null || filters.length === 0) return margins;
  const world = internal.__getWorldTransform();
  for (const filter of filters) {
    scaleFilter(filter, world);
    // Of one pixel, since filters leave an empty rectangle alone.
    const { x, y, width, height } = filter.__boundsDraw(grown.__setTo(0, 0, 1, 1));
    margins.__append(x, y, width - 1, height - 1);
  }
  return margins;
}

/** The widest margins of the parts are added, since each part has its filters to itself. */
export function addPartMargins(
  part: DisplayObjectInternal,
  widest: Rectangle,
  flags: number,
): Rectangle {
  if (part.__disableDraw !== 0 || part.__drawable === 1) return widest;
  const own = part.__unionFilterBounds(Rectangle.__pool.get().__identity(), flags | Margins.OWN);
  const left = Math.min(widest.x, own.x);
  const top = Math.min(widest.y, own.y);
  const right = Math.max(widest.x + widest.width, own.x + own.width);
  const bottom = Math.max(widest.y + widest.height, own.y + own.height);
  Rectangle.__pool.release(own);
  return widest.__setTo(left, top, right - left, bottom - top);
}
