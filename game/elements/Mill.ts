import { Sprite } from "zovir/display";
import { Event } from "zovir/events";
import { Point } from "zovir/geom";
import { register } from "zovir/model";
import type { CharacterHero } from "../heroes/CharacterHero";
import type { Task } from "../heroes/Plan";
import { type Peril, PhysicsMovie, type Use } from "../physics/PhysicsMovie";
import { PhysicsWorld } from "../physics/PhysicsWorld";
import { playLoop } from "../sound/play";
import type { SoundFabric } from "../sound/SoundFabric";
import { MillSeat } from "./MillSeat";

/** In radians, from seat to seat. */
const STEP = Math.PI / 3;
/** In pixels, from the hub to a seat, and half its width. */
const ARM = 117;
const SEAT = 42;
/** In pixels: so far beyond that its corners pass, and so thick it is. */
const [CORNER, THICK] = [6, 19];
/** Of the area over which they sweep. */
const CORNERS = 16;
/** In pixels, from the hub to the banks. */
const BANK = ARM * Math.cos(STEP / 2) + SEAT + 5;
/** In pixels: so far from the edge they wait and get off, and so far from each other, there and on a seat. */
const BEFORE = 30;
const APART = { ashore: 32, aboard: 20 };
/** In pixels: on the way up to the right bank its seats pass so near that friends have to stand farther in. */
const CLIFF = 4;
/** In pixels, from its middle: there one stands well on a seat; and so fast, in a frame, one gets there. */
const [INSIDE, SLIP] = [32, 2];
/** In pixels, from the edge: for who comes from there it waits. */
const NEAR = 140;
/** In pixels: soles so near are on the same bank. */
const LEVEL = 24;
/** In frames, from seat to seat: how long one can get on, and then not any more, and how long it turns. */
const [WAITS, CLOSES, TURNS] = [40, 10, 48];
/** In frames: so long a seat swings until it is at rest. */
const SETTLES = 3;

/** A friend who is to get across. */
interface Passenger {
  /** The bank to which he goes: 1 is the right one. */
  readonly side: number;
  stage: "comes" | "boards" | "rides" | "lands" | "ashore";
  /** What the mill has told him last. */
  task: Task | null;
}

const seatOf = ({ grounds }: CharacterHero): MillSeat | undefined =>
  [...grounds].find((one) => one instanceof MillSeat);

/** Who has jumped onto the edge of a seat would hang there, or be caught by the cliff. */
function stepIn(hero: CharacterHero): void {
  const away = hero.x - (seatOf(hero)?.x ?? hero.x);
  if (away < -INSIDE) hero.setPos({ x: hero.x + SLIP, y: hero.y });
  else if (away > INSIDE - hero.radius) hero.setPos({ x: hero.x - SLIP, y: hero.y });
}

/**
 * Carries friends from bank to bank: from the right over its top, from the left below its hub. They wait
 * at the edge until a seat is there, stay on it all the way, and get off by themselves.
 */
export class Mill extends PhysicsMovie {
  override collideMyBits = 0;
  private readonly _passengers = new Map<CharacterHero, Passenger>();
  private _seats: readonly MillSeat[] = [];
  private _perils: readonly Peril[] = [];
  private _steps = 0;
  private _frame = 0;
  private _sound: SoundFabric | null = null;
  /** What those aboard were told last. */
  private _told: (() => void) | null = null;

  /** It has brought somebody across. */
  static readonly ARRIVED = "arrived";

  static {
    register(Mill, "VurArev::Mill");
  }

  override get machine(): boolean {
    return true;
  }

  override get use(): Use {
    return "press";
  }

  /** All that its seats sweep over: who stands too near would be taken along. */
  override get perils(): readonly Peril[] {
    return this._perils;
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    this.addRemEvList(this, Event.ENTER_FRAME, this.onEF, on);
    this.physWorld.addElementEvent(this, Mill.ARRIVED, on);
    // Before the friends hear of it: whoever leads them stops the event.
    const world = this.physWorld;
    if (on) world.addEventListener(PhysicsWorld.WORLD_MOUSE_DOWN, this.onPressElsewhere, false, 1);
    else world.removeEventListener(PhysicsWorld.WORLD_MOUSE_DOWN, this.onPressElsewhere);
    if (!on) this._sound = playLoop(false, this._sound, "mechanism4_loop");
  }

