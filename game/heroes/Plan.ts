import type { Point } from "zovir/geom";
import type { Character } from "../creatures/Character";
import type { Ladder } from "../elements/Ladder";
import type { Leg, Way } from "../guide/Way";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import type { CharacterHero } from "./CharacterHero";
import type { Gathering } from "./Gathering";

export interface Jump {
  readonly vx: number;
  readonly vy: number;
}

/** A lever, or a thing to throw, that was pressed from afar. */
export interface Use {
  readonly do: "use";
  readonly to: Point;
  readonly element: PhysicsMovie;
}

type Errand =
  /** `boards`: a machine or an animal was tapped, and he gets on it; `whom`: somebody dangerous, wherever he walks. */
  | { readonly do: "go"; readonly to: Point; readonly boards?: boolean; readonly whom?: Character }
  | Use;

/** What he is to do, and where; he finds his way there first. */
export type Task =
  | Errand
  /** His own jump, or the same as another's from where that one jumped; then he may go on. */
  | { readonly do: "jump"; readonly to: Point; readonly jump: Jump; readonly onTo?: Errand }
  /** It has caught him. */
  | { readonly do: "climb"; readonly to: Point; readonly ladder: Ladder }
  | { readonly do: "gather"; readonly to: Point; readonly gathering: Gathering };

/** The ladder is in use, or what carries him or his friends may still help. He goes on as soon as it is over. */
export type Delay = "" | "ladder" | "water" | "friends";

/** In frames on his feet without coming nearer: then it leads nowhere. */
const PATIENCE = 18;
/** In frames: who was on his way elsewhere has to turn round first. */
const TURNS = 12;
/** In pixels: what counts as nearer. */
const NEARER = 3;
/** In pixels: so far he goes on over an edge, and a goal that moves less is still the same. */
const BEYOND = 30;
/** So often he looks for another way when something has come in between. */
const LOOKS = 5;

/**
 * What a hero has been told: one value, which each new order replaces whole. What belongs to the order
 * lives here, so that it goes with it.
 */
export class Plan {
  delay: Delay = "";
  /** It is on its way itself, and may soon be out of his. */
  blocker: PhysicsMovie | null = null;
  /** He is in the air now, or just down: that was the jump for which he was sent. */
  hasJumped = false;
  hasBounced = false;
  /** In pixels: there he came as near as he could, and has looked whether there was more to do. */
  triedAt = Number.NaN;
  isExplained = false;
  /** What did not give way when he pushed it, or is too heavy for him. */
  readonly firm = new Set<PhysicsMovie>();
  /** He was sent onto it: with him it takes his place along. */
  lift: PhysicsMovie | null = null;
  /** He has jumped or taken the ladder, as the leg before him says. */
  isUnderway = false;
  /** He stands before the leg, and has seen that it still leads there. */
  isSure = false;
  private _way: Way | null = null;
  private _legs: readonly Leg[] = [];
  /** So often he has looked for another way. */
  looks = 0;
  /** Where he goes, and how near he has been on his feet, in pixels; each look may move it a little. */
  private _goal = Number.NaN;
  private _nearest = Number.POSITIVE_INFINITY;
  private _frames = 0;

  constructor(
    readonly task: Task,
    /** Whom he goes along with; himself where he leads others; null when he goes alone. */
    readonly leader: CharacterHero | null = null,
  ) {}

  /** What all this is for. */
  get errand(): Task {
    const { task } = this;
    return "onTo" in task && task.onTo ? task.onTo : task;
  }

  /** He was sent right to a thing, and gets on it, or leans on it. */
  get boards(): boolean {
    return this.task.do === "go" && !!this.task.boards;
  }

  /** Null until he is on his feet, and when he has to look anew. */
  get way(): Way | null {
    return this._way;
  }
  set way(way: Way | null) {
    this._way = way;
    if (way?.isThere && way.ground?.isLift) this.lift ??= way.ground;
    this._legs = way?.legs ?? [];
    this.isUnderway = false;
    this.isSure = false;
  }

  get leg(): Leg | undefined {
    return this._legs[0];
  }

  endLeg(): void {
    this._legs = this._legs.slice(1);
    this.isUnderway = false;
    this.isSure = false;
    this._goal = Number.NaN;
  }

  /** Where he goes on foot now, in pixels from the left. */
  get next(): number {
    const { leg, task, way } = this;
    // Over the edge he goes until he is down.
    if (leg?.do === "walk") return leg.to.x + Math.sign(leg.to.x - leg.from.x) * BEYOND;
    if (leg) return leg.from.x;
    return way?.end.x ?? task.to.x;
  }

  get ladder(): Ladder | null {
    const { leg, task } = this;
    if (leg) return leg.do === "climb" ? leg.ladder : null;
    return task.do === "climb" ? task.ladder : null;
  }

  /** Something has come in between. Answers whether he is to give up. */
  lookAgain(): boolean {
    this.way = null;
    this._goal = Number.NaN;
    return ++this.looks > LOOKS;
  }

  /** Once a frame, as long as he is on his feet and nothing holds him up. Answers whether it leads nowhere. */
  isHopeless(x: number): boolean {
    const { next } = this;
    const distance = Math.abs(next - x);
    if (!(Math.abs(next - this._goal) < BEYOND)) [this._goal, this._frames] = [next, -TURNS];
    if (this._frames < 0) this._nearest = distance;
    else if (distance < this._nearest - NEARER) {
      this._nearest = distance;
      this._frames = 0;
    }
    return ++this._frames > PATIENCE;
  }
}
