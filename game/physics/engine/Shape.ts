import * as planck from "planck";
import type { Body } from "./Body";
import { Pair } from "./Pair";

export interface Point {
  x: number;
  y: number;
}

export interface Bounds {
  left: number;
  top: number;
  right: number;
  bottom: number;
}

/** One of `circle`, `box` and `polygon` says what it looks like, measured from the body's origin. */
export interface ShapeDef {
  density: number;
  friction: number;
  restitution: number;
  categoryBits: number;
  maskBits: number;
  circle?: { x: number; y: number; radius: number };
  box?: { x: number; y: number; halfWidth: number; halfHeight: number; angle: number };
  /** Convex, with 3 to 8 corners. */
  polygon?: readonly Readonly<Point>[];
}

const box = new planck.AABB();

/** A solid part of a body. */
export class Shape {
  readonly body: Body;
  /** Used in this folder only. Null when the shape is not, or no longer, part of a world. */
  fixture: planck.Fixture | null = null;
  /** A wheel grips what it stands on, but no ceiling: between the two it would jam for ever. */
  isWheel = false;
  /** Used in this folder only: what it has to do with the shapes that it met. */
  private readonly pairs = new Map<Shape, Pair>();
  private readonly outline: planck.Shape;
  private readonly properties: ShapeDef;

  constructor(body: Body, def: ShapeDef) {
    this.body = body;
    this.properties = { ...def };
    this.outline = outlineOf(def);
  }

  /** Counts for the mass from the body's next `updateMass` on. */
  get density(): number {
    return this.properties.density;
  }
  set density(value: number) {
    this.properties.density = value;
    this.fixture?.setDensity(value);
  }

  /** What touches the shape now is judged again too. */
  setFilter(categoryBits: number, maskBits: number): void {
    Object.assign(this.properties, { categoryBits, maskBits });
    this.fixture?.setFilterData({ categoryBits, maskBits, groupIndex: 0 });
  }

  /** The upright box around the shape, in the world. */
  bounds(out: Bounds): Bounds {
    this.outline.computeAABB(box, this.body.core.getTransform(), 0);
    // planck keeps polygons apart by a thin skin, which is no part of what one sees.
    const skin = this.outline.getType() === "polygon" ? this.outline.getRadius() : 0;
    out.left = box.lowerBound.x + skin;
    out.top = box.lowerBound.y + skin;
    out.right = box.upperBound.x - skin;
    out.bottom = box.upperBound.y - skin;
    return out;
  }

  /** In the world: its corners in their order, with a rim around them. A circle has only its middle. */
  outlineInWorld(): { readonly corners: readonly Point[]; readonly rim: number } {
    const { p, q } = this.body.core.getTransform();
    const place = ({ x, y }: Point): Point => ({
      x: p.x + q.c * x - q.s * y,
      y: p.y + q.s * x + q.c * y,
    });
    const outline = this.outline as planck.CircleShape | planck.PolygonShape;
    const corners = "m_p" in outline ? [outline.m_p] : outline.m_vertices;
    return { corners: corners.map(place), rim: outline.getRadius() };
  }

  /** Used in this folder only, like all that follows. */
  attach(core: planck.Body): void {
    const { density, friction, restitution, categoryBits, maskBits } = this.properties;
    this.fixture = core.createFixture({
      shape: this.outline,
      density,
      friction,
      restitution,
      filterCategoryBits: categoryBits,
      filterMaskBits: maskBits,
      userData: this,
    });
    this.fixture.shouldCollide = judgeAnew;
  }

  detach(): void {
    this.fixture = null;
    for (const other of this.pairs.keys()) other.pairs.delete(this);
    this.pairs.clear();
  }

  knownPair(other: Shape): Pair | undefined {
    return this.pairs.get(other);
  }

  pairWith(other: Shape): Pair {
    let pair = this.pairs.get(other);
    if (pair === undefined) {
      pair = new Pair();
      this.pairs.set(other, pair);
      other.pairs.set(this, pair);
    }
    return pair;
  }

  addTouched(bodies: Set<Body>): void {
    for (const [other, pair] of this.pairs) if (pair.count > 0) bodies.add(other.body);
  }
}

export const shapeOf = (fixture: planck.Fixture): Shape => fixture.getUserData() as Shape;

/**
 * planck asks this when it makes a contact and when a filter has changed. In both cases an earlier
 * answer of the game no longer counts.
 */
function judgeAnew(this: planck.Fixture, that: planck.Fixture): boolean {
  const pair = shapeOf(this).knownPair(shapeOf(that));
  if (pair !== undefined) pair.solid = null;
  return planck.Fixture.prototype.shouldCollide.call(this, that);
}

function outlineOf({ circle, box, polygon }: ShapeDef): planck.Shape {
  if (circle) return new planck.CircleShape(circle, circle.radius);
  if (box) return new planck.BoxShape(box.halfWidth, box.halfHeight, box, box.angle);
  return new planck.PolygonShape(polygon?.map(({ x, y }) => ({ x, y })));
}
