import * as planck from "planck";
import { Body, type BodyDef } from "./Body";
import type { ContactListener } from "./ContactPoint";
import { Contacts } from "./Contacts";
import { Joint } from "./Joint";
import type { Bounds, Shape } from "./Shape";
import { type Sight, SightLine } from "./sightLine";

export type { Body, BodyDef } from "./Body";
export type { ContactListener, ContactPoint } from "./ContactPoint";
export type { Joint } from "./Joint";
export type { Bounds, Point, Shape, ShapeDef } from "./Shape";
export type { Sight } from "./sightLine";

export interface WorldOptions {
  /** In metres, y downwards. What leaves them is no longer simulated. */
  bounds: Readonly<Bounds>;
}

/** In metres per second, each second. */
export const GRAVITY = 10;

/** In newton metres: it turns whatever a level hangs on it. */
const PIN_TORQUE = 1000;

/** A world of rigid bodies: the game's view of planck, with planck's surprises taken out. */
export class World {
  readonly bounds: Readonly<Bounds>;
  private readonly core: planck.World;
  private readonly contacts: Contacts;
  private readonly sightLine: SightLine;
  private readonly members = new Set<Body>();
  private isStepping = false;
  private readonly orders: (() => void)[] = [];
  /** Here live the bodies that are made during a step, until it ends. */
  private readonly nursery = new planck.World();

  constructor({ bounds }: WorldOptions) {
    this.bounds = { ...bounds };
    this.core = new planck.World({ gravity: { x: 0, y: GRAVITY }, allowSleep: true });
    this.contacts = new Contacts(this.core);
    this.sightLine = new SightLine(this.core);
    this.core.on("remove-joint", (joint) => {
      (joint.getUserData() as Joint).core = null;
    });
  }

  get listener(): ContactListener | null {
    return this.contacts.listener;
  }
  set listener(listener: ContactListener | null) {
    this.contacts.listener = listener;
  }

  /**
   * Asked when the boxes around two shapes begin to overlap whose filters let them collide. The
   * answer holds until the boxes part or a filter changes.
   */
  get shouldCollide(): ((a: Shape, b: Shape) => boolean) | null {
    return this.contacts.shouldCollide;
  }
  set shouldCollide(rule: ((a: Shape, b: Shape) => boolean) | null) {
    this.contacts.shouldCollide = rule;
  }

  /** In the order in which they were made. */
  get bodies(): Iterable<Body> {
    return this.members;
  }

  createBody(def: BodyDef): Body {
    const home = this.isStepping ? this.nursery : this.core;
    const { x, y, angle, angularDamping, fixedRotation, bullet, userData } = def;
    const core = home.createBody({
      position: { x, y },
      angle,
      angularDamping,
      fixedRotation,
      bullet,
    });
    const body = new Body(this, core, userData);
    this.members.add(body);
    if (this.isStepping) this.later(() => body.moveTo(this.core));
    return body;
  }

  destroyBody(body: Body): void {
    if (this.isStepping) this.later(() => this.destroyBody(body));
    else if (this.members.delete(body)) body.destroy();
  }

  /**
   * The first shape on the way from one point to the other, of those that count; null: none. A shape
   * around the starting point is not met.
   */
  look(
    x1: number,
    y1: number,
    x2: number,
    y2: number,
    counts: (shape: Shape) => boolean,
  ): Sight | null {
    return this.sightLine.look(x1, y1, x2, y2, counts);
  }

  /** A pin through both bodies. Its motor runs when a speed is given, in radians a second. */
  createRevolute(a: Body, b: Body, anchorX: number, anchorY: number, motorSpeed = 0): Joint {
    const anchor = { x: anchorX, y: anchorY };
    const def = {
      localAnchorA: a.core.getLocalPoint(anchor),
      localAnchorB: b.core.getLocalPoint(anchor),
      referenceAngle: b.angle - a.angle,
    };
    const make = () => new planck.RevoluteJoint({ ...def, bodyA: a.core, bodyB: b.core });
    const motor = { enabled: motorSpeed !== 0, speed: motorSpeed, limit: PIN_TORQUE };
    return this.begin(new Joint(make, motor), a, b);
  }

  /** A rigid rod that keeps the two anchors as far apart as they are. */
  createDistance(a: Body, b: Body, ax: number, ay: number, bx: number, by: number): Joint {
    const def = {
      localAnchorA: a.core.getLocalPoint({ x: ax, y: ay }),
      localAnchorB: b.core.getLocalPoint({ x: bx, y: by }),
      length: Math.hypot(bx - ax, by - ay),
    };
    const make = () => new planck.DistanceJoint({ ...def, bodyA: a.core, bodyB: b.core });
    return this.begin(new Joint(make), a, b);
  }

  /**
   * Lets `b` slide along an axis that is fixed to `a`, and not turn. A motor holds it where it is, as
   * long as that takes no more than the force, in newtons.
   */
  createPrismatic(
    a: Body,
    b: Body,
    ax: number,
    ay: number,
    axisX: number,
    axisY: number,
    maxForce: number,
  ): Joint {
    const anchor = { x: ax, y: ay };
    const def = {
      localAnchorA: a.core.getLocalPoint(anchor),
      localAnchorB: b.core.getLocalPoint(anchor),
      localAxisA: a.core.getLocalVector({ x: axisX, y: axisY }),
      referenceAngle: b.angle - a.angle,
    };
    const make = () => new planck.PrismaticJoint({ ...def, bodyA: a.core, bodyB: b.core });
    const motor = { enabled: true, speed: 0, limit: maxForce };
    return this.begin(new Joint(make, motor), a, b);
  }

  step(seconds: number, iterations: number): void {
    // Should the game's own code throw in the middle, all orders wait for the next whole step.
    this.isStepping = true;
    this.core.step(seconds, iterations, iterations);
    this.contacts.review();
    this.freezeLeavers();
    this.isStepping = false;
    if (this.orders.length > 0) for (const order of this.orders.splice(0)) order();
  }

  /**
   * Used in this folder only. During a step planck ignores whatever would change its lists, without
   * a word: such calls wait here and run right after the step, in their order.
   */
  later(order: () => void): void {
    this.orders.push(order);
  }

  /** Used in this folder only. */
  isBusy(core: planck.Body): boolean {
    return this.isStepping && core.getWorld() === this.core;
  }

  private begin(joint: Joint, a: Body, b: Body): Joint {
    if (this.isStepping) this.later(() => this.begin(joint, a, b));
    else if (!a.isGone && !b.isGone) joint.begin(this.core);
    return joint;
  }

  /** planck has no bounds: what falls out of the picture would fall for ever. */
  private freezeLeavers(): void {
    for (let core = this.core.getBodyList(); core; core = core.getNext()) {
      if (!core.isAwake() || core.isStatic() || !core.isActive()) continue;
      const body = core.getUserData() as Body;
      if (body.isOutside(this.bounds)) body.leaveWorld();
    }
  }
}
