import type { GamePage } from "./GamePage";

/** Somebody was sent somewhere: what the guide said, and what came of it. */
export interface Trial {
  readonly who: string;
  readonly from: string;
  readonly to: string;
  readonly says: string;
  readonly legs: string;
  readonly at: string;
  readonly isRight: boolean;
  /** A bridge broke under him, say, or a gate closed: asked again, it says that he is as near as he gets. */
  readonly isRightNow: boolean;
  readonly isThere: boolean;
  readonly isDead: boolean;
  readonly ms: number;
}

/** Sends a friend to so many places from where he is, until the level has to begin anew. */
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
      // He would make room for the others.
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
        // He was sent right into the water: there is nothing to judge.
        if (way.legs[way.legs.length - 1]?.to.soles === to.y) continue;
        // Who goes to a thing may set it off.
        const ends = [to, { x: way.end.x, y: way.end.soles - 9 }];
        // biome-ignore lint/suspicious/noExplicitAny: an element
        const isMeant = ({ myMC, use }: any): boolean =>
          use && ends.some(({ x, y }) => myMC.hitTestPoint(x, y));
        if (zone.physObjs.some(isMeant)) continue;
        // biome-ignore lint/suspicious/noExplicitAny: an element
        const before = new Map(zone.physObjs.map((one: any) => [one, one.x]));
        hero.isSelected = true;
        hero.order({ do: "go", to }, null, way);
        let quiet = 0;
        for (let frame = 0; frame < 24 * 30 && quiet < 8 && !isOver(); frame++) {
          clock.advance(1, false);
          quiet = hero.isStanding && !hero.plan ? quiet + 1 : 0;
        }
        const soles = hero.y + hero.radius;
        // What carries him takes his place along.
        const ground = hero.myGrounds1;
        const carried = ground ? ground.x - (before.get(ground) ?? ground.x) : 0;
        const isAt = ({ end }: typeof way): boolean =>
          Math.abs(hero.x - carried - end.x) < 12 && Math.abs(soles - end.soles) < 12;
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
          isRight: (isAt(way) || !!zone.levelComplete) && !hero.killed,
          isRightNow: !hero.killed && isAt(hero.wayTo(to)),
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
