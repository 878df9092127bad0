import * as planck from "planck";
import { type Bounds, Shape, type ShapeDef } from "./Shape";
import type { World } from "./World";

export interface BodyDef {
  x: number;
  y: number;
  angle?: number;
  angularDamping?: number;
  fixedRotation?: boolean;
  bullet?: boolean;
  userData: unknown;
}

const vector = new planck.Vec2();
const vectorOf = (x: number, y: number): planck.Vec2 => vector.setNum(x, y);

/**
 * A rigid body. It is static until `updateMass` finds a shape with a density.
 *
 * During a step the solver has the bodies in hand. Velocities and sleep may be changed then; what
 * changes place, mass or shapes waits for the end of the step.
 */
export class Body {
  userData: unknown;
  readonly shapes: readonly Shape[] = [];
  /** Used in this folder only. */
  core: planck.Body;
  private readonly world: World;
  private weight = 1;
  /** The mass that a held body has when it is free. */
  private massWhenFree: number | null = null;
  private isDestroyed = false;

  constructor(world: World, core: planck.Body, userData: unknown) {
    this.world = world;
    this.core = core;
    this.userData = userData;
    core.setUserData(this);
  }

  get x(): number {
    return this.core.getPosition().x;
  }
  get y(): number {
    return this.core.getPosition().y;
  }
  get angle(): number {
    return this.core.getAngle();
  }
  get velocityX(): number {
    return this.core.getLinearVelocity().x;
  }
  get velocityY(): number {
    return this.core.getLinearVelocity().y;
  }
  /** 0 for a static body. */
  get mass(): number {
    return this.massWhenFree ?? this.core.getMass();
  }
  get isStatic(): boolean {
    return this.core.isStatic();
  }
  get isSleeping(): boolean {
    return !this.core.isAwake();
  }
  get isHeld(): boolean {
    return this.massWhenFree !== null;
  }
  /** It has left the world's bounds and takes no more part; placing it inside brings it back. */
  get isFrozen(): boolean {
    return !this.core.isActive();
  }

  /** The bodies that it touches now. */
  get contacts(): Set<Body> {
    const bodies = new Set<Body>();
    for (const shape of this.shapes) shape.addTouched(bodies);
    return bodies;
  }

  /** Keeps the velocity. */
  place(x: number, y: number, angle = this.angle): void {
    if (this.mustWait()) {
      this.world.later(() => this.place(x, y, angle));
      return;
    }
    // A body sleeps on, in the air, when the ground that it lies on is moved away.
    for (let edge = this.core.getContactList(); edge; edge = edge.next) edge.other?.setAwake(true);
    this.core.setTransform(vectorOf(x, y), angle);
    if (this.isFrozen && !this.isOutside(this.world.bounds)) this.core.setActive(true);
  }

  setVelocity(x: number, y: number): void {
    if (!this.isHeld) this.core.setLinearVelocity(vectorOf(x, y));
  }

  setAngularVelocity(velocity: number): void {
    if (!this.isHeld) this.core.setAngularVelocity(velocity);
  }

  addShape(def: ShapeDef): Shape {
    const shape = new Shape(this, def);
    (this.shapes as Shape[]).push(shape);
    this.attach(shape);
    return shape;
  }

  removeShape(shape: Shape): void {
    if (this.mustWait()) {
      this.world.later(() => this.removeShape(shape));
      return;
    }
    const index = this.shapes.indexOf(shape);
    if (index < 0) return;
    (this.shapes as Shape[]).splice(index, 1);
    if (shape.fixture !== null) this.core.destroyFixture(shape.fixture);
    shape.detach();
    this.stayHeld();
  }

  /** Takes mass and centre from the shapes. Without any density the body is static. */
  updateMass(): void {
    if (this.mustWait()) {
      this.world.later(() => this.updateMass());
      return;
    }
    // planck would give a dynamic body without density a mass of 1, and the ground would fall.
    const isHeavy = this.shapes.some((shape) => shape.density > 0);
    this.core.setType(isHeavy ? "dynamic" : "static");
    this.core.resetMassData();
    this.stayHeld();
  }

