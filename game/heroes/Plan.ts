import type { Point } from "zovir/geom";
import type { Ladder } from "../elements/Ladder";
import type { Leg } from "../guide/Way";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import type { CharacterHero } from "./CharacterHero";
import type { Gathering } from "./Gathering";

export interface Jump {
  readonly kx: number;
  readonly vx: number;
  readonly vy: number;
}

export type Errand =
  /** `isDetour`: he has come by a ladder or with a jump, and looks for no other way. */
  | { readonly do: "go"; readonly to: Point; readonly isDetour?: boolean }
  /** A lever, or a thing to throw, that was pressed from afar. */
  | { readonly do: "use"; readonly to: Point; readonly element: PhysicsMovie };

/** What he is to do, and where; he walks there first. */
export type Task =
  | Errand
  /** His own jump, or the same as another's from where that one jumped; then he may go on. */
  | {
      readonly do: "jump";
      readonly to: Point;
      readonly jump: Jump;
      readonly onTo?: Errand;
    }
  /** He walks off an edge, and goes on from where he comes down. */
  | { readonly do: "drop"; readonly to: Point; readonly onTo: Errand }
  /** And when he is off the ladder, he goes on to what lies behind it. */
  | {
      readonly do: "climb";
      readonly to: Point;
      readonly ladder: Ladder;
      /** That he takes after it. */
      readonly next?: readonly Ladder[];
      readonly onTo: Errand | null;
    }
  | { readonly do: "gather"; readonly to: Point; readonly gathering: Gathering };

/**
 * What holds him up on the way: the ladder is in use, he is at sea, or his friends have still to move
 * what stands there. He goes on by himself as soon as it is over.
 */
export type Delay = "" | "ladder" | "water" | "friends";

/** In frames on his feet without coming nearer: then it leads nowhere. */
const PATIENCE = 18;
/** In frames: who was on his way elsewhere has to turn round first. */
const TURNS = 12;
/** In frames: a raft may wait for others. */
const STRANDED = 120;
/** Where something moves. */
const WAITS = 4;
/** In pixels: what counts as nearer, and as another place. */
const NEARER = 3;
const ELSEWHERE = 30;

/**
 * What a hero has been told: one value, which each new order replaces whole. What belongs to the order
 * lives here, so that it goes with it. He arrives, or the order ends: `isHopeless` says when.
 */
export class Plan {
  /** He has jumped or taken the ladder, as the leg before him says. */
  isUnderway = false;
  /** Something came in between, and he looked for another way. */
  detours = 0;
  delay: Delay = "";
  /** He is in the air now, or just down: that was the jump. */
  hasJumped = false;
  hasBounced = false;
  /** What he jumps for. */
  goal: Point | null = null;
  /** What was last in his way. */
  met: PhysicsMovie | null = null;
  /** From his aim, in pixels: so near he has been on his feet. */
  private _nearest = Number.POSITIVE_INFINITY;
  private _frames = -TURNS;
  private _stillFrames = 0;
  private _waits = 0;
  /** Where he last jumped by himself. */
  private _jumpedAt = Number.POSITIVE_INFINITY;

  constructor(
    readonly task: Task,
    /** Whom he goes along with; himself where he leads others; null when he goes alone. */
    readonly leader: CharacterHero | null = null,
    /** He was told while he flew. */
    readonly isFromAir = false,
    /** What brings him to where he begins with it. */
    private _legs: readonly Leg[] = [],
  ) {}

  get leg(): Leg | undefined {
    return this._legs[0];
  }

  endLeg(): void {
    this._legs = this._legs.slice(1);
    this.isUnderway = false;
    this._nearest = Number.POSITIVE_INFINITY;
    this._frames = -TURNS;
  }

  /** Where he goes on foot now. */
  get next(): Pick<Point, "x" | "y"> {
    const { leg, task } = this;
    if (!leg) return task.to;
    const { x, soles } = leg.do === "walk" ? leg.to : leg.from;
    return { x, y: soles };
  }

  get ladder(): Ladder | null {
    const { leg, task } = this;
    if (leg) return leg.do === "climb" ? leg.ladder : null;
    return task.do === "climb" ? task.ladder : null;
  }

  /** What all this is for. */
  get errand(): Task {
    const { task } = this;
    return "onTo" in task && task.onTo ? task.onTo : task;
  }

  /** Where it is to bring him. */
  get aim(): Point {
    return this.goal ?? this.errand.to;
  }

  /** Once a frame, as long as he is on his feet and nothing holds him up. */
  watch(x: number): void {
    const distance = this._distance(x);
    if (this._frames < 0) this._nearest = distance;
    else if (distance < this._nearest - NEARER) {
      this._nearest = distance;
      this._frames = 0;
    }
    this._frames++;
  }

  /** Once a frame at sea. Answers whether it leads nowhere. */
  drifts(isStill: boolean): boolean {
    this._stillFrames = isStill ? this._stillFrames + 1 : 0;
    return this._stillFrames > STRANDED;
  }

  /**
   * At what he cannot pass alone: once for his friends, and more often where something moves. But a lift may
   * rock for ever, and lead nowhere.
   */
  mayWait(isMoving: boolean): boolean {
    const most = isMoving ? WAITS : this.leader ? 1 : 0;
    return this._waits++ < most;
  }

  get isHopeless(): boolean {
    return this._frames > PATIENCE;
  }

  /** What he did not get over he does not try again: one may hop onto a step and off it for ever. */
  isBeaten(x: number): boolean {
    return this._distance(x) > this._jumpedAt - ELSEWHERE;
  }

  /** He jumps by himself. */
  jumpFrom(x: number): void {
    this._jumpedAt = this._distance(x);
    // Then he may well come down behind his aim, and walk back.
    this._nearest = Number.POSITIVE_INFINITY;
    this._frames = 0;
  }

  private _distance(x: number): number {
    return Math.abs(this.next.x - x);
  }
}
