/*
 * Plays small levels, written as XML, in a built game running in a page, and checks what one would
 * read, hear or see happen there. A single page serves the whole run: it is opened before the
 * first test and closed after the last, so each test opens a level of its own first. Deeds go in
 * through LevelPlayer or as bare taps, frames pass with `game.run`, and the state is then read
 * from the running WorkZone by functions evaluated in the page. Times are counted in frames, 24 to
 * a second, as the Prompter counts them.
 */
import { afterAll, beforeAll, beforeEach, expect, test } from "vitest";
import { buildGame, GamePage } from "../testing/GamePage";
import { LevelPlayer } from "../testing/LevelPlayer";

interface Box {
  readonly left: number;
  readonly top: number;
  readonly right: number;
  readonly bottom: number;
}
interface PageObject {
  getBounds(space: object): Box;
}
interface Field extends PageObject {
  readonly text: string;
  readonly textWidth: number;
  readonly textHeight: number;
}
/**
 * What the tests read of an element that lives in the page. The optional fields belong to some
 * kinds of elements only, so readers have to ask for them with care.
 */
interface PageElement extends PageObject {
  readonly classS: string;
  readonly visible: boolean;
  readonly x: number;
  readonly y: number;
  readonly myMC: PageObject & { readonly visible: boolean };
  die(killer: object): void;
  setPos(place: { x: number; y: number }): void;
  /** Of hints. */
  readonly x_txt?: Field | null;
  readonly subject?: object | null;
  readonly in1?: { readonly currentFrame: number };
  /** Of friends. */
  readonly signs?: { readonly offered: PageObject[] };
}
/**
 * Exists in the page and not in the test's own process: use it only inside functions given to
 * `page.evaluate`. Those in turn see none of the test's variables.
 */
declare const asc: {
  definition(name: "VurArev::WorkZone"): {
    iAm: PageObject & {
      physObjs: PageElement[];
      onLoose(): void;
      replay_btn: PageObject;
      inventory: Record<string, boolean>;
      lastTookItem: { x: number; y: number } | null;
    };
  };
  definition(name: "VurArev::Game"): {
    iAm: { music: { sound_str: string; loops: number } | null };
  };
};

const GROUND = '<aBlock x="325" y="465" scaleX="13" scaleY="1.4" myDensity="0"/>';
/**
 * The tests rely on these places: a tap at 90, 408 meets Big, one at 170, 418 meets Mini.
 */
const FRIENDS =
  '<wumbaBig x="90" y="408"/><wumbaSlim x="130" y="419"/><wumbaMini x="170" y="418"/>';

let game: GamePage;
let player: LevelPlayer;

beforeAll(async () => {
  game = await GamePage.openDriven(await buildGame());
  player = new LevelPlayer(game);
});
// If the build or the opening failed, there is no game to close, and the first error should stay
// the one that is reported.
afterAll(() => game?.close());
beforeEach(() => {
  game.faults.length = 0;
});

/**
 * The friends come after the content in the XML. Number 12 rather than 1 matters, because WorkZone
 * reports no beginning and no end for level 1.
 */
async function open(content: string): Promise<void> {
  await game.openLevel(12, `<world backFrame="17">${GROUND}${content}${FRIENDS}</world>`);
  await game.run(4);
}

/** What one reads now. Thoughts are there before they are seen, and after it. */
function shown(): Promise<string[]> {
  return game.page.evaluate(() => {
    const { physObjs } = asc.definition("VurArev::WorkZone").iAm;
    // An element counts when both it and its inner clip are visible. Of clips with an `in1`,
    // frames 2 to 50 count as seen: 51 % 51 is 0 and 52 % 51 is 1, so both ends drop out. An
    // element without `in1` is given frame 2 and passes.
    return physObjs
      .filter((one) => one.visible && one.x_txt && one.myMC.visible)
      .filter((one) => (one.in1?.currentFrame ?? 2) % 51 > 1)
      .map((one) => one.x_txt!.text);
  });
}

/**
 * Sixty frames are 2.5 seconds, longer than the 2.2 that WorkZone waits after a loss, so on return
 * the next try is already running.
 */
