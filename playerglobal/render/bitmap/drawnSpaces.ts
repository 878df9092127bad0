import type { DisplayObject } from "../../display/DisplayObject";
import type { DisplayObjectInternal } from "../../display/engine/DisplayObjectInternal";
import { Matrix } from "../../display/geometry/Matrix";
import { definition } from "../../kernel/definitions";

/**
 * An object that is drawn into a bitmap is taken out of its place for that time. What masks parts of
 * it may lie elsewhere, and is then taken along, so that it keeps its place beside what it masks.
 */
interface Space {
  /** From where the root lay to where it is drawn. */
  readonly way: Matrix;
  /** The root first, then the masks that came along. */
  readonly displaced: Displaced[];
}

interface Displaced {
  readonly internal: DisplayObjectInternal;
  readonly renderParent: DisplayObject | null;
  readonly own: Matrix;
  readonly outer: Matrix | null;
}

/** Drawings lie within each other: an object in a bitmap may need a cache of its own. */
const spaces: Space[] = [];

let top: DisplayObject | null = null;

/** Stands above whatever is displaced, so that the true parents' transforms are left out. */
function renderRoot(): DisplayObject {
  top ??= new (definition("zovir.display::DisplayObject") as new () => DisplayObject)();
  return top;
}

/** Until `leaveSpace` the matrix leads from the object to where it is drawn. */
export function enterSpace(root: DisplayObjectInternal, matrix: Matrix | null): void {
  const way = Matrix.__pool.get().__copyFrom(root.__getRenderTransform());
  way.invert();
  spaces.push({ way, displaced: [displace(root, matrix)] });
  root.__matrix.__validate();
  way.__concat(root.__getRenderTransform());
}

export function leaveSpace(): void {
  const { way, displaced } = spaces.pop()!;
  for (let i = displaced.length - 1; i >= 0; i--) putBack(displaced[i]);
  Matrix.__pool.release(way);
}

/** To be called before a mask is looked at: takes it along when it lies outside of what is drawn. */
export function takeMaskAlong(mask: DisplayObjectInternal): void {
  if (spaces.length === 0) return;
  const highest = highestAbove(mask);
  let inner = spaces.length;
  while (inner > 0 && !spaces[inner - 1].displaced.some(({ internal }) => internal === highest))
    inner--;
  if (inner === spaces.length) return;
  const place = Matrix.__pool.get().__copyFrom(mask.__getRenderTransform());
  for (let i = inner; i < spaces.length; i++) place.__concat(spaces[i].way);
  spaces[spaces.length - 1].displaced.push(displace(mask, place));
  Matrix.__pool.release(place);
}

function highestAbove(internal: DisplayObjectInternal): DisplayObjectInternal {
  const end = top?.__internal;
  let at = internal;
  for (let next = at.__above; next !== null && next !== end; next = at.__above) at = next;
  return at;
}

function displace(internal: DisplayObjectInternal, matrix: Matrix | null): Displaced {
  const transform = internal.__createTransform();
  const own = Matrix.__pool.get().__copyFrom(transform._matrix);
  const displaced = {
    internal,
    renderParent: internal.__renderParent,
    own,
    outer: transform._matrixOrig,
  };
  transform._matrixOrig = own;
  if (matrix) transform._matrix.__copyFrom(matrix);
  else transform._matrix.__identity();
  internal.__renderParent = renderRoot();
  internal.__setWorldTransformInvalid();
  return displaced;
}

function putBack({ internal, renderParent, own, outer }: Displaced): void {
  const transform = internal.__createTransform();
  transform._matrix.__copyFrom(own);
  transform._matrixOrig = outer;
  Matrix.__pool.release(own);
  internal.__renderParent = renderParent;
  internal.__setWorldTransformInvalid();
}
