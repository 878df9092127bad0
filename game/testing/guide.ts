import { buildGame, GamePage } from "./GamePage";
import { levelsOf } from "./routes";

/*
 * Whether the guide is right: sends each friend to a hundred places, one after the other, and looks whether he
 * ends where it said, and alive.
 *
 *   npx tsx game/testing/guide.ts                all levels
 *   npx tsx game/testing/guide.ts 1:1 2:5        part 1's level 1 and part 2's level 5 on the map
 */

const PLACES = 100;
const PAGES = 4;
/** So often a level begins anew, at most. */
const SEEDS = 12;
const FRIENDS = ["wumbaBig", "wumbaSlim", "wumbaMini"];

export interface Trial {
  readonly who: string;
  readonly from: string;
  readonly to: string;
  readonly says: string;
  readonly legs: string;
  readonly at: string;
  readonly isRight: boolean;
  readonly isThere: boolean;
  readonly isDead: boolean;
  readonly ms: number;
}

/** Sends him to so many places from where he is, until the level has to begin anew. */
export function tryPlaces(
  game: GamePage,
  who: string,
  count: number,
  seed: number,
): Promise<Trial[]> {
  return game.page.evaluate(
    ({ who, count, seed }) => {
      // biome-ignore lint/suspicious/noExplicitAny: the page's own classes
      const { asc } = globalThis as any;
      const zone = asc.definition("VurArev::WorkZone").iAm;
      const { _clock: clock } = asc.definition("zovir.display::Stage").current;
      const hero = zone.wumbas.find((one: { classS: string }) => one.classS === who);
      // Not everybody is in each level.
      if (!hero) return [];
      // Nobody for whom he would make room.
      for (const one of zone.wumbas) if (one !== hero) one.Visible = false;
      let dice = seed * 7919 + 1;
      const random = (): number => {
        dice = (dice * 16807) % 2147483647;
        return dice / 2147483647;
      };
      const whole = (...numbers: number[]): string => numbers.map(Math.round).join(",");
      const trials = [];
      const isOver = (): boolean => hero.killed || zone.levelComplete || !zone.stage;
      for (let i = 0; i < count && !isOver(); i++) {
        if (hero.isAsleep) hero.state = "stand";
        const to = { x: 15 + random() * 620, y: random() * 500 };
        const from = whole(hero.x, hero.y + hero.radius);
        const start = performance.now();
        const way = hero.wayTo(to);
        const ms = performance.now() - start;
        // That he is to die he was told himself.
        if (way.legs[way.legs.length - 1]?.to.soles === to.y) continue;
        hero.isSelected = true;
        hero.send(way, { do: "go", to });
        let quiet = 0;
        for (let frame = 0; frame < 24 * 30 && quiet < 8 && !isOver(); frame++) {
          clock.advance(1, false);
          quiet = hero.isStanding && !hero.plan ? quiet + 1 : 0;
        }
        const soles = hero.y + hero.radius;
        const isAt = Math.abs(hero.x - way.end.x) < 12 && Math.abs(soles - way.end.soles) < 12;
        trials.push({
          who,
          from,
          to: whole(to.x, to.y),
          says: `${way.isThere ? "there" : way.hindrance} ${whole(way.end.x, way.end.soles)}`,
          legs: way.legs
            .map(
              // biome-ignore lint/suspicious/noExplicitAny: a leg
              (leg: any) =>
                `${leg.do} ${whole(leg.from.x, leg.from.soles)}>${whole(leg.to.x, leg.to.soles)}`,
            )
            .join(" "),
          at: whole(hero.x, soles),
          isRight: (isAt || zone.levelComplete) && !hero.killed,
          isThere: way.isThere,
          isDead: hero.killed,
          ms,
        });
      }
      return trials;
    },
    { who, count, seed },
  );
}

const all: Trial[] = [];

async function tryLevel(game: GamePage, part: number, number: number): Promise<void> {
  const node = (await game.levelsOnMap())[number - 1];
  for (const who of FRIENDS) {
    const found: Trial[] = [];
    for (let seed = 1; found.length < PLACES && seed < SEEDS; seed++) {
      await game.openLevel(node);
      await game.run(30);
      found.push(...(await tryPlaces(game, who, Math.min(25, PLACES - found.length), seed)));
    }
    all.push(...found);
    for (const one of found) {
      if (one.isRight) continue;
      console.log(
        `  ${part}:${number} ${who} ${one.from} to ${one.to}: says ${one.says}, ends at ${one.at}${one.isDead ? " dead" : ""}; ${one.legs}`,
      );
    }
    console.log(`${part}:${number} ${who}: ${summary(found)}`);
  }
  for (const fault of game.faults.splice(0, 3)) console.log(fault);
}

function summary(trials: readonly Trial[]): string {
  const count = (counts: (one: Trial) => boolean): number => trials.filter(counts).length;
  const times = trials.map((one) => one.ms).sort((a, b) => a - b);
  const [middle, worst] = [times[times.length >> 1] ?? 0, times[times.length - 1] ?? 0];
  return `${count((one) => one.isRight)} of ${trials.length} agree, ${count((one) => one.isThere)} "there", ${count((one) => one.isDead)} dead; ${middle.toFixed(1)} ms, at most ${worst.toFixed(1)}`;
}

const wanted =
  process.argv.length > 2
    ? process.argv.slice(2).map((one) => one.split(":").map(Number))
    : [1, 2].flatMap((part) =>
        levelsOf(part)
          .filter((one) => !one.includes("comix"))
          .map((_, i) => [part, i + 1]),
      );
const site = await buildGame();
await Promise.all(
  Array.from({ length: Math.min(PAGES, wanted.length) }, async () => {
    for (let next = wanted.shift(); next; next = wanted.shift()) {
      const [part, number] = next;
      const game = await GamePage.openDriven(site, { width: 650, height: 500 }, `?part=${part}`);
      await game.page.evaluate("globalThis.__name = (one) => one");
      game.seed(1);
      await tryLevel(game, part, number);
      await game.close();
    }
  }),
);
console.log(`all: ${summary(all)}`);
process.exit();
