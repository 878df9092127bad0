import * as planck from "planck";
import type { ContactListener, ContactPoint } from "./ContactPoint";
import type { KnownPoint, Pair } from "./Pair";
import { readPoints } from "./readPoints";
import { type Shape, shapeOf } from "./Shape";

/**
 * Tells the game of single points, where planck tells of contacts, and asks it which shapes may
 * collide.
 *
 * The game is asked when the boxes around two shapes begin to overlap. "Solid" holds until they part,
 * "not solid" as long as the shapes touch: a hero who jumps up through a platform must not become
 * solid half way. planck itself would ask again whenever its own boxes change. These are larger, too:
 * to go by them would let a hero fall through a platform that he cleared by a hand.
 */
export class Contacts {
  listener: ContactListener | null = null;
  shouldCollide: ((a: Shape, b: Shape) => boolean) | null = null;
  private readonly core: planck.World;
  private steps = 0;
  /** Made with the first contact, then used for all. */
  private point: ContactPoint | null = null;
  private readonly place = new planck.WorldManifold();

  constructor(core: planck.World) {
    this.core = core;
    core.on("pre-solve", (contact) => this.update(contact));
    core.on("end-contact", (contact) => this.end(contact));
  }

  /** To be called after each step, when all bodies have moved. */
  review(): void {
    this.steps++;
    if (this.shouldCollide === null) return;
    for (let contact = this.core.getContactList(); contact; contact = contact.getNext()) {
      const a = contact.getFixtureA();
      const b = contact.getFixtureB();
      if (!isMoving(a.getBody()) && !isMoving(b.getBody())) continue;
      if (planck.AABB.testOverlap(a.getAABB(0), b.getAABB(0))) {
        const pair = shapeOf(a).pairWith(shapeOf(b));
        // The box around a slope is far larger than the slope: whoever rises past it may land on it.
        if (pair.solid === false && !contact.isTouching()) pair.solid = null;
        this.isSolid(shapeOf(a), shapeOf(b), pair);
      } else {
        const pair = shapeOf(a).knownPair(shapeOf(b));
        if (pair !== undefined) pair.solid = null;
      }
    }
  }

  private isSolid(a: Shape, b: Shape, pair: Pair): boolean {
    pair.solid ??= this.shouldCollide === null || this.shouldCollide(a, b);
    return pair.solid;
  }

  /** Two shapes touch, and the solver has not yet seen it. */
  private update(contact: planck.Contact): void {
    const a = shapeOf(contact.getFixtureA());
    const b = shapeOf(contact.getFixtureB());
    const pair = a.pairWith(b);
    if (!this.isSolid(a, b, pair)) {
      contact.setEnabled(false);
      this.end(contact);
      return;
    }
    const { points, pointCount } = contact.getManifold();
    // Ends are told first: an element that keeps a set of what touches it has the right one after.
    for (let i = pair.count - 1; i >= 0; i--) {
      if (!hasPoint(points, pointCount, pair.point(i).key)) this.remove(contact, pair, i);
    }
    readPoints(contact, this.place);
    pair.normalX = this.place.normal.x;
    pair.normalY = this.place.normal.y;
    if (a.isWheel || b.isWheel) {
      if (isCeiling(a, b, pair.normalY)) contact.setFriction(0);
      else contact.resetFriction();
    }
    // Fast bodies are looked at several times in a step, but a point is reported once.
    const again = pair.reported === this.steps;
    pair.reported = this.steps;
    for (let i = 0; i < pointCount; i++) {
      const { key } = points[i].id;
      const known = pair.find(key);
      const point = known ?? pair.begin(key);
      point.x = this.place.points[i].x;
      point.y = this.place.points[i].y;
      point.separation = this.place.separations[i];
      if (known === null) this.listener?.add(this.describe(contact, pair, point));
      else if (!again) this.listener?.persist(this.describe(contact, pair, point));
    }
  }

  private end(contact: planck.Contact): void {
    const pair = shapeOf(contact.getFixtureA()).knownPair(shapeOf(contact.getFixtureB()));
    while (pair !== undefined && pair.count > 0) this.remove(contact, pair, pair.count - 1);
  }

  private remove(contact: planck.Contact, pair: Pair, index: number): void {
    const point = pair.end(index);
    this.listener?.remove(this.describe(contact, pair, point));
  }

  private describe(contact: planck.Contact, pair: Pair, at: KnownPoint): ContactPoint {
    const fixtureA = contact.getFixtureA();
    const fixtureB = contact.getFixtureB();
    const a = fixtureA.getBody();
    const b = fixtureB.getBody();
    this.point ??= { ...NOWHERE, shape1: shapeOf(fixtureA), shape2: shapeOf(fixtureB) };
    const { point } = this;
    point.shape1 = shapeOf(fixtureA);
    point.shape2 = shapeOf(fixtureB);
    point.x = at.x;
    point.y = at.y;
    point.velocityX = velocityX(b, at.y) - velocityX(a, at.y);
    point.velocityY = velocityY(b, at.x) - velocityY(a, at.x);
    point.normalX = pair.normalX;
    point.normalY = pair.normalY;
    point.separation = at.separation;
    point.friction = contact.getFriction();
    point.restitution = contact.getRestitution();
    return point;
  }
}

const NOWHERE = {
  x: 0,
  y: 0,
  velocityX: 0,
  velocityY: 0,
  normalX: 0,
  normalY: 0,
  separation: 0,
  friction: 0,
  restitution: 0,
};

/** Of a contact's normal: an upright wall is none. */
const LEANS = 0.05;

/** Something is over a wheel, be it by its edge alone. */
const isCeiling = (a: Shape, b: Shape, normalY: number): boolean =>
  (a.isWheel && !b.isWheel && normalY < -LEANS) || (b.isWheel && !a.isWheel && normalY > LEANS);

const isMoving = (body: planck.Body): boolean => body.isAwake() && !body.isStatic();

function hasPoint(points: readonly planck.ManifoldPoint[], count: number, key: number): boolean {
  for (let i = 0; i < count; i++) if (points[i].id.key === key) return true;
  return false;
}

/** Of the part of a turning body that is at this height. */
const velocityX = (body: planck.Body, y: number): number =>
  body.getLinearVelocity().x - body.getAngularVelocity() * (y - body.getWorldCenter().y);

const velocityY = (body: planck.Body, x: number): number =>
  body.getLinearVelocity().y + body.getAngularVelocity() * (x - body.getWorldCenter().x);
