import type { Point } from "zovir/geom";
import type { Ladder } from "../elements/Ladder";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import type { CharacterHero } from "./CharacterHero";
import type { Jump } from "./group";
import type { Gathering } from "./jointActions";

/** What he is to do, and where; he walks there first. */
export type Task =
  | { readonly do: "go"; readonly to: Point }
  /** A lever, or a thing to throw, that was pressed from afar. */
  | { readonly do: "use"; readonly to: Point; readonly element: PhysicsMovie }
  /** The same jump as another's, from where that one jumped. */
  | { readonly do: "jump"; readonly to: Point; readonly jump: Jump }
  /** And when he is off the ladder, he goes on to where he was sent meanwhile. */
  | {
      readonly do: "climb";
      readonly to: Point;
      readonly ladder: Ladder;
      readonly onTo: Point | null;
    }
  | { readonly do: "gather"; readonly to: Point; readonly gathering: Gathering };

/** What holds him up on the way. He goes on by himself as soon as it is over. */
export type Delay = "" | "ladder" | "water";

/** In frames without coming nearer: then it leads nowhere. */
const PATIENCE = 48;
/** In pixels. */
const NEARER = 3;

/**
 * What a hero has been told: one value, which each new order replaces whole. What belongs to the order
 * lives here, so that it goes with it. He arrives, or the order ends: `isHopeless` says when, whatever
 * he is doing meanwhile.
 */
export class Plan {
  delay: Delay = "";
  /** Where he last jumped by himself: over what he did not clear he will not try again. */
  jumpedFrom = Number.POSITIVE_INFINITY;
  private _nearest = Number.POSITIVE_INFINITY;
  private _frames = 0;

  constructor(
    readonly task: Task,
    /** Whom he goes along with; himself where he leads others; null when he goes alone. */
    readonly leader: CharacterHero | null = null,
  ) {}

  /** Once a frame. */
  watch(x: number): void {
    const distance = Math.abs(this.task.to.x - x);
    if (this.delay !== "" || distance < this._nearest - NEARER) {
      this._nearest = Math.min(this._nearest, distance);
      this._frames = 0;
    } else this._frames++;
  }

  get isHopeless(): boolean {
    return this._frames > PATIENCE;
  }
}