async function lose(): Promise<void> {
  await game.page.evaluate(() => asc.definition("VurArev::WorkZone").iAm.onLoose());
  await game.run(60);
}

test("who is stuck gets help, a little more each time, and none that he knows", async () => {
  const hints = `<lever x="300" y="430"/><tip about="lever" text="Pull" goes="lever"/>
    <tip about="wumbaMini" text="Choose_Mini" picture="0" goes="lever"/>
    <tip about="wumbaMini" text="The_picture" picture="1" goes="lever"/>
    <tip x="500" y="200" text="Next" after="lever" goes="throw_mini"/>`;
  await open(hints);
  // Help comes after 25 seconds: at 20 there must be none, at 26 the first. Each help sets the
  // clock back to 13, so the next follows 12 seconds later.
  await game.run(20 * 24);
  expect(await shown()).toEqual([]);
  await game.run(6 * 24);
  // A friend thinks of it.
  expect(await shown()).toEqual([""]);
  await game.run(12 * 24);
  expect(await shown()).toEqual(["Pull"]);
  // Twice 12 seconds, because this hint is about somebody new: first a friend thinks of Mini, and
  // only the round after that brings the words.
  await game.run(24 * 24);
  expect(await shown()).toEqual(["Choose Mini"]);
  const { x, y } = (await game.elements()).find(({ name }) => name === "wumbaMini")!;
  await game.tap(x, y);
  // Half a second is enough here. When the hint that is read stops being true, the Prompter goes
  // straight on to the one with picture 1 about the same subject, without waiting for its clock.
  await game.run(12);
  expect(await shown()).toEqual(["The picture"]);
  await player.take({ do: "tap", on: "lever", until: ["lever", "state", "=", "on"] });
  await game.run(12);
  expect(await shown()).toEqual([]);
  await lose();
  // The new try has the same Visit, and 45 seconds would be ample for help, yet the hints already
  // followed stay away.
  await game.run(45 * 24);
  expect(await shown()).toEqual([]);
  expect(game.faults).toEqual([]);
  // Opened afresh and not restarted, so no Visit is handed over and the clock starts at nothing.
  await open(hints);
  // Who tries in vain needs it sooner.
  let taps = 0;
  // A round costs about ten seconds of patience: two that pass, three for the press and five
  // because it was in vain. The third tap therefore gets beyond 25. Twelve rounds without those
  // costs would last only 24 seconds, so fewer than twelve proves that the taps count.
  for (; taps < 12 && (await shown()).length === 0; taps++) {
    await game.tap(60 + 10 * taps, 300);
    await game.run(48);
  }
  expect(taps).toBeGreaterThan(2);
  expect(taps).toBeLessThan(12);
});

test("one hint is read at a time, and the task is there again after the others", async () => {
  await open(`<lever x="300" y="430"/><tip about="lever" text="Pull!" comes="start" goes="lever"/>
    <tip x="300" y="200" text="A_remark" comes="wumbaMini"/>`);
  await game.run(12);
  expect(await shown()).toEqual(["Pull!"]);
  const { x, y } = (await game.elements()).find(({ name }) => name === "wumbaMini")!;
  await game.tap(x, y);
  await game.run(24);
  expect(await shown()).toEqual(["A remark"]);
  // Nothing is done in these four seconds: the remark has to go by itself and give its place back
  // to the task.
  await game.run(24 * 4);
  expect(await shown()).toEqual(["Pull!"]);
  await player.take({ do: "tap", on: "lever", until: ["lever", "state", "=", "on"] });
  await game.run(12);
  expect(await shown()).toEqual([]);
});

test("who builds a tower has not learnt how he calls all together, who taps his friend again has", async () => {
  await open('<tip x="400" y="200" text="All" comes="start" goes="together"/>');
  // `take` answers with what went wrong, so an empty text means that the deed succeeded.
  expect(await player.take({ who: "Big", do: "act" })).toBe("");
  await game.run(24);
  expect(await shown()).toEqual(["All"]);
  // The new try also puts Big back at 90, 408, where the taps below look for him.
  await lose();
  for (let tap = 0; tap < 2; tap++) {
    // Checked before each tap, so it also shows that the first tap alone did not take the hint
    // away.
    expect(await shown()).toEqual(["All"]);
    await game.tap(90, 408);
    await game.run(24);
  }
  expect(await shown()).toEqual([]);
});

