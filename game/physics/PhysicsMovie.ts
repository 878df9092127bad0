import type { DisplayObject, DisplayObjectContainer, MovieClip } from "zovir/display";
import { Error } from "zovir/errors";
import { Event, MouseEvent, TimerEvent } from "zovir/events";
import { Point, type Rectangle } from "zovir/geom";
import { register, trace } from "zovir/model";
import { getDefinitionByName, Timer } from "zovir/utils";
import { XML } from "zovir/xml";
import { Base } from "../framework/Base";
import type { CharacterHero } from "../heroes/CharacterHero";
import { settings } from "../settings";
import { readAttributes } from "./attributes";
import type { Contact } from "./Contact";
import type { Body, Joint, Shape } from "./engine/World";
import { GameSettings, MATERIAL, SCALE } from "./GameSettings";
import { PhysicsWorld } from "./PhysicsWorld";
import { THROW } from "./rising";
import { readTemplate, type TemplateKind } from "./shapes";

/**
 * What friends do with a thing when it is tapped: one of them goes there and presses it, they jump onto it, or
 * they go to it. "press": it hears that itself. "": it is a place like any other.
 */
export type Use = "" | "press" | "work" | "mount" | "visit";

/** An area of the level by its corners, clockwise; or a line. */
export type Peril = readonly Pick<Point, "x" | "y">[];

export const boxOf = (left: number, top: number, right: number, bottom: number): Peril => [
  { x: left, y: top },
  { x: right, y: top },
  { x: right, y: bottom },
  { x: left, y: bottom },
];

export type ElementClass = abstract new (...args: never[]) => PhysicsMovie;

const DEGREES = 180 / Math.PI;
/** In metres per second: what is slower lies still, and who leaves the ground faster has jumped. */
const RESTS = 0.1;
const JUMPS = 1;

/**
 * The base of all that stands in a level: a clip of its symbol, and a body that the clip follows.
 *
 * Made by the world, in this order: constructor → `initMe` → on the stage → attributes of the level →
 * `lateInit`, when all others are there too: `createMyObject` makes the body.
 */
export class PhysicsMovie<Clip extends MovieClip = MovieClip> extends Base {
  static readonly REMOVED_PHYSICS = "removed_physics";
  /** It was pressed by a finger, and nobody is there to do it. */
  static readonly EVENT_WANTED = "wanted";
  static get defaultRestitution(): number {
    return settings.partNo === 2 ? 0 : 0.2;
  }

  /** What a level may say of it and the editor writes back. */
  objInfoParams: string[] = ["x", "y", "scaleX", "scaleY", "rotation", "myDensity", "id"];
  startIndexForPanel = 6;
  collideMyBits: number = GameSettings.BITS_MAIN;
  collideMaskBits: number = GameSettings.BITS_NOT_WATER_MASK;
  /** The name of the element in the level. */
  classS: string;
  /** What other elements take it for. */
  classGeneral: ElementClass;
  myMC!: Clip;
  physWorld!: PhysicsWorld;
  aBody: Body | null = null;
  myShapes: Shape[] = [];
  myShapeMcs: DisplayObject[] = [];
  /** 0: it never moves by itself. */
  myDensity: number = MATERIAL.density;
  /** NaN: as all others. */
  myFriction = Number.NaN;
  myRestitution = Number.NaN;
  myAngularDamping = 3;
  myFixedRotation = false;
  isSwimDown = false;
  canSwimInWater = false;
  /** Elements with the same number are partners. */
  id = Number.NaN;
  /** What was painted for it, for elements without a picture of their own. */
  painted: DisplayObject | null = null;
  /** Clips inside show what was drawn for this level. */
  look = "";
  startFrame = 1;
  dontRotateMyMovie = false;
  /** Heroes who jump from below pass through it. */
  jumpingThrough = true;
  /** It carries, and never hits from above whoever stands under it. */
  isLift = false;
  /** What a hero shows whom this element kills. */
  charKillAnimation: string | null = null;
  myGroundGroup = -1;
  /** The strength with which a hero throws it; 0: not at all. */
  canBeThrown = 0;
  canHang = false;
  /** 1: friends stand behind it. */
  inFront = 0;
  /** How far it is from the hero who looks for the nearest element. */
  dxChar = Number.NaN;
  hiddenInReality = false;
  isMEnbl = true;
  myAddMeInXml = true;
  /** It presses switches. */
  isContactSwitches = false;
  /** It decides by itself with whom it collides: see `ShouldCollide`. */
  choosesContacts = false;
  hearsContacts = false;
  private _uniqueId = Number.NaN;
  private _timerDeleteShapes: Timer | null = null;