  override createMyObject(): void {
    this.myDensity = 0;
    super.createMyObject();
    this._sound = playLoop(true, this._sound, "mechanism4_loop", this.x);
    // One may press between the arms, and where a seat is to come. A clear colour would only be hit in a rectangle.
    const area = new Sprite();
    area.graphics.beginFill(0);
    area.graphics.drawCircle(0, 0, ARM + SEAT / 2);
    area.alpha = 0;
    this.myMC.addChildAt(area, 0);
    const rim = Array.from({ length: CORNERS }, (_, i) => {
      const angle = Math.PI * (1 + (2 * i + 1) / CORNERS);
      const [across, down] = [Math.cos(angle), Math.sin(angle)];
      const x = this.x + ARM * across + (SEAT + CORNER) * Math.sign(across);
      return { x, y: this.y + ARM * down + (down > 0 ? THICK : 0) };
    });
    this._perils = [rim];
  }

  /** Friends who still wait at the bank forget the mill, and do what they are told now. */
  onPressElsewhere(): void {
    for (const [hero, { stage }] of this._passengers) {
      if (stage === "comes" && this.physWorld.party.has(hero)) this._passengers.delete(hero);
    }
  }

  onEF(): void {
    if (this._seats.length === 0) this._seats = this.physWorld.getInherited(MillSeat);
    const passengers = [...this._passengers];
    const isAwaited = passengers.some(([hero, one]) => this.isUsing(hero, one));
    if (this._frame !== WAITS || !isAwaited) this._frame++;
    if (this._frame === WAITS + CLOSES + TURNS) {
      // With somebody aboard it stops only where one gets on or off.
      this._frame = passengers.length > 0 && !isAwaited ? WAITS + CLOSES : 0;
      this._steps++;
    }
    const share = Math.max(0, this._frame - WAITS - CLOSES) / TURNS;
    const turned = -STEP * (this._steps + share * share * (3 - 2 * share));
    this.setPos(null, turned);
    for (const [i, seat] of this._seats.entries()) {
      const angle = turned - (i + 0.5) * STEP;
      seat.moveTo(this.x + ARM * Math.cos(angle), this.y + ARM * Math.sin(angle));
    }
    for (const hero of this.physWorld.wumbas) this.lead(hero);
    this.release();
  }

  /** Until he is ashore the mill alone leads him, and keeps what he is told. */
  private take(hero: CharacterHero): void {
    hero.enableMovement = false;
    hero.keeper = (deed) => {
      this._told = deed;
    };
  }

  /** Those who get off together are free at the same moment, and do together what they were told on the way. */
  private release(): void {
    const passengers = [...this._passengers];
    const landed = passengers.filter(([, { stage }]) => stage === "ashore");
    if (landed.length === 0 || passengers.some(([, { stage }]) => stage === "lands")) return;
    for (const [hero] of landed) {
      hero.enableMovement = true;
      hero.keeper = null;
      this._passengers.delete(hero);
    }
    this.dispatchEvent(new Event(Mill.ARRIVED));
    const told = this._told;
    this._told = null;
    told?.();
  }

  /** He gets on or off at this stop, or at the next one. */
  private isUsing(hero: CharacterHero, { side, stage }: Passenger): boolean {
    if (stage === "rides") return this.isAcross(hero, side);
    return stage !== "comes" || (this.x - hero.x) * side < BANK + NEAR;
  }

  /** His seat is at the bank to which he goes. */
  private isAcross(hero: CharacterHero, side: number): boolean {
    const seat = seatOf(hero);
    return seat !== undefined && (seat.x - this.x) * side > SEAT && (seat.y - this.y) * side < 0;
  }

