import type { GamePage } from "./GamePage";

/** Of a hero, a few times a second. */
export interface Sample {
  readonly name: string;
  readonly x: number;
  readonly y: number;
  /** Under his feet. */
  readonly sole: number;
  readonly state: string;
  /** To which he is turned: 1 to the right. */
  readonly side: number;
  /** Something that he cannot pass is under his soles. */
  readonly hasGround: boolean;
  /** His middle is inside of something that does not move. */
  readonly isInWall: boolean;
  /** Others show him, or he has left the level. */
  readonly isAway: boolean;
  /** What he shows: he "wait"s for a ladder that somebody else is on. */
  readonly shown: string;
  /** There is something that he was told and has not done yet. */
  readonly isBusy: boolean;
}

interface PageFixture {
  getFilterMaskBits(): number;
  getFilterCategoryBits(): number;
  testPoint(point: { x: number; y: number }): boolean;
}
interface PageBody {
  readonly isStatic: boolean;
  readonly isFrozen: boolean;
  readonly userData: unknown;
  readonly shapes: readonly { readonly fixture: PageFixture | null }[];
}
interface PageHero {
  readonly classS: string;
  readonly x: number;
  readonly y: number;
  readonly visible: boolean;
  readonly scaleX: number;
  readonly radius: number;
  readonly state: string | null;
  readonly shownAnimation: string | null;
  readonly plan: object | null;
  readonly killed: boolean;
  readonly Visible: boolean;
  readonly myShapes: PageBody["shapes"];
  readonly grounds: ReadonlySet<{ readonly aBody: PageBody | null }>;
}
interface PageClasses {
  definition(name: "zovir.display::Stage"): {
    current: { _clock: { advance(frames: number, draw: boolean): void } };
  };
  definition(name: "VurArev.MyPhysics::PhysicsTrampoline"): abstract new () => object;
  definition(name: "VurArev::WorkZone"): {
    iAm: {
      levelComplete: string;
      wumbas: PageHero[];
      m_world: { bodies: Iterable<PageBody> };
    };
  };
}

/** In frames. */
const BETWEEN_SAMPLES = 4;
const SECOND = 24;
/** In samples. */
const LONG = (3 * SECOND) / BETWEEN_SAMPLES;
/** The longest way through a level, and a queue at a ladder. */
const FOR_EVER = (25 * SECOND) / BETWEEN_SAMPLES;
const QUIET = 4;
/** On his feet without a step: then he will soon give up. */
const TRIES = 3;
/** In one place, without a tap. */
const HOPS = 4;
/** In pixels: who has come so far is getting somewhere. */
const SOMEWHERE = 40;
/** In pixels, from the middle. */
const FOOT = 10;
/** In which one may stay. */
const RESTING = new Set(["stand", "deep_sleep", "pyramid", "hang", "throw_mini", "throwing"]);
const IN_THE_AIR = new Set(["fly", "fly_down", "climb", "hang"]);

/** Looks at the friends after a tap, until they have come to rest. */
export class Onlooker {
  /** Since the last tap. */
  seen: Sample[][] = [];
  private readonly _watchers = new Map<string, Watcher>();

  constructor(private readonly _game: GamePage) {}

  /** Somebody has tapped: whatever they do now, they may have been told to do. */
  restart(): void {
    this.seen = [];
    for (const watcher of this._watchers.values()) watcher.restart();
  }

  /** At most so many samples. Answers who is not as he should be, if somebody is. */
  async rest(limit = FOR_EVER): Promise<{ hero: string; what: string } | null> {
    let quiet = 0;
    for (let i = 0; i < limit && quiet < QUIET; i += QUIET) {
      const seen = await this._watch(Math.min(QUIET, limit - i));
      // The level is over. What follows waits for the network.
      if (seen.length === 0) return null;
      this.seen.push(...seen);
      for (const heroes of seen) {
        quiet++;
        for (const sample of heroes) {
          const watcher = this._watchers.get(sample.name) ?? new Watcher();
          this._watchers.set(sample.name, watcher);
          const what = watcher.see(sample, heroes);
          if (what) return { hero: sample.name, what };
          if (!watcher.isCalm) quiet = 0;
        }
      }
    }
    return null;
  }

