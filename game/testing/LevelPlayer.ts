import { mkdtempSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { GamePage } from "./GamePage";

type Place = readonly [x: number, y: number];

/**
 * What a player does next, and how he sees that it is done. Elements are named as in the level, with
 * their number among those of that name: "gate#2".
 */
export interface Step {
  /** "all", "Big" when he is to go alone, "Big+" for him and those beside him. */
  readonly who?: string;
  /**
   * - walk: a tap beside the heroes, at the height of their feet
   * - jump: a tap over their heads, on the side of `to`; without `to` straight up
   * - tap: a tap on `on`, or at `to`
   * - act: a tap on the picture near the hero's head
   * - turn: drags the wheel `on` round, `by` degrees
   * - hold: keeps the finger on `on`, or at `to`, until the step is done
   * - wait: nothing
   */
  readonly do: "walk" | "jump" | "tap" | "act" | "turn" | "hold" | "wait";
  readonly to?: Place;
  readonly on?: string;
  readonly by?: number;
  /** Done when this is so; else when everybody is at rest, and where he was to go. */
  readonly until?: Condition;
  /** In seconds. */
  readonly within?: number;
}

/** Whether an element is there, and where, or in which state; switches are "on" or "off". */
type Condition =
  | readonly [element: string, is: "gone" | "there"]
  | readonly [element: string, property: "x" | "y" | "rotation", is: "<" | ">", value: number]
  | readonly [element: string, property: "state", is: "=", value: string];

interface Hero {
  readonly name: string;
  readonly x: number;
  readonly y: number;
  readonly radius: number;
  /** He was chosen to go alone. */
  readonly isAlone: boolean;
  /** Nobody else has a ring. */
  readonly hasOnlyRing: boolean;
  /** The middle of the picture near his head, if there is one. */
  readonly sign: Place | null;
}

interface Outcome {
  readonly end: "" | "win" | "loose";
  readonly isDone: boolean;
}

/** Of the page's objects, what a player sees. */
interface PageElement {
  readonly classS: string;
  readonly x: number;
  readonly y: number;
  readonly rotation: number;
  readonly state?: string;
  readonly isOn?: boolean | number;
  readonly mouseChildren: boolean;
  readonly parent: object;
  /** Without the signs around it. */
  readonly myMC: {
    getBounds(space: object): { x: number; y: number; width: number; height: number };
  };
}
interface PageHero extends PageElement {
  readonly radius: number;
  readonly isOneSelected: boolean;
  readonly isSpecialState: boolean;
  readonly Visible: boolean;
  readonly gotoJump: object | null;
  readonly waitLadder: object | null;
  readonly gathering: object | null;
  readonly signs: { readonly offered: PageElement["myMC"][] };
}
interface PageObject {
  readonly parent: PageObject | null;
}
interface PageClasses {
  definition(name: "zovir.geom::Point"): new (x: number, y: number) => object;
  definition(name: "zovir.display::Stage"): {
    current: {
      _clock: { advance(frames: number, draw: boolean): void };
      getObjectsUnderPoint(point: object): PageObject[];
    };
  };
  definition(name: "VurArev::WorkZone"): {
    iAm: {
      levelComplete: Outcome["end"];
      wumbas: PageHero[];
      party: { isOnly(hero: PageHero): boolean };
      physObjs: PageElement[];
      localToGlobal(point: object): { x: number; y: number };
    };
  };
}

const SECOND = 24;
const PATIENCE = 15;
/** In seconds: longer than any comic. */
const STORY = 30;
/** In frames: so long it takes to see what has come of a tap. */
const REACTION = 10;
/** In frames. */
const RESTED = 50;
/** In frames: so long nobody moves before all are at rest. */
const REST = 4;
/** In pixels: for one who goes alone, and for those who go together. */
const NEAR = { one: 16, all: 85 };
/** In pixels: soles so near are on the same ground. */
const SAME_HEIGHT = 20;
/** In pixels, from the soles: into the ground, where nobody stands in front. */
const UNDER_FEET = 8;
const OVERHEAD = 95;
const ASIDE = 60;
/** In degrees a frame. */
const WHEEL_STEP = 12;

/** Plays a level as people do: looks, taps, and waits until something has come of it. */
export class LevelPlayer {
  constructor(private readonly _game: GamePage) {}

  /**
   * Plays the level, or watches the comic, that the game has come to, and waits until it goes on by
   * itself. Where the one before it was not won, it is opened.
   */
  async playOn(level: number, steps: readonly Step[]): Promise<string> {
    const isThere = (await this._game.levelShown()) === level;
    const fault = await (isThere ? this._solve(level, steps) : this.play(level, steps));
    if (fault) return fault;
    for (let second = 0; second < STORY; second++) {
      if ((await this._game.levelShown()) !== level) return "";
      await this._game.run(SECOND);
    }
    return this._report("it is won, and nothing follows", level);
  }

  /** Answers which step did not end, with a picture of it; "" when the level is won. */
  async play(level: number, steps: readonly Step[], seed = level): Promise<string> {
    this._game.seed(seed);
    await this._game.openLevel(level);
    return this._solve(level, steps);
  }

  private async _solve(level: number, steps: readonly Step[]): Promise<string> {
    await this._game.run(SECOND);
    for (const [i, step] of steps.entries()) {
      const fault = await this.take(step);
      if (fault) return this._report(`step ${i + 1}, ${JSON.stringify(step)}: ${fault}`, level);
    }
    const within = steps.length > 0 ? 5 : STORY;
    const { end } = await this._watch({ do: "wait", until: ["the end", "there"], within });
    return end === "win" ? "" : this._report("all steps are done, and it is not won", level);
  }

  private async _report(fault: string, level: number): Promise<string> {
    const picture = join(mkdtempSync(join(tmpdir(), "level-")), `${level}.png`);
    await this._game.run(1, true);
    await this._game.page.screenshot({ path: picture });
    return [`Level ${level}, ${fault}. See ${picture}`, ...this._game.faults].join("\n");
  }

  /** Answers what went wrong, if anything did. A tap that is not understood is not repeated. */
  async take(step: Step): Promise<string> {
    const fault = await this._act(step);
    if (fault) return fault;
    const { end, isDone } = await this._watch(step);
    if (step.do === "hold" || step.do === "turn") await this._game.lift();
    if (end === "loose") return "the level is lost";
    await this._game.run(REACTION);
    return isDone || end === "win" ? "" : "it does not end";
  }

  private async _act(step: Step): Promise<string> {
    const { to, on, who } = step;
    if (who) await this._choose(who);
    if (step.do === "wait") return "";
    const leader = await this._leader(step);
    if (step.do === "walk") {
      const floor = Math.max(leader.y + leader.radius, to![1]);
      await this._game.tap(to![0], floor + UNDER_FEET);
    } else if (step.do === "jump") {
      const side = to ? Math.sign(to[0] - leader.x) : 0;
      await this._game.tap(leader.x + side * ASIDE, leader.y + leader.radius - OVERHEAD);
    } else if (step.do === "act") {
      const sign = leader.sign ?? (await this._ask(leader));
      if (!sign) return `${leader.name} offers nothing`;
      await this._game.tap(...sign);
    } else {
      const place = on ? await this._find(on) : to;
      if (!place) return `one cannot press ${on}`;
      if (step.do === "tap") await this._game.tap(...place);
      else await this._game.press(...place);
      if (step.do === "turn") await this._turn(step);
    }
    return "";
  }

  /** Around the middle of the wheel, from its right edge. */
  private async _turn(step: Step): Promise<void> {
    const { on, by = 360 } = step;
    const [x, y] = await this._middle(on!);
    const radius = 24;
    await this._game.lift();
    await this._game.press(x + radius, y);
    for (let turned = 0; turned < Math.abs(by); turned += WHEEL_STEP) {
      const angle = (Math.sign(by) * turned * Math.PI) / 180;
      await this._game.move(x + radius * Math.cos(angle), y + radius * Math.sin(angle));
      const { isDone } = await this._watch({ ...step, within: 1 / SECOND });
      if (isDone) return;
    }
  }

  private async _middle(wheel: string): Promise<Place> {
    const one = (await this._game.elements()).find(({ name }) => name === wheel);
    return [one?.x ?? 0, one?.y ?? 0];
  }

  /** Who was chosen and has walked since shows what he can do when he has rested for a while. */
  private async _ask({ name, x, y, isAlone }: Hero): Promise<Place | null> {
    if (isAlone) await this._game.run(RESTED);
    else await this._game.tap(...((await this._find(name)) ?? [x, y]));
    await this._game.run(REST);
    return (await this._heroes()).find((hero) => hero.name === name)?.sign ?? null;
  }

  /** A press makes him go alone, or calls the others if he has the only ring. */
  private async _choose(who: string): Promise<void> {
    const heroes = await this._heroes();
    const isAll = who === "all";
    const pressed = heroes.find((one) => (isAll ? one.hasOnlyRing : one.name === heroName(who)));
    if (!pressed) return;
    const isTogether = isAll || who.endsWith("+");
    const { hasOnlyRing } = pressed;
    const presses = (hasOnlyRing ? 0 : 1) + (isTogether ? 1 : 0);
    for (let i = 0; i < presses; i++) {
      const place = await this._find(pressed.name);
      if (place) await this._game.tap(...place);
      // Sooner it would be a double tap.
      await this._game.run(i + 1 < presses ? REACTION : 2);
    }
  }

  /** Of those who go together, the one next to where they are to go: he answers a tap there. */
  private async _leader({ who = "all", to }: Step): Promise<Hero> {
    const heroes = await this._heroes();
    const one = heroes.find(({ name }) => name === heroName(who));
    if (one || !to) return one ?? heroes[0];
    const distance = ({ x }: Hero): number => Math.abs(x - to[0]);
    return heroes.reduce((best, hero) => (distance(hero) < distance(best) ? hero : best));
  }

  private _heroes(): Promise<Hero[]> {
    return this._game.page.evaluate(() => {
      const { asc } = globalThis as unknown as { asc: PageClasses };
      const zone = asc.definition("VurArev::WorkZone").iAm;
      return zone.wumbas.map((hero) => ({
        name: hero.classS,
        x: hero.x,
        y: hero.y,
        radius: hero.radius,
        isAlone: hero.isOneSelected,
        hasOnlyRing: zone.party.isOnly(hero),
        sign:
          hero.signs.offered
            .map((sign) => sign.getBounds(zone))
            .map(({ x, y, width, height }) => [x + width / 2, y + height / 2] as const)[0] ?? null,
      }));
    });
  }

  /** Where one sees the element, and nothing in front of it: as near to its middle as possible. */
  private _find(element: string): Promise<Place | null> {
    return this._game.page.evaluate((element) => {
      const { asc } = globalThis as unknown as { asc: PageClasses };
      const Point = asc.definition("zovir.geom::Point");
      const zone = asc.definition("VurArev::WorkZone").iAm;
      const { current: stage } = asc.definition("zovir.display::Stage");
      const [name, number = 1] = element.split("#");
      const one = zone.physObjs.filter(({ classS }) => classS === name)[Number(number) - 1];
      if (!one) return null;
      const { x, y, width, height } = one.myMC.getBounds(zone);
      for (const ky of [0.5, 0.65, 0.8, 0.35, 0.2, 0.95]) {
        for (const kx of [0.5, 0.35, 0.65, 0.2, 0.8]) {
          const place = [x + kx * width, y + ky * height] as const;
          // A finger does not hit the very edge.
          const isSeen = [-3, 3].every((aside) => {
            const point = zone.localToGlobal(new Point(place[0], place[1] + aside));
            const under = stage.getObjectsUnderPoint(new Point(point.x, point.y)).reverse();
            for (const object of under) {
              let owner: PageObject | null = object;
              while (owner && !zone.physObjs.includes(owner as unknown as PageElement)) {
                owner = owner.parent;
              }
              if (owner === (one as unknown as PageObject)) return true;
              if (owner && (owner as unknown as PageElement).mouseChildren) return false;
            }
            return false;
          });
          if (isSeen) return place;
        }
      }
      // Whoever stands in front of it lets the press through.
      return [x + width / 2, y + height / 2] as const;
    }, element);
  }

  /** Lets time pass until the step is done. Only looks. */
  private _watch(step: Step): Promise<Outcome> {
    const { who = "all", to, until } = step;
    const near = who === "all" ? NEAR.all : NEAR.one;
    const goal = { x: to?.[0] ?? 0, y: to?.[1] ?? 0, dx: step.do === "walk" ? near : 650 };
    const hasGoal = to !== undefined && (step.do === "walk" || step.do === "jump");
    const limit = SECOND * (step.within ?? PATIENCE);
    const wish = {
      until,
      goal: hasGoal ? goal : null,
      limit,
      rest: REST,
      isAct: step.do === "act",
      name: heroName(who),
      height: SAME_HEIGHT,
    };
    return this._game.page.evaluate(({ until, goal, limit, rest, isAct, name, height }) => {
      const { asc } = globalThis as unknown as { asc: PageClasses };
      const zone = asc.definition("VurArev::WorkZone").iAm;
      const { _clock: clock } = asc.definition("zovir.display::Stage").current;
      let quiet = 0;
      for (let frame = 0; frame < limit && !zone.levelComplete; frame++) {
        clock.advance(1, false);
        const heroes = zone.wumbas;
        if (until) {
          const [element, property, is, value] = until;
          const [kind, number = 1] = element.split("#");
          const one = zone.physObjs.filter(({ classS }) => classS === kind)[Number(number) - 1];
          if (property === "gone" || property === "there") {
            if (!one === (property === "gone")) return { end: zone.levelComplete, isDone: true };
            continue;
          }
          const state = one?.isOn === undefined ? one?.state : one.isOn ? "on" : "off";
          const distance = property === "state" ? 0 : (one?.[property] ?? 0) - Number(value);
          const isSo = is === "=" ? state === value : is === "<" ? distance < 0 : distance > 0;
          if (one && isSo) return { end: zone.levelComplete, isDone: true };
          continue;
        }
        if (isAct) {
          if (heroes.some((one) => one.isSpecialState)) return { end: "", isDone: true };
          continue;
        }
        const isAtRest = heroes.every(
          (one) =>
            !one.Visible ||
            (!["go", "push", "climb", "fly", "fly_down"].includes(one.state ?? "") &&
              !one.gotoJump &&
              !one.waitLadder &&
              !one.gathering),
        );
        quiet = isAtRest ? quiet + 1 : 0;
        if (quiet < rest) continue;
        const meant = heroes.filter((one) => name === "wumbaall" || one.classS === name);
        const isThere =
          !goal ||
          meant.every(
            ({ x, y, radius }) =>
              Math.abs(x - goal.x) <= goal.dx && Math.abs(y + radius - goal.y) <= height,
          );
        return { end: zone.levelComplete, isDone: isThere };
      }
      return { end: zone.levelComplete, isDone: false };
    }, wish);
  }
}

const heroName = (who: string): string => `wumba${who.replace("+", "")}`;
