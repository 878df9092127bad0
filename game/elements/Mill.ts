import { Sprite } from "zovir/display";
import { Event } from "zovir/events";
import { Point } from "zovir/geom";
import { register } from "zovir/model";
import type { CharacterHero } from "../heroes/CharacterHero";
import { PhysicsMovie, type Use } from "../physics/PhysicsMovie";
import { playLoop } from "../sound/play";
import type { SoundFabric } from "../sound/SoundFabric";
import { MillSeat } from "./MillSeat";

/** In radians, from seat to seat. */
const STEP = Math.PI / 3;
/** In pixels, from the hub to a seat, and half its width. */
const ARM = 117;
const SEAT = 42;
/** In pixels, from the hub to the banks; each is as high as the seats that stop there. */
const BANK = ARM * Math.cos(STEP / 2) + SEAT + 5;
/** In pixels: so far from the edge friends wait, and go on when they are across. */
const [BEFORE, BEYOND] = [10, 30];
/** In pixels: on a seat they stand side by side. */
const ROOM = 24;
/** In pixels, from the edge: for who comes from there it waits. */
const NEAR = 140;
/** In frames, from seat to seat: how long one can get on, and then not any more, and how long it turns. */
const [WAITS, CLOSES, TURNS] = [40, 10, 48];

/**
 * Carries friends from bank to bank: from the right over its top, from the left below its hub. They wait
 * at the edge until a seat is there, stay on it all the way, and get off by themselves.
 */
export class Mill extends PhysicsMovie {
  override collideMyBits = 0;
  /** Friends on its seats, and the side to which they go. */
  private readonly _riders = new Map<CharacterHero, number>();
  private _seats: readonly MillSeat[] = [];
  private _steps = 0;
  private _frame = 0;
  private _sound: SoundFabric | null = null;

  static {
    register(Mill, "VurArev::Mill");
  }

  override get machine(): boolean {
    return true;
  }

  override get use(): Use {
    return "press";
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    this.addRemEvList(this, Event.ENTER_FRAME, this.onEF, on);
    if (!on) this._sound = playLoop(false, this._sound, "mechanism4_loop");
  }

  override createMyObject(): void {
    this.myDensity = 0;
    super.createMyObject();
    this._sound = playLoop(true, this._sound, "mechanism4_loop", this.x);
    // One may press between the arms.
    const area = new Sprite();
    area.graphics.beginFill(0, 0);
    area.graphics.drawCircle(0, 0, ARM + SEAT / 2);
    this.myMC.addChildAt(area, 0);
  }

  onEF(): void {
    if (this._seats.length === 0) this._seats = this.physWorld.getInherited(MillSeat);
    const { wumbas } = this.physWorld;
    const isOpen = this._frame === WAITS && wumbas.some((hero) => this.isComing(hero));
    if (!isOpen) this._frame++;
    if (this._frame === WAITS + CLOSES + TURNS) {
      this._frame = this.isUnderway ? WAITS + CLOSES : 0;
      this._steps++;
    }
    const share = Math.max(0, this._frame - WAITS - CLOSES) / TURNS;
    const turned = -STEP * (this._steps + share * share * (3 - 2 * share) + 0.5);
    this.setPos(null, turned);
    for (const [i, seat] of this._seats.entries()) {
      const angle = turned - i * STEP;
      seat.moveTo(this.x + ARM * Math.cos(angle), this.y + ARM * Math.sin(angle));
    }
    for (const hero of wumbas) this.guide(hero);
  }

  /** Nobody could get on or off now. */
  private get isUnderway(): boolean {
    const { wumbas } = this.physWorld;
    const isOnWay = (hero: CharacterHero): boolean =>
      this._riders.has(hero) ? !this.isAcross(hero) : !this.isComing(hero);
    return this._riders.size > 0 && wumbas.every(isOnWay);
  }

  /** His seat is at the bank to which he goes. */
  private isAcross(hero: CharacterHero): boolean {
    const seat = hero.myGrounds1;
    const side = this._riders.get(hero) ?? 0;
    return seat !== null && (seat.x - this.x) * side > SEAT && (seat.y - this.y) * side < 0;
  }

  /** He is about to get on, or gets off. */
  private isComing({ isGoing, plan, radius, x }: CharacterHero): boolean {
    if (!isGoing || !plan) return false;
    const [from, to] = [x - this.x, plan.task.to.x - this.x];
    return Math.abs(from) < BANK + (from * to < 0 ? NEAR : radius);
  }

  /** Who has got on wants to get across, and hears nothing else until he is there. */
  private guide(hero: CharacterHero): void {
    const ground = hero.myGrounds1;
    if (!(ground instanceof MillSeat)) {
      if (ground && this._riders.delete(hero)) hero.enableMovement = true;
      return;
    }
    const side = this._riders.get(hero) ?? (hero.x < this.x ? 1 : -1);
    const place = this.placeBeyond(hero, side);
    const goal = hero.plan?.task.to.x ?? this.x;
    const room = BANK + BEYOND + ROOM * this.physWorld.wumbas.length;
    const isFarther = (goal - this.x) * side > room;
    const isNew = !this._riders.has(hero);
    this._riders.set(hero, side);
    hero.enableMovement = false;
    if (hero.isGoState && !isFarther && (isNew || !hero.plan)) hero.order({ do: "go", to: place });
  }

  /** Over there they make room for each other. */
  private placeBeyond(hero: CharacterHero, side: number): Point {
    const beyond = BEYOND + ROOM * this.physWorld.wumbas.indexOf(hero);
    return new Point(this.x + side * (BANK + beyond), hero.y);
  }

  /** On his way to that place he has to stay where he is now. */
  holds(hero: CharacterHero, to: number): boolean {
    const seat = hero.myGrounds1;
    const side = this._riders.get(hero);
    if (seat instanceof MillSeat && side !== undefined) {
      if (this._frame > WAITS + CLOSES) return true;
      const place = seat.x + (this.physWorld.wumbas.indexOf(hero) - 1) * ROOM;
      return !this.isAcross(hero) && (hero.x - place) * side >= 0;
    }
    const bank = hero.x < this.x ? -1 : 1;
    const before = (hero.x - this.x) * bank - BANK;
    const isAtEdge = before > 0 && before < hero.radius + BEFORE;
    return isAtEdge && (to - this.x) * bank < BANK && this._frame > WAITS;
  }

  /** Pressed, it takes them across. */
  override mouseDown(): void {
    const world = this.physWorld;
    world.readPointer();
    const hero = world.currentWumba;
    if (hero?.isSpecialState) hero.state = "stand";
    if (!hero?.canMouseGoJump) {
      // They have to wait until they are across.
      for (const rider of this._riders.keys()) rider.moods.refuse();
      return;
    }
    const side = hero.x < this.x ? 1 : -1;
    for (const one of world.party.members) {
      one.order({ do: "go", to: this.placeBeyond(one, side), boards: true }, hero);
    }
  }
}