  static {
    register(PhysicsMovie, "VurArev.MyPhysics::PhysicsMovie");
  }

  constructor(classS = "") {
    super();
    this.classS = classS;
    this.classGeneral = this.constructor as ElementClass;
    if (classS === "") return;
    const Symbol = getDefinitionByName(PhysicsWorld.iAm.findNameClass(classS)) as new () => Clip;
    this.myMC = new Symbol();
    this.addChild(this.myMC);
    this.startFrame = this.myMC.currentFrame;
    this.myMC.stop();
  }

  get uniqueId(): number {
    return this._uniqueId;
  }

  /** Grounds that belong together count as one. */
  get uniqueOrGroupId(): number {
    return this.myGroundGroup === -1 ? this._uniqueId : this.myGroundGroup;
  }

  get getMyClass(): string {
    return this.classS;
  }

  get addMeInXml(): boolean {
    return this.myAddMeInXml;
  }

  get myMass(): number {
    return this.aBody?.mass ?? 0;
  }

  /** In metres per second. */
  get velocityX(): number {
    return this.aBody?.velocityX ?? 0;
  }

  get velocityY(): number {
    return this.aBody?.velocityY ?? 0;
  }

  get isMoving(): boolean {
    return Math.hypot(this.velocityX, this.velocityY) > RESTS;
  }

  /** What one uses, and what carries: friends never take it on a way that they find by themselves. */
  get machine(): boolean {
    // A raft.
    return this.canSwimInWater;
  }

  /** It is at hand, and does something when it is pressed itself. */
  get hearsPress(): boolean {
    return this.buttonMode;
  }

  get use(): Use {
    return "";
  }

  /** What one sees of it is under the pointer. */
  get isAimedAt(): boolean {
    const { myMC, stage } = this;
    return !!stage && myMC.hitTestPoint(stage.mouseX, stage.mouseY, true);
  }

  /** Where on it friends go who are sent there; null: to the very place, as on any ground. */
  seatAt(_x: number): Point | null {
    return null;
  }

  /** By which friends get hold of it. */
  get handle(): DisplayObject {
    return this.myMC;
  }

  /** It gives way to a friend who is strong enough. */
  get pushable(): boolean {
    return this.myDensity !== 0 && !this.machine && !this.isLift;
  }

  /** A friend runs against it; no friend does so against another. */
  get meetsFriends(): boolean {
    const isMet = (this.collideMyBits & GameSettings.BITS_CHAR_MASK) !== 0;
    return isMet && (this.collideMaskBits & GameSettings.BITS_CHAR) !== 0;
  }

  /** A friend can stand and walk on it. */
  get standable(): boolean {
    return this.meetsFriends && !this.deadly && !this.hurts;
  }

  /** A friend who touches it now dies, drowns or is caught. */
  get deadly(): boolean {
    return false;
  }

  /** Friends keep out of it, though nothing is there to touch. */
  get perils(): readonly Peril[] {
    return [];
  }

  /** It breaks under whoever steps on it. */
  get brittle(): boolean {
    return false;
  }

  /** A friend who touches it now only flies back. */
  get hurts(): boolean {
    return false;
  }

  get canOpenSwitchs(): boolean {
    return this.isContactSwitches;
  }

