import type { DisplayObject, MovieClip, Sprite } from "zovir/display";
import { Event, KeyboardEvent, MouseEvent } from "zovir/events";
import { register, trace } from "zovir/model";
import type { XML } from "zovir/xml";
import { Base } from "../framework/Base";
import type { CharacterHero } from "../heroes/CharacterHero";
import type { Party } from "../heroes/Party";
import type { PointerHint } from "../heroes/pointerHint";
import { Contact } from "./Contact";
import { type Body, type ContactPoint, type Shape, World } from "./engine/World";
import { GameSettings, SCALE, STEPS } from "./GameSettings";
import type { ElementClass, PhysicsMovie } from "./PhysicsMovie";
import { Visit } from "./Visit";

const DEGREES = 180 / Math.PI;
/** What one sees, in metres. */
const VIEW = { width: 20, height: 15 };

/**
 * The field on which a level is played: it builds the elements, moves them, and lets them find each
 * other. Elements also reach the level's screen through it, which extends it.
 */
export abstract class PhysicsWorld extends Base {
  /** The one on the stage. */
  static iAm: PhysicsWorld;
  /** The player pressed a place in the level. */
  static readonly WORLD_MOUSE_DOWN = "world_mouse_down";
  /** Something happened for which hints wait; the text names it, with its count. */
  static readonly MOMENT = "moment";

  m_world!: World;
  /** An aim or a wheel holds the pointer, and heroes ignore it. */
  mouseBusy = false;
  /** A help window is open. */
  mouseWindow = false;
  objectsMc!: Sprite;
  /** Its frame tells the level. */
  levelFonMc!: MovieClip;
  levelXml!: XML;
  isEditLevel = false;
  movieIds = 0;
  objectUnderMouse: PhysicsMovie | null = null;
  /** What the heroes have found. */
  inventory: Record<string, boolean> = {};
  worldZone: string = GameSettings.WORLD_STANDARD;
  /** All elements, as they were built. */
  physObjs: PhysicsMovie[] = [];
  wumbas: CharacterHero[] = [];
  wumbasObj: Record<string, CharacterHero> = {};
  currentWumba: CharacterHero | null = null;
  /** Whom the next tap is for. */
  abstract readonly party: Party;
  /** How it has ended; "": not yet. */
  abstract readonly levelComplete: "" | "win" | "loose";
  /** Says at the pointer what a tap will do. */
  mouseHelper_mc: PointerHint | null = null;
  /** The buttons that lie over the level. */
  buttons: readonly DisplayObject[] = [];
  visit = new Visit();
  /** What the friends have learnt to do together by now. */
  unlocked: ReadonlySet<string> = new Set();
  lastTookMc: PhysicsMovie | null = null;
  lastPress: MouseEvent | null = null;
  private readonly _contact = new Contact();

  static {
    register(PhysicsWorld, "VurArev.MyPhysics::PhysicsWorld");
  }

  constructor(readonly levelNumber: number) {
    super();
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    if (on) {
      PhysicsWorld.iAm = this;
      this.paintField();
      this.objectsMc.mouseEnabled = false;
      this.initLevel();
    }
    this.addRemEvList(this, Event.ENTER_FRAME, this.showWorld, on);
    this.addRemEvList(this, MouseEvent.MOUSE_DOWN, this.onPressLevel, on);
    if (this.stage) this.addRemEvList(this.stage, KeyboardEvent.KEY_DOWN, this.onMyKeyDown, on);
  }

  /** The symbol of an element. */
  abstract findNameClass(id: string): string;

  /** A new element with the behaviour that belongs to the name; null for a name that nobody knows. */
  abstract findClass(id: string): PhysicsMovie | null;

  /** Brings what lies behind the elements, and the layer for them. */
  protected abstract paintField(): void;

  /** `levelXml` is set by the level's screen, which extends this. */
  initLevel(): void {
    this.worldZone = this.levelXml.attribute("worldZone").toString() || this.worldZone;
    this.initPhysics();
    this.buildLevel(this.levelXml);
  }

  initPhysics(): void {
    const { width, height } = VIEW;
    const isHigh = this.worldZone === GameSettings.WORLD_HIGH;
    const isLong = this.worldZone === GameSettings.WORLD_LONG_RIGHT;
    this.m_world = new World({
      bounds: {
        left: -width / 2,
        top: isHigh ? -10 * height : -height / 2,
        right: isLong ? 10 * width : 1.5 * width,
        bottom: isHigh ? 3 * height : 1.5 * height,
      },
    });
    const hear = (point: ContactPoint): void => this._onContact(point, true);
    this.m_world.listener = {
      add: hear,
      persist: hear,
      remove: (point) => this._onContact(point, false),
    };
    this.m_world.shouldCollide = shouldCollide;
  }

  buildLevel(level: XML): void {
    for (const node of level.elements()) this.addPhysMovie(node);
    // Some elements add parts of their own to the list.
    for (const element of [...this.physObjs]) this._build(element, () => element.lateInit());
  }

  /** Builds one element. Those that come into a running level are finished at once. */
  addPhysMovie(
    node: XML | null,
    id: string = String(node?.localName()),
    finalInit = false,
    place: { readonly x: number; readonly y: number } | null = null,
  ): PhysicsMovie | null {
    const element = this.findClass(id);
    if (!element) {
      trace(`Level ${this.levelNumber}: nobody knows "${id}".`);
      return null;
    }
    const isBuilt = this._build(element, () => {
      element.initMe();
      this.layerOf(element).addChild(element);
      if (node) {
        element.setObjectInfo(node);
        element.painted = this.paintedFor(node);
      }
      if (place) {
        element.x = place.x;
        element.y = place.y;
      }
      if (finalInit) element.lateInit();
    });
    return isBuilt ? element : null;
  }