  /** Lets time pass. */
  private _watch(samples: number): Promise<Sample[][]> {
    return this._game.page.evaluate(
      ({ samples, frames, metre, foot }) => {
        const { asc } = globalThis as unknown as { asc: PageClasses };
        const { _clock: clock } = asc.definition("zovir.display::Stage").current;
        const Trampoline = asc.definition("VurArev.MyPhysics::PhysicsTrampoline");
        const seen: Sample[][] = [];
        for (let i = 0; i < samples; i++) {
          const zone = asc.definition("VurArev::WorkZone").iAm;
          if (zone.levelComplete) return [];
          clock.advance(frames, false);
          const heroes: Sample[] = [];
          for (const hero of zone.wumbas) {
            const { x, y, radius, classS: name } = hero;
            const sole = y + radius;
            const self = hero.myShapes[0]?.fixture;
            // Whatever carries him may be a slope.
            let hasGround = [...hero.grounds].some(({ aBody }) => aBody?.isStatic === false);
            let isInWall = false;
            for (const body of zone.m_world.bodies) {
              if (body.isFrozen) continue;
              for (const { fixture } of body.shapes) {
                if (!fixture || !self) continue;
                const isMet =
                  (fixture.getFilterCategoryBits() & self.getFilterMaskBits()) !== 0 &&
                  (fixture.getFilterMaskBits() & self.getFilterCategoryBits()) !== 0;
                if (!isMet) continue;
                for (const aside of [-1, 0, 1]) {
                  for (const below of [3, 9]) {
                    const footX = x + aside * Math.max(0.6 * radius, foot);
                    const under = { x: footX / metre, y: (sole + below) / metre };
                    hasGround ||= fixture.testPoint(under);
                  }
                }
                // Who walks passes through a trampoline.
                const isWall = body.isStatic && !(body.userData instanceof Trampoline);
                isInWall ||= isWall && fixture.testPoint({ x: x / metre, y: y / metre });
              }
            }
            heroes.push({
              ...{ name, x, y, sole, hasGround, isInWall },
              state: hero.state ?? "",
              side: Math.sign(hero.scaleX),
              isAway: !hero.Visible || !hero.visible || hero.killed,
              shown: hero.shownAnimation ?? "",
              isBusy: hero.plan !== null,
            });
          }
          seen.push(heroes);
        }
        return seen;
      },
      { samples, frames: BETWEEN_SAMPLES, metre: 32, foot: FOOT },
    );
  }
}

/** Follows one hero; the times are in samples. */
class Watcher {
  private _floats = 0;
  private _isWalled = 0;
  private _lost = 0;
  private _restless = 0;
  private _hops = 0;
  private _state = "";
  private _from = { x: Number.NaN, y: Number.NaN };
  private _last = { x: Number.NaN, y: Number.NaN };
  /** The side to which he last walked. */
  private _way = 0;
  private _tries = 0;

  /** Somebody has tapped: whatever he does now, he may have been told to do. */
  restart(): void {
    this._lost = 0;
    this._restless = 0;
    this._hops = 0;
  }

  get isCalm(): boolean {
    return this._floats + this._isWalled + this._lost + this._restless === 0;
  }

  /** Answers what is wrong with him. */
  see(hero: Sample, all: readonly Sample[]): string {
    const { x, y, state, side, hasGround, isInWall, isAway } = hero;
    const waits = hero.shown === "wait";
    const hasMoved = !(Math.hypot(x - this._from.x, y - this._from.y) < SOMEWHERE);
    const isStill = Math.hypot(x - this._from.x, y - this._from.y) < 2;
    const othersMove = all.some((one) => one !== hero && !RESTING.has(one.state));
    const isResting = isAway || (RESTING.has(state) && !waits);
    if (state === "fly" && this._state !== "fly") this._hops++;
    this._state = state;
    this._floats = isAway || hasGround || IN_THE_AIR.has(state) ? 0 : this._floats + 1;
    this._isWalled = isAway || !isInWall ? 0 : this._isWalled + 1;
    this._restless = isResting ? 0 : this._restless + 1;
    if (hasMoved) this._from = { x, y };
    this._lost = isResting || hasMoved || (waits && othersMove) ? 0 : this._lost + 1;
    const [step, fall] = [x - this._last.x, y - this._last.y];
    this._last = { x, y };
    if (state === "go" && Math.abs(step) > 4) this._way = Math.sign(step);
    const isHeld = state === "go" && Math.hypot(step, fall) < 1 && side === -this._way;
    const givesUp = state === "stand" && !hero.isBusy && this._tries >= TRIES;
    this._tries = isHeld ? this._tries + 1 : 0;
    const where = `at ${Math.round(x)} ${Math.round(y)}`;
    if (givesUp) return `cannot go back ${where}`;
    if (this._floats > LONG) return `floats ${where} (${state})`;
    if (this._isWalled > LONG) return `is inside of a wall ${where} (${state})`;
    if (this._hops > HOPS) return `hops and hops ${where}`;
    if (this._lost > LONG) return `${isStill ? "sticks" : "gets nowhere"} ${where} (${state})`;
    if (this._restless > FOR_EVER - QUIET) return `never comes to rest ${where} (${state})`;
    return "";
  }
}