  /** A friend who is thrown at it switches it; what has to be held he does not. */
  get flips(): boolean {
    return false;
  }

  /** Friends may build a tower or a chain to get at it. */
  get operable(): boolean {
    return false;
  }

  /** Where one sees it, in pixels of the level. */
  get box(): Rectangle {
    return this.myMC.getBounds(this.parent);
  }

  /** In pixels, downwards: so far it goes as soon as he leaves who alone keeps it from that, or goes already. */
  closesBehind(_hero: CharacterHero): number {
    return 0;
  }

  /** Whether a friend must not jump where he is now. */
  forbidsJump(_hero: CharacterHero): boolean {
    return false;
  }

  /** Whether it is solid for a friend; undefined: as for everybody. */
  isSolidFor(_hero: CharacterHero, _shape: Shape): boolean | undefined {
    return undefined;
  }

  initMe(): void {
    this.physWorld = PhysicsWorld.iAm;
    this.physWorld.physObjs.push(this);
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    if (on) {
      this.myDensity = MATERIAL.density;
      this._uniqueId = this.physWorld.movieIds++;
    } else {
      this.addRemEvList(this, Event.ENTER_FRAME, this.onCanNotSwim, false);
      this._timerDeleteShapes?.stop();
    }
    // A ladder is pressed by whoever lifts the finger there: one may slide along it before.
    if (this.myMC) this.addRemEvList(this.myMC, this.pressEvent, this.onMDown, on);
    this.physWorld.addElementEvent(this, PhysicsMovie.REMOVED_PHYSICS, on);
  }

  protected get pressEvent(): string {
    return MouseEvent.MOUSE_DOWN;
  }

  setObjectInfo(node: XML): void {
    readAttributes(this, node, (fault) => this.report(fault));
  }

  getObjectInfo(): XML | null {
    if (this.isSwimDown) return null;
    const node = new XML(`<${this.classS}/>`);
    for (const name of this.objInfoParams) node[`@${name}`] = this.valueProp(name) as never;
    return node;
  }

  valueProp(name: string): unknown {
    return (this as unknown as Record<string, unknown>)[name];
  }

  /** Says what is wrong with the level; the element stays as it is. */
  report(fault: string): void {
    trace(`Level ${this.physWorld?.levelNumber}, ${this.classS}: ${fault}.`);
  }

  /** A partner without which it can only stand there. */
  protected need(name: string): PhysicsMovie | null {
    const partner = this.physWorld.getPairById(this, name);
    if (!partner) this.report(`lacks its "${name}"`);
    return partner;
  }

  lateInit(): void {
    if (!this.aBody) this.createMyObject();
  }

  createMyObject(): void {
    this.aBody = this.createBody(this.myMC);
  }

  /** One shape for each outline in the container, or for one child only. */
  createBody(
    container: DisplayObjectContainer | null,
    only: DisplayObject | null = null,
    forced: TemplateKind | null = null,
  ): Body {
    const body = this.physWorld.m_world.createBody({
      x: this.x / SCALE,
      y: this.y / SCALE,
      angle: this.rotation / DEGREES,
      angularDamping: this.myAngularDamping,
      fixedRotation: this.myFixedRotation,
      userData: this,
    });
    const templates = only ? [only] : childrenOf(container);
    for (const template of templates) {
      const outline = readTemplate(template, this.scaleX, this.scaleY, forced);
      if (!outline) continue;
      // The engine would fail in every step.
      if (this.scaleX * this.scaleY === 0) throw new Error("A body needs a size");
      template.visible = GameSettings.VISIBLE_SHAPES;
      if (template.visible) template.alpha = 0.5;
      const shape = body.addShape({
        ...outline,
        density: this.myDensity * MATERIAL.density,
        friction: Number.isNaN(this.myFriction) ? MATERIAL.friction : this.myFriction,
        restitution: Number.isNaN(this.myRestitution)
          ? PhysicsMovie.defaultRestitution
          : this.myRestitution,
        categoryBits: this.collideMyBits,
        maskBits: this.collideMaskBits,
      });
      this.myShapes.push(shape);
      this.myShapeMcs.push(template);
    }
    body.updateMass();
    return body;
  }