  /** He waits at the edge until a seat is there, and from then on hears nothing else until he is across. */
  private lead(hero: CharacterHero): void {
    const { grounds, isGoState, plan } = hero;
    const isAboard = seatOf(hero) !== undefined;
    let one = this._passengers.get(hero);
    if (isAboard && grounds.size === 1 && isGoState && (!one || one.stage === "comes")) {
      // He has jumped onto it.
      one = { side: hero.scaleX < 0 ? -1 : 1, stage: "rides", task: null };
      this._passengers.set(hero, one);
      this.take(hero);
      hero.end();
    }
    if (!one || (plan && plan.task === one.task)) return;
    const { side } = one;
    const isOpen = this._frame >= SETTLES && this._frame <= WAITS;
    if (one.stage === "comes") {
      // He may only have made room for somebody.
      const isSentAway = plan && (plan.leader || plan.task.do !== "go");
      if (isSentAway || !this.isAshore(hero, -side)) this._passengers.delete(hero);
      else if (!plan && hero.isStanding && isOpen) this.board(hero, one);
    } else if (isAboard) {
      one.stage = "rides";
      stepIn(hero);
      if (!isOpen || !this.isAcross(hero, side)) return;
      one.stage = "lands";
      const isBehind = (other: CharacterHero): boolean =>
        seatOf(other) === seatOf(hero) && (hero.x - other.x) * side > 0;
      this.send(hero, one, this.placeAshore(side, this.physWorld.wumbas.filter(isBehind).length));
    } else if (grounds.size > 0) one.stage = "ashore";
  }

  /** Those who come from the other bank get off first. */
  private board(hero: CharacterHero, one: Passenger): void {
    const isNear = ({ x, y }: MillSeat): boolean =>
      (this.x - x) * one.side > SEAT && (y - this.y) * one.side > 0;
    const seat = this._seats.find(isNear);
    const isTaken = [...this._passengers].some(
      ([other, { side }]) => side !== one.side && seatOf(other) === seat,
    );
    if (!seat || isTaken) return;
    const { wumbas } = this.physWorld;
    const place = APART.aboard * (wumbas.indexOf(hero) - (wumbas.length - 1) / 2);
    const x = seat.x + place - (one.side > 0 ? CLIFF : 0);
    one.stage = "boards";
    this.take(hero);
    this.send(hero, one, new Point(x, seat.y));
  }

  /** Between a seat and the bank nothing is in his way. */
  private send(hero: CharacterHero, one: Passenger, to: Point): void {
    one.task = { do: "go", to, boards: true };
    const end = { x: to.x, soles: hero.y + hero.radius };
    hero.order(one.task, null, { legs: [], end, isThere: true, hindrance: "" });
  }

  /** A bank is as high as the seats that stop there. */
  private solesAt(bank: number): number {
    return this.y - bank * ARM * Math.sin(STEP / 2);
  }

  private isAshore({ radius, x, y }: CharacterHero, bank: number): boolean {
    const away = (x - this.x) * bank - BANK;
    return away > 0 && away < NEAR && Math.abs(y + radius - this.solesAt(bank)) < LEVEL;
  }

  /** `index`: of those who go there together, the first one stands next to the edge. */
  private placeAshore(bank: number, index: number): Point {
    const away = BANK + BEFORE + APART.ashore * index;
    return new Point(this.x + bank * away, this.solesAt(bank) - 1);
  }

  /** Pressed, it takes them across. */
  override mouseDown(): void {
    const world = this.physWorld;
    world.readPointer();
    const hero = world.currentWumba;
    if (hero?.isSpecialState) hero.state = "stand";
    const { members } = world.party;
    const leader = members.find((one) => one === hero) ?? members[0];
    if (!leader) {
      // They have to wait until they are across.
      for (const rider of this._passengers.keys()) rider.moods.refuse();
      return;
    }
    const side = leader.x < this.x ? 1 : -1;
    const away = ({ x }: CharacterHero): number => (this.x - x) * side;
    const near = members.filter((one) => away(one) > 0).sort((a, b) => away(a) - away(b));
    for (const [i, one] of near.entries()) {
      const task = { do: "go", to: this.placeAshore(-side, i) } as const;
      this._passengers.set(one, { side, stage: "comes", task });
      one.order(task, leader);
    }
  }
}