test("a help window opens with its level; behind it nobody thinks, or goes anywhere", async () => {
  await open(`<thought x="90" y="350" text="Hm" delay="1" id="3"/><tip x="300" y="300" text="So" id="3"/>
    <help1 x="325" y="250" subHelp="1"/>`);
  await game.run(24 * 4);
  expect(await shown()).toEqual([]);
  await game.tap(550, 135);
  await game.run(24 * 2);
  expect(await shown()).toEqual(["Hm"]);
  await game.run(24 * 3);
  expect(await shown()).toEqual(["So"]);
  await lose();
  // The window is open again in the new try, so this tap falls behind it and Mini has to stay near
  // his 170.
  await game.tap(400, 440);
  await game.run(48);
  expect((await game.elements()).find(({ name }) => name === "wumbaMini")?.x).toBeLessThan(200);
  await game.tap(550, 135);
  await game.run(12);
  expect(await player.take({ do: "walk", to: [400, 430] })).toBe("");
});

/** Names what lies under a hint's words. */
function covered(): Promise<string[]> {
  // Returns the names of what is covered, and "the edge" if the words leave the picture; an empty
  // list is the good result. It needs a hint with a subject in the level.
  return game.page.evaluate(() => {
    const zone = asc.definition("VurArev::WorkZone").iAm;
    const { x, y, x_txt } = zone.physObjs.find(({ subject }) => subject)!;
    // Halves, since the distances below are measured from the middle: words 120 wide and 40 high
    // cover what is less than 60 aside and less than 20 above or below.
    const [width, height] = [x_txt!.textWidth / 2, x_txt!.textHeight / 2];
    // Faces, knobs and the middles of signs.
    const seen = zone.physObjs
      .filter(({ classS }) => /^(wumba|lever)/.test(classS))
      .flatMap((one) => [
        { name: one.classS, x: one.x, y: one.y - 12 },
        ...(one.signs?.offered ?? []).map((sign) => {
          // Asked for in the zone's coordinates, so that signs can be compared with the places of
          // the elements.
          const { left, right, top, bottom } = sign.getBounds(zone);
          return { name: "a sign", x: (left + right) / 2, y: (top + bottom) / 2 };
        }),
      ]);
    const hit = seen.filter((one) => Math.abs(one.x - x) < width && Math.abs(one.y - y) < height);
    const isInside = x > width && x < 650 - width && y > height;
    return [...hit.map(({ name }) => name), ...(isInside ? [] : ["the edge"])];
  });
}

test("a hint about a friend goes along with him, and covers nobody", async () => {
  await open(`<lever x="520" y="430"/><tip about="wumbaMini" text="A_long_text_about_him"/>`);
  await game.run(20);
  expect(await covered()).toEqual([]);
  // A tap on Mini himself, so that the signs he then offers are checked too.
  await player.take({ who: "Mini", do: "tap", to: [170, 418] });
  await game.run(20);
  expect(await covered()).toEqual([]);
  expect(await player.take({ who: "Mini", do: "walk", to: [640, 430] })).toBe("");
  await game.run(20);
  expect(await covered()).toEqual([]);
  const { tip, wumbaMini } = Object.fromEntries(
    (await game.elements()).map((one) => [one.name, one]),
  );
  // Had the hint stayed where he started, near 170, it would now be some 470 pixels behind him.
  expect(wumbaMini.x - tip.x).toBeLessThan(130);
});

test("once it is lost, those who see it go no farther", async () => {
  await open("");
  await game.tap(560, 440);
  await game.run(12);
  await game.page.evaluate(() => asc.definition("VurArev::WorkZone").iAm.onLoose());
  // In the third frame a body that has stopped still settles by a thousandth of a pixel.
  await game.run(4);
  const places = async (): Promise<number[]> =>
    (await game.elements()).filter(({ name }) => name.startsWith("wumba")).map(({ x }) => x);
  const before = await places();
  // Big began at 90, so he was really on his way; otherwise equal places afterwards would prove
  // nothing.
  expect(Math.min(...before)).toBeGreaterThan(95);
  // Together with the four frames above this is well short of the restart, which would move them
  // all.
  await game.run(15);
  expect(await places()).toEqual(before);
});

