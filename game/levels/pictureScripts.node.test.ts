/*
 * Plays tiny levels in the built game and checks what the script of each background picture does
 * to them. A test opens a level whose backFrame picks the picture, sets off an event on one of its
 * elements, lets frames pass and reads the outcome. Functions given to evaluate run inside the
 * page: they see nothing of this module, get values only as arguments and reach the game's classes
 * through the global asc. One page serves all tests, so each opens its own level first.
 */
import { afterAll, beforeAll, beforeEach, expect, test } from "vitest";
import { buildGame, GamePage } from "../testing/GamePage";

/**
 * Just the members that the tests touch. The objects stay in the page; only plain values come back
 * from it.
 */
interface PageElement {
  readonly classS: string;
  readonly shownAnimation: string;
  readonly collideChars: number;
  readonly state: string;
  die(killer: object): void;
  removeOnlyPhysics(): void;
  dispatchEvent(event: object): void;
}
interface PageClasses {
  definition(name: "zovir.events::Event"): new (type: string) => object;
  definition(name: "VurArev::WorkZone"): {
    iAm: { levelComplete: string; wumbas: PageElement[]; physObjs: PageElement[]; x: number };
  };
}

const LEVEL = 2;
const GROUND = '<aBlock x="325" y="465" scaleX="13" scaleY="1.4" myDensity="0"/>';
const FRIENDS =
  '<wumbaBig x="90" y="408"/><wumbaSlim x="130" y="419"/><wumbaMini x="170" y="418"/>';

let game: GamePage;

beforeAll(async () => {
  game = await GamePage.openDriven(await buildGame());
});
afterAll(() => game?.close());
beforeEach(() => {
  // The page outlives each test, so faults left by an earlier one would count against the next.
  game.faults.length = 0;
});

async function open(picture: number, content: string): Promise<void> {
  await game.openLevel(
    LEVEL,
    `<world backFrame="${picture}">${GROUND}${content}${FRIENDS}</world>`,
  );
  await game.run(4);
}

/** The first one of that name is beaten, vanishes, or sends the event. */
function happen(name: string, what: string): Promise<void> {
  // Both words are passed as an argument, since the function cannot close over them in the page.
  return game.page.evaluate(
    ({ name, what }) => {
      const { asc } = globalThis as unknown as { asc: PageClasses };
      const one = asc
        .definition("VurArev::WorkZone")
        .iAm.physObjs.find(({ classS }) => classS === name)!;
      // The event has to be made from the page's own class. Any word but "beaten" and "gone" is
      // taken as its type, as "lift_ready" in "boat lift_ready".
      const PageEvent = asc.definition("zovir.events::Event");
      if (what === "beaten") one.die(one);
      else if (what === "gone") one.removeOnlyPhysics();
      else one.dispatchEvent(new PageEvent(what));
    },
    { name, what },
  );
}

const look = () =>
  game.page.evaluate(() => {
    const { asc } = globalThis as unknown as { asc: PageClasses };
    const { levelComplete, wumbas } = asc.definition("VurArev::WorkZone").iAm;
    // On an empty list this would be true, too; the three friends that open adds to each level
    // give it a meaning.
    const areCheering = wumbas.every(({ shownAnimation }) => shownAnimation === "victory");
    return { end: levelComplete, areCheering };
  });

const pair = '<tribesman4 x="400" y="400"/><tribesman_target x="500" y="400"/>';

test.each([
  { picture: 3, content: '<pirat3 x="400" y="400"/>', first: "", last: "pirat3 beaten", after: 0 },
  { picture: 5, content: '<boat x="400" y="400"/>', first: "", last: "boat lift_ready", after: 0 },
  {
    picture: 20,
    content: '<stone_wall x="400" y="400"/>',
    first: "",
    last: "stone_wall switch_event",
    after: 1,
  },
  {
    picture: 28,
    content: pair,
    first: "tribesman_target beaten",
    last: "tribesman4 beaten",
    after: 1,
  },
  {
    picture: 28,
    content: pair,
    first: "tribesman4 beaten",
    last: "tribesman_target beaten",
    after: 1,
  },
  {
    picture: 37,
    content: '<duck_bill x="400" y="400"/>',
    first: "",
    last: "duck_bill beaten",
    after: 2,
  },
])("on picture $picture one wins $after s after: $last", async (row) => {
  const { picture, content, first, last, after } = row;
  const act = (deed: string) => happen(...(deed.split(" ") as [string, string]));
  await open(picture, content);
  if (first) await act(first);
  // Three seconds at 24 frames each, longer than the longest delay in the table: a win set off too
  // early, or by the first of a pair alone, would show by now.
  await game.run(72);
  expect((await look()).end).toBe("");
  await act(last);
  if (after > 0) {
    // Stops 3 frames short of the delay, and the 6 frames below end 3 past it. For 1 second that
    // is no win at frame 21 and a win by frame 27.
    await game.run(after * 24 - 3);
    expect((await look()).end).toBe("");
  }
  await game.run(6);
  expect(await look()).toEqual({ end: "win", areCheering: true });
  expect(game.faults).toEqual([]);
});

test("on picture 30 the octopus has time to pull the shaking ship down", async () => {
  // So wide an exit takes in the friends where they start, at 90, 130 and 170: they need no order
  // to reach it.
  await open(30, '<exit x="130" y="430" scaleX="6"/><octopus2 x="500" y="300"/>');
  const places = new Set<number>();
  for (let i = 0; i < 50; i++) {
    await game.run(1);
    places.add(
      await game.page.evaluate(() => {
        const { asc } = globalThis as unknown as { asc: PageClasses };
        return asc.definition("VurArev::WorkZone").iAm.x;
      }),
    );
  }
  // The shaking moves the whole zone, so more than 30 different places in 50 frames mean that it
  // went on and was no single jolt.
  expect(places.size).toBeGreaterThan(30);
  expect(await game.levelShown()).toBe(LEVEL);
  // PULLS is 55 frames long. The loop's 50 end before that, with the old level still shown; ten
  // more go past it.
  await game.run(10);
  expect(await game.levelShown()).toBe(LEVEL + 1);
});

test("on picture 35 the dog lets everybody through once the fruit's guard is gone", async () => {
  const collides = () =>
    game.page.evaluate(() => {
      const { asc } = globalThis as unknown as { asc: PageClasses };
      const { physObjs } = asc.definition("VurArev::WorkZone").iAm;
      return physObjs.find(({ classS }) => classS === "angry_dog")!.collideChars;
    });
  await open(35, '<angry_dog x="300" y="400"/><tribesman5 x="600" y="400"/>');
  // He blocks the way at first, so the 0 below can only come from the script.
  expect(await collides()).toBe(1);
  await happen("tribesman5", "gone");
  await game.run(2);
  expect(await collides()).toBe(0);
});
