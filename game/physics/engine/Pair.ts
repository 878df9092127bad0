/** A point of contact that the game was told of. */
export interface KnownPoint {
  /** Names the corners and edges that meet. */
  key: number;
  x: number;
  y: number;
  separation: number;
}

/**
 * What is known of two shapes that met. planck's contacts will not do for this: it uses them again,
 * and says nothing when one ends that never touched.
 */
export class Pair {
  /** Whether they collide, as the game said; null until it is asked. */
  solid: boolean | null = null;
  normalX = 0;
  normalY = 0;
  /** The step that last reported the points. */
  reported = -1;
  /** How many of `points` exist now. */
  count = 0;
  private readonly points: KnownPoint[] = [
    { key: 0, x: 0, y: 0, separation: 0 },
    { key: 0, x: 0, y: 0, separation: 0 },
  ];

  point(index: number): KnownPoint {
    return this.points[index];
  }

  find(key: number): KnownPoint | null {
    for (let i = 0; i < this.count; i++) if (this.points[i].key === key) return this.points[i];
    return null;
  }

  begin(key: number): KnownPoint {
    const point = this.points[this.count++];
    point.key = key;
    return point;
  }

  end(index: number): KnownPoint {
    const point = this.points[index];
    this.count--;
    this.points[index] = this.points[this.count];
    this.points[this.count] = point;
    return point;
  }
}