  /** Holds the body at its place; it can still turn, or is turned by the speed given. */
  createPin(motorSpeed = 0): Joint | null {
    const body = this.aBody;
    if (!body) return null;
    const { x, y } = this.getPos();
    const pin = this.physWorld.m_world.createBody({ x, y, userData: null });
    return this.physWorld.m_world.createRevolute(pin, body, x, y, motorSpeed);
  }

  /** Gives the shapes the element's present bits. */
  setAllMyBitsB2(shapes: readonly Shape[] = this.myShapes): void {
    for (const shape of shapes) shape.setFilter(this.collideMyBits, this.collideMaskBits);
  }

  setContactListeners(on: boolean): void {
    this.hearsContacts = on;
  }

  /** Something touches it, on every step for as long as it does; or no longer. */
  onContactMe(_other: PhysicsMovie, _contact: Contact, _isAdd: boolean): void {}

  /** The same, told by the character that touches it. The contact is as the character sees it. */
  onContactChar(_character: PhysicsMovie, _contact: Contact, _isAdd: boolean): void {}

  /** Asked when the two come near each other; the answer holds until they part. */
  ShouldCollide(_other: PhysicsMovie, _otherShape: Shape, _self: PhysicsMovie): boolean {
    return true;
  }

  /** After each frame's steps, when the clip has its new place. */
  setPositionSpecial(_body: Body): void {}

  /** A partner with the same number was switched. */
  contactMySwitch(_on: boolean, _switcher: PhysicsMovie | null): void {}

  /** Where its body is, in metres; without one, where its clip is. */
  getPos(): Point {
    const { x, y } = this.aBody ?? { x: this.x / SCALE, y: this.y / SCALE };
    return new Point(x, y);
  }

  /** The same in pixels. */
  getPosW(): Point {
    const { x, y } = this.getPos();
    return new Point(x * SCALE, y * SCALE);
  }

  /** Moves the body, by default with its clip; in pixels and radians. */
  setPos(
    point: Pick<Point, "x" | "y"> | null = null,
    angle = Number.NaN,
    moveClip = true,
    body = this.aBody,
  ): void {
    if (!body) return;
    const x = point ? point.x / SCALE : body.x;
    const y = point ? point.y / SCALE : body.y;
    body.place(x, y, Number.isNaN(angle) ? body.angle : angle);
    if (!point || !moveClip) return;
    this.x = point.x;
    this.y = point.y;
  }

  /** The middle of what one sees of it, in pixels. */
  getCenterGraphicsX(): number {
    const { x, width } = this.myMC.getBounds(this.parent);
    return x + width / 2;
  }

  onMDown(event: MouseEvent): void {
    if (!this.isMEnbl || this.physWorld.isEditLevel) return;
    // While one aims every press is for the arrow.
    if (this.physWorld.currentWumba?.throw_mc) return;
    this.physWorld.lastPress = event;
    this.physWorld.press(this);
  }

  /** It is meant by a press. What has no use of its own is a place like any other. */
  mouseDown(): void {
    this.physWorld.onClickLevel(this);
  }

  hideInReality(show = false): void {
    this.hiddenInReality = !show;
    this.visible = show;
  }

  setMouseEnbl(on: boolean): void {
    this.isMEnbl = on;
    this.mouseEnabled = on;
    this.mouseChildren = on;
  }

  addRemOverOutSetter(target: DisplayObject, on: boolean): void {
    this.addRemEvList(target, MouseEvent.MOUSE_OVER, this.onMOverOutSet, on);
    this.addRemEvList(target, MouseEvent.MOUSE_OUT, this.onMOverOutSet, on);
  }

  onMOverOutSet(event: MouseEvent): void {
    const world = this.physWorld;
    if (event.type === MouseEvent.MOUSE_OVER) world.objectUnderMouse = this;
    else if (world.objectUnderMouse === this) world.objectUnderMouse = null;
  }

