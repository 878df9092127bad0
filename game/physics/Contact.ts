import type { ContactPoint, Shape } from "./engine/World";

/**
 * Two bodies touch, as one of them sees it: the normal points from the other towards itself, so below
 * -0.7 in y it stands on the other. One object serves all contacts: keep nothing of it.
 */
export class Contact {
  x = 0;
  y = 0;
  normalX = 0;
  normalY = 0;
  /** Of this one against the other, before the impact. */
  velocityX = 0;
  velocityY = 0;
  separation = 0;
  friction = 0;
  restitution = 0;
  myShape!: Shape;
  otherShape!: Shape;

  _read(point: ContactPoint, isSecond: boolean): this {
    const sign = isSecond ? 1 : -1;
    this.x = point.x;
    this.y = point.y;
    this.normalX = point.normalX * sign;
    this.normalY = point.normalY * sign;
    this.velocityX = point.velocityX * sign;
    this.velocityY = point.velocityY * sign;
    this.separation = point.separation;
    this.friction = point.friction;
    this.restitution = point.restitution;
    this.myShape = isSecond ? point.shape2 : point.shape1;
    this.otherShape = isSecond ? point.shape1 : point.shape2;
    return this;
  }
}
