import type { GamePage } from "./GamePage";
import { Onlooker } from "./Onlooker";

/** Somebody who is not as he should be, and how to see it again. */
export interface Fault {
  readonly level: number;
  readonly seed: number;
  /** Since the level was opened. The last of them is where it began. */
  readonly taps: readonly string[];
  readonly hero: string;
  readonly what: string;
}

interface Field {
  readonly end: string;
  readonly heroes: readonly {
    readonly name: string;
    readonly x: number;
    readonly y: number;
    readonly radius: number;
    readonly height: number;
  }[];
  readonly things: readonly (readonly [name: string, x: number, y: number])[];
}

interface PageElement {
  readonly classS: string;
  readonly x: number;
  readonly y: number;
  readonly visible: boolean;
  readonly myMC: {
    getBounds(space: object): { x: number; y: number; width: number; height: number };
  };
}
interface PageHero extends PageElement {
  readonly radius: number;
  readonly traits: { readonly height: number };
  readonly killed: boolean;
  readonly Visible: boolean;
}
interface PageClasses {
  definition(name: "VurArev::WorkZone"): {
    iAm: { levelComplete: string; wumbas: PageHero[]; physObjs: PageElement[] };
  };
}

/** In frames. */
const SECOND = 24;

/** Taps like nobody who knows the game, and looks after each tap whether everybody comes to rest. */
export class RandomTapper {
  private _chance = 1;

  constructor(private readonly _game: GamePage) {}

  /** Stops at the first fault. The same level and seed give the same game. */
  async play(level: number, seed: number, taps: number): Promise<Fault | null> {
    this._chance = seed * 7919 + level * 104729;
    for (let i = 0; i < 10; i++) this._next();
    await this._open(level, seed);
    let onlooker = new Onlooker(this._game);
    const done: string[] = [];
    for (let i = 0; i < taps; i++) {
      const field = await this._look();
      if (field.end !== "" || (await this._game.levelShown()) !== level) {
        await this._open(level, seed + i);
        onlooker = new Onlooker(this._game);
        done.push("(again)");
        continue;
      }
      const [aim, x, y] = this._aim(field);
      await this._game.tap(x, y);
      done.push(`${aim} ${x} ${y}`);
      onlooker.restart();
      const isHasty = this._next() < 0.4;
      const pause = 1 + Math.floor(9 * this._next());
      const fault = await (isHasty ? onlooker.rest(pause) : onlooker.rest());
      if (fault) return { level, seed, taps: done, ...fault };
    }
    return null;
  }

  private async _open(level: number, seed: number): Promise<void> {
    // The level that is left has its pointer somewhere, and the next one begins with it.
    await this._game.tap(325, 60);
    this._game.seed(seed);
    await this._game.openLevel(level);
    await this._game.run(SECOND);
  }

  /** From 0 to 1. */
  private _next(): number {
    this._chance = (this._chance * 16807) % 2147483647;
    return this._chance / 2147483647;
  }

  /** Whatever people tap: friends, signs, the ground beside them, things, the sky. */
  private _aim({ heroes, things }: Field): readonly [string, number, number] {
    const one = heroes[Math.floor(this._next() * heroes.length)];
    const thing = things[Math.floor(this._next() * things.length)];
    const x = 10 + 630 * this._next();
    const kind = this._next();
    const at = (aim: string, x: number, y: number) =>
      [aim, Math.round(x), Math.round(Math.min(Math.max(y, 50), 490))] as const;
    if (kind < 0.35 && one) return at("ground", x, one.y + one.radius + 8);
    if (kind < 0.5 && one) return at(one.name, one.x, one.y - one.height / 2);
    if (kind < 0.6 && one) return at(`sign of ${one.name}`, one.x, one.y - one.height - 32);
    if (kind < 0.7 && one) return at("over heads", one.x + 120 * this._next() - 60, one.y - 80);
    if (kind < 0.9 && thing) return at(...thing);
    return at("anywhere", x, 60 + 420 * this._next());
  }

  private _look(): Promise<Field> {
    return this._game.page.evaluate(() => {
      const { asc } = globalThis as unknown as { asc: PageClasses };
      const zone = asc.definition("VurArev::WorkZone").iAm;
      const things: [string, number, number][] = [];
      for (const one of zone.physObjs) {
        if (!one.visible || !one.myMC || zone.wumbas.includes(one as PageHero)) continue;
        const { x, y, width, height } = one.myMC.getBounds(zone);
        const [middleX, middleY] = [x + width / 2, y + height / 2];
        const isInside = middleX > 5 && middleX < 645 && middleY > 50 && middleY < 495;
        if (isInside) things.push([one.classS, middleX, middleY]);
      }
      const heroes = zone.wumbas.filter((one) => one.Visible && !one.killed);
      return {
        end: zone.levelComplete,
        things,
        heroes: heroes.map(({ classS: name, x, y, radius, traits }) => ({
          ...{ name, x, y, radius, height: traits.height },
        })),
      };
    });
  }
}
