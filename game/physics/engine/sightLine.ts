import * as planck from "planck";
import { type Shape, shapeOf } from "./Shape";

/** What a straight line has met. */
export interface Sight {
  readonly shape: Shape;
  readonly x: number;
  readonly y: number;
  /** Where the surface faces: to the left, and upwards, it is below 0. */
  readonly normalX: number;
  readonly normalY: number;
}

/**
 * A straight line that looks for the first thing in its way. Heroes use hundreds in a frame to find
 * theirs: planck's own would leave most of a level's garbage.
 */
export class SightLine {
  private readonly box = new planck.AABB();
  private counts: (shape: Shape) => boolean = () => true;
  /** The line: where it begins, and from there to its end. */
  private x = 0;
  private y = 0;
  private dx = 0;
  private dy = 0;
  /** What it has met, after which share of its length, and the surface there. */
  private met: Shape | null = null;
  private share = 1;
  private normalX = 0;
  private normalY = 0;

  constructor(private readonly core: planck.World) {}

  look(
    x1: number,
    y1: number,
    x2: number,
    y2: number,
    counts: (shape: Shape) => boolean,
  ): Sight | null {
    this.x = x1;
    this.y = y1;
    this.dx = x2 - x1;
    this.dy = y2 - y1;
    this.counts = counts;
    this.met = null;
    this.share = 1;
    this.box.lowerBound.setNum(Math.min(x1, x2), Math.min(y1, y2));
    this.box.upperBound.setNum(Math.max(x1, x2), Math.max(y1, y2));
    this.core.queryAABB(this.box, this.visit);
    const { met, share, normalX, normalY } = this;
    const [x, y] = [x1 + share * this.dx, y1 + share * this.dy];
    return met && { shape: met, x, y, normalX, normalY };
  }

  private readonly visit = (fixture: planck.Fixture): boolean => {
    const { p, q } = fixture.getBody().getTransform();
    // The line as the body sees it.
    const offX = this.x - p.x;
    const offY = this.y - p.y;
    const x = q.c * offX + q.s * offY;
    const y = q.c * offY - q.s * offX;
    const dx = q.c * this.dx + q.s * this.dy;
    const dy = q.c * this.dy - q.s * this.dx;
    const outline = fixture.getShape();
    if (outline.getType() === "circle")
      this.meetCircle(fixture, outline as planck.CircleShape, x, y, dx, dy);
    else this.meetPolygon(fixture, outline as planck.PolygonShape, x, y, dx, dy);
    return true;
  };

  /** The line enters where it has passed the last of the sides that face it. */
  private meetPolygon(
    fixture: planck.Fixture,
    { m_count, m_normals, m_vertices }: planck.PolygonShape,
    x: number,
    y: number,
    dx: number,
    dy: number,
  ): void {
    let enters = 0;
    let leaves = this.share;
    let side: planck.Vec2 | null = null;
    for (let i = 0; i < m_count; i++) {
      const normal = m_normals[i];
      const corner = m_vertices[i];
      const away = normal.x * (corner.x - x) + normal.y * (corner.y - y);
      const speed = normal.x * dx + normal.y * dy;
      if (speed === 0 && away < 0) return;
      if (speed < 0 && away < enters * speed) {
        enters = away / speed;
        side = normal;
      } else if (speed > 0 && away < leaves * speed) leaves = away / speed;
      if (leaves < enters) return;
    }
    if (side !== null) this.meet(fixture, enters, side.x, side.y);
  }

  private meetCircle(
    fixture: planck.Fixture,
    { m_p, m_radius }: planck.CircleShape,
    x: number,
    y: number,
    dx: number,
    dy: number,
  ): void {
    const offX = x - m_p.x;
    const offY = y - m_p.y;
    const length = dx * dx + dy * dy;
    const nearing = offX * dx + offY * dy;
    const depth = nearing * nearing - length * (offX * offX + offY * offY - m_radius * m_radius);
    if (depth < 0 || length === 0) return;
    const share = -(nearing + Math.sqrt(depth)) / length;
    if (share < 0 || share > this.share) return;
    this.meet(fixture, share, (offX + share * dx) / m_radius, (offY + share * dy) / m_radius);
  }

  /** The normal is given as the body sees it. */
  private meet(fixture: planck.Fixture, share: number, normalX: number, normalY: number): void {
    const shape = shapeOf(fixture);
    if (!this.counts(shape)) return;
    const { q } = fixture.getBody().getTransform();
    this.met = shape;
    this.share = share;
    this.normalX = q.c * normalX - q.s * normalY;
    this.normalY = q.s * normalX + q.c * normalY;
  }
}
