/*
 * Runs the built game in a page and checks that a hero's picture stays believable where it parts
 * from his body: at a throw, on a ladder and in the grip of a bear. The tests share one page; each
 * opens its own small level, lets frames pass, and taps where a player would. What they compare is
 * read inside the page and comes back as plain numbers and labels.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { buildGame, GamePage } from "../testing/GamePage";

interface Clip {
  readonly name: string | null;
  readonly numChildren?: number;
  readonly stage: object;
  getChildAt(i: number): Clip;
  getBounds(space: object): { readonly left: number; readonly right: number };
}

/** In the page, where its classes are found by name. */
declare const asc: {
  definition(name: "VurArev::WorkZone"): {
    iAm: {
      readonly wumbas: readonly {
        readonly x: number;
        readonly shownAnimation: string;
        readonly visible: boolean;
        readonly myMC: Clip & { readonly in_mc: { readonly x: number } };
      }[];
      readonly physObjs: readonly { readonly classS: string; readonly myMC: Clip }[];
    };
  };
};

const GROUND = '<aBlock x="325" y="465" scaleX="13" scaleY="1.4" myDensity="0"/>';
let game: GamePage;

beforeAll(async () => {
  game = await GamePage.openDriven(await buildGame());
});
// If the build or the page failed to start, there is nothing to close, and the first error stays
// the only one.
afterAll(() => game?.close());

/**
 * The shift of the picture inside his clip comes back as `aside`, so while he faces right, `x +
 * aside` is where he is seen.
 */
const hero = (): Promise<{ x: number; shown: string; aside: number }> =>
  game.page.evaluate(() => {
    const [one] = asc.definition("VurArev::WorkZone").iAm.wumbas;
    return { x: one.x, shown: one.shownAnimation, aside: Math.round(one.myMC.in_mc.x) };
  });

test("who throws a thing bends down behind it, and stands where he stood", async () => {
  await game.openLevel(
    2,
    `<world backFrame="1">${GROUND}<burr x="320" y="419" collideMaskBits="65465"/>
     <wumbaBig x="280" y="408"/></world>`,
  );
  await game.run(24);
  await game.tap(320, 419);
  await game.run(72);
  const { x, ...aiming } = await hero();
  expect(aiming.shown).toBe("aim");
  // Standing behind keeps the picture 20 pixels short of the thing: 320 - 20 = 300.
  expect(Math.abs(x + aiming.aside - 300)).toBeLessThan(3);
  await game.tap(500, 300);
  await game.run(2);
  expect((await hero()).shown).toBe("fling");
  await game.run(24);
  // The shift shrinks by 0.4 of the rest each frame and snaps once under half a pixel, so 24
  // frames suffice for exactly 0.
  expect(await hero()).toMatchObject({ shown: "stand", aside: 0 });
  // Only the picture stepped back; his body must not have moved with it.
  expect(Math.abs((await hero()).x - x)).toBeLessThan(2);
});

test("who climbs is seen on the rungs, and afterwards where he stands", async () => {
  await game.openLevel(
    2,
    `<world backFrame="1">${GROUND}<aBlock x="420" y="300" scaleX="4" scaleY="0.3" myDensity="0"/>
     <ladder3 x="380" y="290" myDensity="0" scaleY="0.7"/><wumbaBig x="280" y="408"/></world>`,
  );
  await game.run(24);
  await game.tap(380, 350);
  await game.run(60);
  const { x, ...climbing } = await hero();
  expect(climbing.shown).toBe("climb");
  expect(Math.abs(x + climbing.aside - 380)).toBeLessThan(15);
  await game.run(72);
  expect(await hero()).toMatchObject({ shown: "stand", aside: 0 });
});

test("who is caught is seen where he was, and then where he is held", async () => {
  await game.openLevel(
    2,
    `<world backFrame="1">${GROUND}<bear x="420" y="406" scaleX="-1"/>
     <wumbaSlim x="408" y="300"/></world>`,
  );
  const places: number[] = [];
  for (let i = 0; i < 96 && places.length < 12; i++) {
    await game.run(1);
    const place = await game.page.evaluate(() => {
      const { wumbas, physObjs } = asc.definition("VurArev::WorkZone").iAm;
      // Has to be defined in here, since the callback runs in the page and sees nothing of the
      // test's own scope.
      const find = (clip: Clip): Clip | null => {
        if (clip.name === "caught_mc") return clip;
        const children = Array.from({ length: clip.numChildren ?? 0 }, (_, k) =>
          clip.getChildAt(k),
        );
        return children.reduce<Clip | null>((found, child) => found ?? find(child), null);
      };
      const [one] = wumbas;
      // Once caught his own clip is hidden, and the one to measure is inside the bear's.
      const seen = one.visible ? one.myMC : find(physObjs.find((o) => o.classS === "bear")!.myMC)!;
      const { left, right } = seen.getBounds(seen.stage);
      return { x: (left + right) / 2, isCaught: !one.visible };
    });
    // Until he is caught the first entry is overwritten, so it ends as his last free place; the 11
    // after it are held ones.
    if (place.isCaught || places.length === 0) places.push(place.x);
    else places[0] = place.x;
  }
  const steps = places.slice(1).map((x, i) => Math.abs(x - places[i]));
  // Had he never been caught, there would be no steps, and the maximum below would pass for
  // nothing.
  expect(steps).toHaveLength(11);
  expect(Math.max(...steps)).toBeLessThan(12);
});