  changeDensity(density: number): void {
    this.myDensity = density;
    this.setBodyDensity(density);
  }

  /** Stands still whatever hits it, or has its own weight again. */
  setStatic(on: boolean): void {
    this.setBodyDensity(on ? 0 : this.myDensity);
  }

  private setBodyDensity(density: number): void {
    for (const shape of this.myShapes) shape.density = density * MATERIAL.density;
    this.aBody?.updateMass();
    if (density > 0) this.aBody?.wake();
  }

  /** In metres per second, of all that belongs to it. */
  setVelocity(x: number, y: number): void {
    this.aBody?.wake();
    this.aBody?.setVelocity(x, y);
  }

  /**
   * Goes on at this speed, in metres per second, with what lies on it, and on that: else all of it would
   * fly on, or hang in the air above a lift that sinks.
   */
  protected carryOn(velocityX: number, velocityY: number, load = this.aBody?.contacts): void {
    const { aBody } = this;
    if (!aBody || !load) return;
    const before = aBody.velocityY;
    aBody.setVelocity(velocityX, velocityY);
    if (velocityY <= before) return;
    const carriers = new Set([aBody]);
    const carry = (riders: Iterable<Body>, { y }: Body): void => {
      for (const rider of riders) {
        const isCarried = rider.y < y && Math.abs(rider.velocityY - before) < JUMPS;
        if (!isCarried || rider.isStatic || carriers.has(rider)) continue;
        carriers.add(rider);
        (rider.userData as PhysicsMovie | null)?.setVelocity(rider.velocityX, velocityY);
        carry(rider.contacts, rider);
      }
    };
    carry(load, aBody);
  }

  /** Where its way begins when a hero throws it. */
  get thrownFrom(): Pick<Point, "x" | "y"> {
    return this;
  }

  throwMe(x: number, y: number, strength: number): void {
    const speed = THROW * strength;
    this.setVelocity(x * speed, y * speed);
  }

  /** First touch of water. */
  swimIfCan(): void {
    if (this.canSwimInWater || this.isSwimDown) return;
    this.isSwimDown = true;
    this.collideMaskBits = GameSettings.BITS_MAIN;
    this.setAllMyBitsB2();
    this.addRemEvList(this, Event.ENTER_FRAME, this.onCanNotSwim, true);
  }

  /** What sinks does so slowly. */
  onCanNotSwim(): void {
    const body = this.aBody;
    if (body) body.setVelocity(body.velocityX * 0.8, Math.min(body.velocityY, 1));
  }

  /** The clip stays, its body goes: after the engine's step, since one may be under way. */
  removeOnlyPhysics(): void {
    if (!this.aBody || this._timerDeleteShapes) return;
    this.sayRemovePhysics();
    this._timerDeleteShapes = new Timer(1, 1);
    this._timerDeleteShapes.addEventListener(TimerEvent.TIMER, this.onTimerDeleteShapes);
    this._timerDeleteShapes.start();
  }

  onTimerDeleteShapes(): void {
    this._timerDeleteShapes?.stop();
    this._timerDeleteShapes = null;
    const body = this.aBody;
    // Its contacts end now: who hears of that must not remove it once more.
    this.aBody = null;
    if (body) this.physWorld.m_world.destroyBody(body);
    this.myShapes = [];
    this.myShapeMcs = [];
  }

  sayRemovePhysics(): void {
    this.dispatchEvent(new Event(PhysicsMovie.REMOVED_PHYSICS));
  }

  removeMovie(): void {
    this.onTimerDeleteShapes();
    this.physWorld.forget(this);
    this.removeMe();
  }

  makeEditable(): void {
    this.visible = true;
  }
}

function childrenOf(container: DisplayObjectContainer | null): DisplayObject[] {
  if (!container) return [];
  return Array.from({ length: container.numChildren }, (_, i) => container.getChildAt(i));
}