  protected layerOf(_element: PhysicsMovie): Sprite {
    return this.objectsMc;
  }

  /** The picture that was painted for an element without one. */
  protected abstract paintedFor(node: XML): Sprite | null;

  /** A level without its faulty elements is still a level. */
  private _build(element: PhysicsMovie, build: () => void): boolean {
    if (this._guard(element, build)) return true;
    this._guard(element, () => element.removeMovie());
    for (const body of [...this.m_world.bodies]) {
      if (body.userData === element) this.m_world.destroyBody(body);
    }
    return false;
  }

  private _guard(element: PhysicsMovie, act: () => void): boolean {
    try {
      act();
      return true;
    } catch (fault) {
      element.report(String(fault));
      return false;
    }
  }

  forget(element: PhysicsMovie): void {
    this.physObjs = this.physObjs.filter((one) => one !== element);
    if (this.objectUnderMouse === element) this.objectUnderMouse = null;
  }

  /** One movie frame. */
  showWorld(): void {
    for (let i = 0; i < STEPS.perFrame; i++) this.m_world.step(STEPS.seconds, STEPS.iterations);
    for (const body of this.m_world.bodies) this._follow(body);
  }

  private _follow(body: Body): void {
    const element = body.userData as PhysicsMovie | null;
    if (!element) return;
    element.x = body.x * SCALE;
    element.y = body.y * SCALE;
    if (!element.dontRotateMyMovie) element.rotation = body.angle * DEGREES;
    element.setPositionSpecial(body);
  }

  /** Tells both elements, each from its own side, the one that was built first before the other. */
  private _onContact(point: ContactPoint, isAdd: boolean): void {
    const first = point.shape1.body.userData as PhysicsMovie | null;
    const second = point.shape2.body.userData as PhysicsMovie | null;
    if (!first || !second) return;
    const isSecondOlder = second.uniqueId < first.uniqueId;
    this._tell(point, isSecondOlder ? second : first, isSecondOlder, isAdd);
    this._tell(point, isSecondOlder ? first : second, !isSecondOlder, isAdd);
  }

  private _tell(point: ContactPoint, me: PhysicsMovie, isSecond: boolean, isAdd: boolean): void {
    if (!me.hearsContacts) return;
    const other = (isSecond ? point.shape1 : point.shape2).body.userData as PhysicsMovie;
    this._contact._read(point, isSecond);
    // An error here would end the engine's step, and with it the level.
    this._guard(me, () => me.onContactMe(other, this._contact, isAdd));
  }

  /** Elements report what the level's script may want to know. */
  addElementEvent(element: PhysicsMovie, type: string, on: boolean): void {
    this.addRemEvList(element, type, this.onElementsEvent, on);
  }

  onElementsEvent(_event: Event): void {}

  /** Those of exactly this class. */
  getClassG<T extends PhysicsMovie>(cls: abstract new (...args: never[]) => T): T[] {
    return this.physObjs.filter((one) => one.classGeneral === (cls as ElementClass)) as T[];
  }

  getInherited<T extends PhysicsMovie>(cls: abstract new (...args: never[]) => T): T[] {
    return this.physObjs.filter((one): one is T => one instanceof cls);
  }

  /** The partner with the same number, if need be of that name; without an element, the first so named. */
  getPairById(element: PhysicsMovie | null, name: string | null = null): PhysicsMovie | null {
    const isPartner = (one: PhysicsMovie): boolean =>
      (name === null || one.classS === name) &&
      (element === null || (one !== element && one.id === element.id));
    return this.physObjs.find(isPartner) ?? null;
  }

  getPairsById(element: PhysicsMovie): PhysicsMovie[] {
    return this.physObjs.filter((one) => one !== element && one.id === element.id);
  }

  getById(id: number): PhysicsMovie | null {
    return this.physObjs.find((one) => one.id === id) ?? null;
  }

  moveDownLayer(element: PhysicsMovie): void {
    element.parent?.setChildIndex(element, 0);
  }

  /** What is only painted hears nothing: a press there is one on the layer that holds it. */
  onPressLevel(event: MouseEvent): void {
    const painted: unknown[] = [this, this.levelFonMc, this.objectsMc.parent];
    if (!painted.includes(event.target)) return;
    this.lastPress = event;
    this.press(null);
  }

  /** Somebody has pressed there; `element`: what he has hit. */
  press(element: PhysicsMovie | null): void {
    if (element) element.mouseDown();
    else this.onClickLevel();
  }

  /** A press on the background, or on an element that has no use for it. */
  onClickLevel(_element: PhysicsMovie | null = null): void {
    this.dispatchEvent(new Event(PhysicsWorld.WORLD_MOUSE_DOWN));
  }

  /** Decides anew who answers the pointer, and what he would do. */
  abstract readPointer(): void;

  onMyKeyDown(_event: KeyboardEvent): void {}

  abstract onCompleteLevel(showVictory?: boolean, delay?: number): void;
  abstract onLoose(playSound?: boolean): void;
  abstract onRestart(): void;
  abstract onExit(): void;
  abstract showTookItem(item: string, element: PhysicsMovie): void;
  abstract shakeScreen(on: boolean): void;
  abstract fadeOutExit(goOn: boolean): void;
}

/** Heroes and the dog decide for themselves, where the bits leave a choice. */
function shouldCollide(one: Shape, other: Shape): boolean {
  const first = one.body.userData as PhysicsMovie | null;
  const second = other.body.userData as PhysicsMovie | null;
  if (!first || !second) return true;
  if (first.choosesContacts) return first.ShouldCollide(second, other, first);
  if (second.choosesContacts) return second.ShouldCollide(first, one, second);
  return true;
}