test("a lost level begins anew", async () => {
  await open('<lever x="250" y="430" onlyOn="1"/>');
  const before = await game.elements();
  await player.take({ who: "Mini", do: "tap", on: "lever", until: ["lever", "state", "=", "on"] });
  expect(await game.elements()).not.toEqual(before);
  await lose();
  // Only names, their order and whole pixels are compared, as bodies may settle by tiny fractions.
  const places = (all: typeof before) => all.map(({ name, x }) => `${name} ${Math.round(x)}`);
  expect(places(await game.elements())).toEqual(places(before));
  const isOn = { do: "wait", until: ["lever", "state", "=", "on"], within: 1 } as const;
  // Here the failure is what is wanted: the lever is not on within the given time, so its state
  // was not carried over.
  expect(await player.take(isOn)).toBe("it does not end");
});

test("what is found is held up in the middle, whoever has found it where", async () => {
  await open('<ship_key x="600" y="420"/>');
  const look = () =>
    game.page.evaluate(() => {
      const { inventory, lastTookItem } = asc.definition("VurArev::WorkZone").iAm;
      // Only plain numbers can leave the page, not the clip itself.
      return { inventory, at: lastTookItem && [lastTookItem.x, lastTookItem.y] };
    });
  expect(await look()).toEqual({ inventory: {}, at: null });
  expect(await player.take({ do: "walk", to: [600, 430] })).toBe("");
  expect(await look()).toEqual({ inventory: { ship_key: true }, at: [325, 200] });
});

test.each([
  {
    what: "a comic has the music of its node, the menu's again and again",
    node: '<world backFrame="18" comix="true" music="music_track_menu_loop"><comix01/></world>',
    music: { name: "music_track_menu_loop", isLoop: true },
  },
  {
    what: "a comic's other music ends",
    node: '<world backFrame="18" comix="true" music="music_track_long1"><comix01/></world>',
    music: { name: "music_track_long1", isLoop: false },
  },
  {
    what: "a level has one of six tracks",
    node: `<world backFrame="17">${FRIENDS}</world>`,
    music: { name: expect.stringMatching(/^music_track_shot[1-6]$/), isLoop: false },
  },
  { what: "on picture 19 there is none", node: '<world backFrame="19"/>', music: null },
])("$what", async ({ node, music }) => {
  // Not through `open`, which would add a background, ground and friends to the node under test.
  await game.openLevel(12, node);
  await game.run(2);
  const heard = await game.page.evaluate(() => {
    const { music } = asc.definition("VurArev::Game").iAm;
    return music && { name: music.sound_str, isLoop: music.loops > 1 };
  });
  expect(heard).toEqual(music);
});

test("a sling says when to tap it, and then that one aims", async () => {
  const read = () =>
    game.page.evaluate(() => {
      const sling = asc
        .definition("VurArev::WorkZone")
        .iAm.physObjs.find(({ classS }) => classS === "slingshot")!;
      const clip = sling.myMC as unknown as {
        getChildByName(name: string): {
          visible: boolean;
          getChildByName(name: string): { text: string };
        };
      };
      // Only the visible labels are returned, and line breaks within them become single spaces.
      return ["tip_click_mc", "tip_target_mc"]
        .map((name) => clip.getChildByName(name))
        .filter(({ visible }) => visible)
        .map((tip) => tip.getChildByName("tip_text").text.replace(/\s+/g, " "));
    });
  await open('<slingshot x="300" y="430" vis_tips="1"/>');
  expect(await read()).toEqual([]);
  expect(await player.take({ who: "Big", do: "walk", to: [300, 430] })).toBe("");
  expect(await read()).toEqual(["Click"]);
  await game.tap(300, 400);
  await game.run(12);
  expect(await read()).toEqual(["Now target"]);
});
