import type { MovieClip } from "zovir/display";
import { Event } from "zovir/events";
import { Point } from "zovir/geom";
import { register } from "zovir/model";
import { CharacterOther } from "../creatures/CharacterOther";
import { AREA } from "../framework/Cor";
import type { CharacterHero } from "../heroes/CharacterHero";
import { PhysicsMovie, type Use } from "../physics/PhysicsMovie";
import type { PhysicsWorld } from "../physics/PhysicsWorld";

/** In pixels: so far from the level's edge those stop who leave. */
const EDGE = 5;

/** Where all heroes have to come. It may appear only when a creature is beaten or a switch is on. */
export class Exit extends PhysicsMovie {
  static readonly SPECIAL_GO = 1;
  static readonly VISIBLE = "exit_vis";
  static readonly CAME_TO_EXIT = "came_to_exit";

  /** 0: they cheer, and the level is looked at for a while; 1: on at once; else: no cheers. */
  noDelay = 0;
  /** Of the clip, for exits with a partner. */
  frame = 1;
  /** 1: the heroes walk on to the level's edge. */
  special = 0;
  override objInfoParams: string[] = [...this.objInfoParams, "noDelay", "frame", "special"];
  protected exitDone = false;
  private _guards: CharacterOther[] = [];
  /** Who has been welcomed, and is still there. */
  private readonly _guests = new Set<CharacterHero>();

  static {
    register(Exit, "VurArev::Exit");
  }

  /** The one at which that place is, if it is open. */
  static around(world: PhysicsWorld, { x, y }: Pick<Point, "x" | "y">): Exit | undefined {
    return world.getInherited(Exit).find((one) => one.canUseIt && one.isAround(x, y));
  }

  get vis(): boolean {
    return this.visible;
  }
  set vis(value: boolean) {
    this.visible = value;
  }

  get canUseIt(): boolean {
    return this.vis;
  }

  override get use(): Use {
    return this.canUseIt ? "visit" : "";
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    this.addRemEvList(this, Event.ENTER_FRAME, this.onEF, on);
    this.physWorld.addElementEvent(this, Exit.CAME_TO_EXIT, on);
  }

  override createMyObject(): void {
    super.createMyObject();
    if (!this.id) return;
    this.vis = false;
    this._guards = this.physWorld
      .getPairsById(this)
      .filter((one): one is CharacterOther => one instanceof CharacterOther);
    this._hearGuards(true);
    this.myMC.gotoAndStop(this.frame);
  }

  private _hearGuards(on: boolean): void {
    for (const guard of this._guards) {
      this.addRemEvList(guard, PhysicsMovie.REMOVED_PHYSICS, this.onCharKilled, on);
    }
  }

  onCharKilled(): void {
    this._hearGuards(false);
    this.appear();
  }

  override contactMySwitch(on: boolean): void {
    if (on) this.appear();
  }

  protected appear(): void {
    if (this.vis) return;
    this.vis = true;
    this.dispatchEvent(new Event(Exit.VISIBLE));
  }

  onEF(): void {
    const { wumbas } = this.physWorld;
    if (this.exitDone || wumbas.length === 0 || !this.canUseIt) return;
    const inside = wumbas.filter((hero) => this.holds(hero));
    for (const hero of wumbas) {
      const isInside = inside.includes(hero);
      this.countIn(hero, isInside);
      if (!isInside) this.dismiss(hero);
      else if (!this._guests.has(hero) && this.welcome(hero)) this._guests.add(hero);
    }
    if (inside.length === wumbas.length) this.wumbasDone(this.physWorld);
  }

  private dismiss(hero: CharacterHero): void {
    hero.gainExit = false;
    this._guests.delete(hero);
  }

  holds(hero: CharacterHero): boolean {
    const isThere = hero.isStanding || hero.isGoing || hero.isPushing;
    // A guest who walks out of the picture at the end still counts.
    const isLeaving = this.special === Exit.SPECIAL_GO && this._guests.has(hero);
    return isLeaving || (isThere && this.isAround(hero.x, hero.y));
  }

  /** Whether one points at it. */
  hits({ x, y }: Pick<Point, "x" | "y">): boolean {
    return this.isAround(x, y);
  }

  isAround(x: number, y: number): boolean {
    return this.getBounds(this.parent).contains(x, y);
  }

  /** Each friend has his petal on the sign: one sees who is still missing. */
  private countIn(hero: CharacterHero, isInside: boolean): void {
    const petal = this.petalOf(hero);
    const state = isInside ? "risen" : "rest";
    if (petal && petal.currentLabel !== state) petal.gotoAndStop(state);
  }

  private petalOf({ classS }: CharacterHero): MovieClip | null {
    return this.myMC.getChildByName(classS.replace("wumba", "petal")) as MovieClip | null;
  }

  private welcome(hero: CharacterHero): boolean {
    if (this.special === Exit.SPECIAL_GO) {
      hero.go(new Point(AREA.width - hero.radius - EDGE, hero.y), true);
      // He is gone, and makes room for nobody.
      hero.enableMovement = false;
    } else if (!this.wumba1Done(hero)) return false;
    hero.gainExit = true;
    return true;
  }

  /** Answers whether the hero has been welcomed: he cheers once, when he has come to a stand. */
  protected wumba1Done(hero: CharacterHero): boolean {
    if (hero.isStanding) hero.showVictory();
    return hero.isStanding;
  }

  protected wumbasDone(world: PhysicsWorld): void {
    this.exitDone = true;
    if (this.special === Exit.SPECIAL_GO) {
      world.fadeOutExit(true);
      return;
    }
    for (const hero of world.wumbas) this.petalOf(hero)?.gotoAndStop("flying");
    this.dispatchEvent(new Event(Exit.CAME_TO_EXIT));
    world.onCompleteLevel(this.noDelay === 0, this.noDelay === 1 ? 0 : Number.NaN);
  }
}
