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
  /** Only when the guide was asked again: a boat took him along, say, or a gate closed, which it did not know. */
  readonly isLate: boolean;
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
      // Where everything is that carries him, stops him or harms him, to four pixels.
      const layout = (): string =>
        [...zone.m_world.bodies]
          .filter(
            ({ userData: one }) => one !== hero && (one?.standable || one?.deadly || one?.hurts),
          )
          .map(({ userData, x, y, angle }) => whole(userData.uniqueId, x * 8, y * 8, angle * 12))
          .join(" ");
      const trials = [];
      const isOver = (): boolean => hero.killed || zone.levelComplete || !zone.stage;
      for (let i = 0; i < count && !isOver(); i++) {
        if (hero.isAsleep) hero.state = "stand";
        // Who is carried across hears nothing until then.
        for (let frame = 0; frame < 24 * 30 && !hero.enableMovement && !isOver(); frame++) {
          clock.advance(1, false);
        }
        const to = { x: 15 + random() * 620, y: random() * 500 };
        const from = whole(hero.x, hero.y + hero.radius);
        const start = performance.now();
        const way = hero.wayTo(to);
        const ms = performance.now() - start;
        // He was sent right into the water: there is nothing to judge.
        if (way.legs[way.legs.length - 1]?.to.soles === to.y) continue;
        // A tap there would be for a thing, and who goes to some sets them off.
        const end = { x: way.end.x, y: way.end.soles - 9 };
        // biome-ignore lint/suspicious/noExplicitAny: an element
        const isMeant = ({ myMC, use }: any): boolean =>
          use &&
          (myMC.hitTestPoint(to.x, to.y) || (use !== "press" && myMC.hitTestPoint(end.x, end.y)));
        if (zone.physObjs.some(isMeant)) continue;
        const before = layout();
        hero.isSelected = true;
        hero.order({ do: "go", to }, null, way);
        const { plan } = hero;
        let hasChanged = false;
        for (let frame = 0; frame < 24 * 30 && !isOver(); frame++) {
          clock.advance(1, false);
          hasChanged ||= layout() !== before;
          if (hero.isStanding && (!plan || hero.plan !== plan)) break;
        }
        // What is no machine must hold him.
        if (!isOver() && !hero.myGrounds1?.machine) clock.advance(8, false);
        hasChanged ||= layout() !== before;
        const soles = hero.y + hero.radius;
        const isAt = ({ end }: typeof way): boolean =>
          Math.abs(hero.x - end.x) < 12 && Math.abs(soles - end.soles) < 12;
        const isDone = isAt(way) || !!zone.levelComplete;
        const isLate = !isDone && !hero.killed && hasChanged && isAt(hero.wayTo(to));
        trials.push({
          who,
          from,
          to: whole(to.x, to.y),
          says: `${way.isThere ? "there" : (way.hindrance.classS ?? way.hindrance)} ${whole(way.end.x, way.end.soles)}`,
          legs: way.legs
            .map(
              // biome-ignore lint/suspicious/noExplicitAny: a leg
              (leg: any) =>
                `${leg.do} ${whole(leg.from.x, leg.from.soles)}>${whole(leg.to.x, leg.to.soles)}`,
            )
            .join(" "),
          at: whole(hero.x, soles),
          isRight: (isDone && !hero.killed) || isLate,
          isLate,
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