  /** Also stops it. */
  sleep(): void {
    this.core.setAwake(false);
  }

  wake(): void {
    this.core.setAwake(true);
  }

  /**
   * Holds the body where it is; nothing can push it. A static body would do that too, but planck
   * ends all contacts of a body that becomes static: who stands would lose the ground.
   */
  hold(on: boolean): void {
    if (this.mustWait()) {
      this.world.later(() => this.hold(on));
      return;
    }
    if (on === this.isHeld) return;
    this.massWhenFree = on ? this.core.getMass() : null;
    if (on) this.stayHeld();
    else this.core.resetMassData();
    this.core.setGravityScale(on ? 0 : this.weight);
    this.wake();
  }

  /** Whether it can turn: a wheel that cannot is a brake. */
  lockRotation(on: boolean): void {
    if (this.core.isFixedRotation() === on) return;
    if (this.mustWait()) {
      this.world.later(() => this.lockRotation(on));
      return;
    }
    this.core.setFixedRotation(on);
    this.stayHeld();
  }

  setBullet(on: boolean): void {
    this.core.setBullet(on);
  }

  /** How strongly the body is drawn down: 1 as everything, 0 not at all. */
  get gravityScale(): number {
    return this.weight;
  }
  set gravityScale(scale: number) {
    this.weight = scale;
    if (!this.isHeld) this.core.setGravityScale(scale);
  }

  /** Used in this folder only, like all that follows. */
  get isGone(): boolean {
    return this.isDestroyed;
  }

  isOutside(world: Readonly<Bounds>): boolean {
    if (isInside(world, this.x, this.x, this.y, this.y)) return false;
    return !this.shapes.some((shape) => {
      const { left, right, top, bottom } = shape.bounds(bounds);
      return isInside(world, left, right, top, bottom);
    });
  }

  leaveWorld(): void {
    this.sleep();
    this.core.setActive(false);
  }

  /** Goes on in another world of planck's, as it is. */
  moveTo(home: planck.World): void {
    const { core } = this;
    this.core = home.createBody({
      type: core.getType(),
      position: core.getPosition(),
      angle: core.getAngle(),
      linearVelocity: core.getLinearVelocity(),
      angularVelocity: core.getAngularVelocity(),
      angularDamping: core.getAngularDamping(),
      fixedRotation: core.isFixedRotation(),
      bullet: core.isBullet(),
      gravityScale: core.getGravityScale(),
      awake: core.isAwake(),
      userData: this,
    });
    for (const shape of this.shapes) shape.attach(this.core);
    this.stayHeld();
    core.getWorld().destroyBody(core);
  }

  /** Later calls find a body without a world and change nothing there. */
  destroy(): void {
    this.isDestroyed = true;
    this.core.getWorld().destroyBody(this.core);
    for (const shape of this.shapes) shape.detach();
  }

  private mustWait(): boolean {
    return this.world.isBusy(this.core);
  }

  private attach(shape: Shape): void {
    if (this.mustWait()) {
      this.world.later(() => this.attach(shape));
      return;
    }
    if (this.isDestroyed || !this.shapes.includes(shape)) return;
    shape.attach(this.core);
    this.stayHeld();
  }

  /** A change of shapes gives the body its weight back. */
  private stayHeld(): void {
    if (!this.isHeld || this.isStatic) return;
    this.core.resetMassData();
    this.massWhenFree = this.core.getMass();
    const center = this.core.getLocalCenter().clone();
    this.core.setMassData({ mass: Number.POSITIVE_INFINITY, center, I: 0 });
    this.core.setLinearVelocity(vectorOf(0, 0));
    this.core.setAngularVelocity(0);
  }
}

const bounds: Bounds = { left: 0, top: 0, right: 0, bottom: 0 };

const isInside = (
  world: Readonly<Bounds>,
  left: number,
  right: number,
  top: number,
  bottom: number,
): boolean => right > world.left && left < world.right && bottom > world.top && top < world.bottom;
