/*
 * Plays small fields made for one situation each and checks where the friends end after a player's
 * taps. A case names its part and field and plays through a Guide, which taps, lets the game run a
 * counted number of frames and reads the elements back by name. The whole table runs twice, by
 * mouse and by finger, each time with one page per part that its cases share. So a case must begin
 * with Guide.open, which replaces the field and seeds again. Checks leave some room in the
 * numbers, because they ask for the outcome and not for an exact path.
 */
import { afterAll, beforeAll, describe, expect, test } from "vitest";
import { buildGame, type ElementState, GamePage } from "./GamePage";

/** In the page, where its classes are found by name. */
declare const asc: {
  /**
   * Typed for this one name, and only as deep as act reads. The declaration creates nothing at run
   * time, so asc may be used only inside a function that is evaluated in the page.
   */
  definition(name: "VurArev::WorkZone"): {
    iAm: {
      wumbas: {
        classS: string;
        signs: {
          offered: {
            getBounds(space: object): { x: number; y: number; width: number; height: number };
          }[];
        };
      }[];
    };
  };
};

/**
 * How far up a press has to aim: half of the number is taken off the friend's y. On the common
 * ground wumbaBig at y 408 is pressed at 386, wumbaSlim at 419 at 387, and wumbaMini at 418 at
 * 408.
 */
const HEADS = { wumbaBig: 44, wumbaSlim: 64, wumbaMini: 20 };
type Name = keyof typeof HEADS;
/**
 * Object.keys gives plain strings, hence the cast. Checks that loop over these names need all
 * three friends on the field.
 */
const ALL = Object.keys(HEADS) as Name[];
/** In the second part friends hop over what stands in their way. */
type Part = 1 | 2;
/**
 * The level that is opened in each case; its content comes from the field and not from the level's
 * own layout.
 */
const LEVEL = 12;
/**
 * Frames in one second of the game. The waits below are written in seconds and turned into frames
 * with it.
 */
const SECOND = 24;

/** One player: he sees the level, and taps. */
class Guide {
  /**
   * The page outlives the guide: each test makes a new Guide around a page that earlier cases have
   * used.
   */
  constructor(private readonly _game: GamePage) {}

  /**
   * Must come before anything else in a case. The field is only the inside of the world element,
   * which is put around it here.
   */
  async open(field: string): Promise<void> {
    // The last test has left the pointer somewhere.
    await this._game.tap(325, 60);
    // Seeded before the level opens, so that what is drawn by chance while it opens starts from
    // the same seed in each case.
    this._game.seed(1);
    await this._game.openLevel(LEVEL, `<world backFrame="1">${field}</world>`);
    // Gives the friends and things 24 frames to settle before the first tap.
    await this.wait(1);
  }

  /**
   * Time passes by counted frames and not by the clock. Fractions are rounded to whole frames: 0.2
   * seconds are 4.8 frames and so 5, and 0.3 seconds are 7.2 and so 7.
   */
  async wait(seconds: number): Promise<void> {
    await this._game.run(Math.round(seconds * SECOND));
  }

  /**
   * Lets no time pass by its own doing; a case that wants to see what came of a tap has to wait,
   * or call until or rest.
   */
  tap(x: number, y: number): Promise<void> {
    return this._game.tap(x, y);
  }

  /**
   * Elements that share a name overwrite each other, and the last one stays. That is harmless for
   * the friends and for things that occur once, but a field with several aBlock elements shows
   * only one of them here. A name that is not on the field gives undefined.
   */
  async look(): Promise<Record<string, ElementState>> {
    return Object.fromEntries((await this._game.elements()).map((one) => [one.name, one]));
  }

  /**
   * Looks once before any time passes, then after each single frame, so that even a state of one
   * frame is caught. Use it for passing moments such as "fly", and rest for the end of a movement.
   */
  async until(isSo: (seen: Record<string, ElementState>) => boolean): Promise<void> {
    // At 24 frames a second these are 480 looks, which is 20 seconds of the game.
    for (let i = 0; i < 20 * SECOND; i++) {
      if (isSo(await this.look())) return;
      await this.wait(1 / SECOND);
    }
    // Throws, so that a case does not go on with its next tap when the moment it waited for has
    // not come.
    expect.fail("That did not come to pass.");
  }

  /**
   * Looks first, because the friend may have moved since the case last saw him. The name has to be
   * on the field, or there is nothing to take x and y from.
   */
  async press(name: Name): Promise<void> {
    const { x, y } = (await this.look())[name];
    await this.tap(x, y - HEADS[name] / 2);
    // Five frames for the game to take the press in before the next tap.
    await this.wait(0.2);
  }

  /** Presses him, and then the picture over his head. Answers whether there is one. */
  async act(name: Name, seconds = 4): Promise<boolean> {
    // The picture is asked for only after the press and its short wait, since it is the press that
    // brings it up.
    await this.press(name);
    // The function runs in the page and sees none of the variables here, so the name is handed
    // over as an argument and the bounds come back as plain numbers.
    const sign = await this._game.page.evaluate((name) => {
      const zone = asc.definition("VurArev::WorkZone").iAm;
      const hero = zone.wumbas.find(({ classS }) => classS === name);
      // Only the first of the offered pictures counts. Without a hero or a picture the result is
      // undefined, which act turns into false.
      return hero?.signs.offered[0]?.getBounds(zone);
    }, name);
    // Leaves before the second tap and the long wait, so after false the friend has been pressed
    // and nothing more.
    if (!sign) return false;
    // The middle of the picture. Bounds with x 100 and width 40 are tapped at x 120.
    await this.tap(sign.x + sign.width / 2, sign.y + sign.height / 2);
    await this.wait(seconds);
    return true;
  }

  /** Until nobody has done anything for half a second. Answers whether that came to pass. */
  async rest(within: number): Promise<boolean> {
    // No look equals the empty text, so the earliest possible true comes at the second look, after
    // one second.
    let before = "";
    // Two looks for each second: within 6 allows 12 of them.
    for (let i = 0; i < 2 * within; i++) {
      await this.wait(0.5);
      const heroes = await this.look();
      // One text for all three friends, so that a single comparison covers place, turn and state.
      // Places are rounded, which hides trembling of less than a pixel in most cases; rotation is
      // not, so the slightest turn counts as movement.
      const now = ALL.map((name) => heroes[name])
        .map(({ x, y, rotation, state }) => [Math.round(x), Math.round(y), rotation, state])
        .join();
      // Both halves are needed. Somebody who hangs still has an unchanged text but is not done,
      // and somebody may stand in one look and have moved on by the next.
      if (now === before && ALL.every((name) => heroes[name].state === "stand")) return true;
      before = now;
    }
    return false;
  }
}

/**
 * Heights that fit the common ground, whose top is at 430: the y of wumbaBig is 22 above his feet,
 * of wumbaSlim 11, and of wumbaMini 12. On a ground of another height the three numbers must move
 * together.
 */
const FRIENDS = `
  <wumbaBig x="40" y="408"/>
  <wumbaSlim x="85" y="419"/>
  <wumbaMini x="125" y="418"/>`;
/**
 * A block measures 50 to a unit of scale, around its middle. This one is 650 wide and 70 high, so
 * it fills the width and its top lies at 465 - 35 = 430.
 */
const GROUND = '<aBlock x="325" y="465" scaleX="13" scaleY="1.4" myDensity="0"/>';
/** Rocks come down, each a step higher than the last one, on the way up to the plateau. */
const STAIRS = `
  ${GROUND}
  <aBlock x="559" y="344.5" scaleX="3.64" scaleY="3.42" myDensity="0" jumpingThrough="0"/>
  <m1_1 x="266" y="70" scaleX="1.3" dy="332.5" id="1" myDensity="0"/>
  <m1_2 x="347" y="97" scaleX="1.3" dy="278" myDensity="0"/>
  <m1_3 x="428" y="125" scaleX="1.3" dy="222.5" myDensity="0"/>`;
/** Too high to walk over, and narrow. */
const BLOCK = `
  <aBlock x="325" y="455" scaleX="13" scaleY="1.8" myDensity="0"/>
  <aBlock x="328" y="381" scaleX="1.52" scaleY="1.16" myDensity="0"/>
  <groupGround x="328" y="388" scaleX="1.52" scaleY="1.3" myDensity="0"/>`;
/** Too high for a jump. */
const CLIFFS = `
  <aBlock x="81" y="418" scaleX="3.24" scaleY="3.28" myDensity="0" jumpingThrough="0"/>
  <aBlock x="575" y="418" scaleX="3" scaleY="3.28" myDensity="0" jumpingThrough="0"/>
  <wumbaBig x="35" y="314"/>
  <wumbaSlim x="75" y="325"/>
  <wumbaMini x="110" y="324"/>`;
/**
 * The ledge reaches from x 150 to 450 with its top at 242. The groupGround at the same place and
 * size carries hang, which the chain in the case below relies on.
 */
const LEDGE = `
  <aBlock x="325" y="480" scaleX="13" scaleY="1" myDensity="0"/>
  <groupGround x="300" y="250" scaleX="6" scaleY="0.32" myDensity="0" hang="1"/>
  <aBlock x="300" y="250" scaleX="6" scaleY="0.32" myDensity="0"/>
  <wumbaBig x="250" y="220"/>
  <wumbaSlim x="300" y="231"/>
  <wumbaMini x="350" y="230"/>`;
/**
 * The ledge spans x 280 to 380 at a height of 337, and right of it a wall from 415 to 465 reaches
 * up to 315. The friends start at 190 and beyond, so that a call to the left makes each of them
 * move.
 */
const LEDGES = `
  ${GROUND}
  <aBlock x="330" y="345" scaleX="2" scaleY="0.32" myDensity="0"/>
  <aBlock x="440" y="375" scaleX="1" scaleY="2.4" myDensity="0" jumpingThrough="0"/>
  <wumbaBig x="190" y="408"/><wumbaSlim x="230" y="419"/><wumbaMini x="270" y="418"/>`;
/**
 * The ledge spans x 165 to 335 with its top at 287, and the ladder stands left of its middle. The
 * crate at 420 is beyond the ladder, in the way of anybody who is sent on to the right.
 */
const LADDER = `
  ${GROUND}
  <aBlock x="250" y="295" scaleX="3.4" scaleY="0.32" myDensity="0"/>
  <ladder x="230" y="280" myDensity="0"/>
  <box1 x="420" y="403"/>
  ${FRIENDS}`;
/** The lift is up as long as somebody stands on a plate, one below and one at the far end above. */
const PLATES = `
  <aBlock x="210" y="465" scaleX="8.4" scaleY="1.4" myDensity="0"/>
  <aBlock x="460" y="471" scaleX="1.6" scaleY="1.16" myDensity="0"/>
  <aBlock x="575" y="365" scaleX="3" scaleY="5.4" myDensity="0" jumpingThrough="0"/>
  <aBlock x="280" y="237" scaleX="5.6" scaleY="0.28" myDensity="0"/>
  <mushroom x="460" y="430" id="1" dy="-200" m="2.6" apeearSwitch="0" isLift="1" scaleX="1.1"/>
  <switch x="70" y="430" id="1" autoOn="1" myDensity="0"/>
  <switch x="612" y="230" id="1" autoOn="1"/>
  <wumbaBig x="170" y="208"/>
  <wumbaSlim x="230" y="219"/>
  <wumbaMini x="612" y="218"/>`;
/**
 * The basket starts at y 190 between the high ground on the left, which ends at x 300, and the
 * pillar that begins at 408. The stone lies among the friends and may come along.
 */
const BASKET = `
  <aBlock x="150" y="345" scaleX="6" scaleY="6.2" myDensity="0" jumpingThrough="0"/>
  <aBlock x="354" y="432.5" scaleX="2.16" scaleY="2.7" myDensity="0"/>
  <aBlock x="430" y="121" scaleX="0.88" scaleY="5.64" myDensity="0" jumpingThrough="0"/>
  <aBlock x="529" y="427.5" scaleX="4.84" scaleY="2.9" myDensity="0"/>
  <b6_basket x="354" y="190" dy="165" heavyDensity="2" maxMotorForce="56"/>
  <stone x="230" y="172" scaleX="0.9" scaleY="0.9"/>
  <wumbaBig x="210" y="168"/>
  <wumbaSlim x="250" y="179"/>
  <wumbaMini x="280" y="178"/>`;

/** Taps on the way down, and the frames after each of them. */
const HURRY = [
  ...[
    [328, 201, 8],
    [355, 194, 5],
    [375, 253, 6],
    [325, 183, 3],
    [383, 233, 7],
    [369, 150, 6],
  ],
  ...[
    [360, 205, 8],
    [321, 193, 9],
    [331, 135, 5],
    [378, 249, 8],
    [385, 314, 4],
    [341, 304, 2],
  ],
] as const;

/**
 * A row of the table. The part decides which page it is played on, and the same field under the
 * other part may end differently.
 */
interface Case {
  readonly part: Part;
  /**
   * Elements only, without the world around them; Guide.open adds that.
   */
  readonly field: string;
  /**
   * Called when the field is open and has run for one second. It fails by throwing, from expect or
   * from until.
   */
  play(guide: Guide): Promise<void>;
}

/** What people told them, and what they did instead. */
const CASES: Readonly<Record<string, Case>> = {
  "a place just before a step is where they stop": {
    part: 2,
    field: `${STAIRS}<jumpPoint x="200" y="430"/>${FRIENDS}`,
    // The rocks need the extra second to come down: the first ends at 70 + 332.5 = 402.5 and the
    // next ones 27.5 higher each.
    async play(guide) {
      await guide.wait(1);
      await guide.tap(198, 440);
      expect(await guide.rest(6)).toBe(true);
      // With precision -2 the difference may be anything below 50, so wumbaMini may stand from 148
      // to 248, which is short of the rock at 266.
      expect((await guide.look()).wumbaMini.x).toBeCloseTo(198, -2);
    },
  },
  "a place beside what nobody can push or stand on is where they stop": {
    part: 2,
    field: `${GROUND}<burr x="300" y="419"/>${FRIENDS}`,
    async play(guide) {
      await guide.tap(280, 440);
      // The rest is the whole check. Somebody who kept running against the burr would differ from
      // look to look in place or state, and the answer would be false.
      expect(await guide.rest(8)).toBe(true);
    },
  },
  "who jumps at a block stands on it or beside it, not on air": {
    part: 1,
    field: `${BLOCK}
      <wumbaBig x="165" y="388"/><wumbaSlim x="60" y="399"/><wumbaMini x="90" y="398"/>`,
    async play(guide) {
      await guide.press("wumbaBig");
      // Tapped four times in a row because he may start from the ground, from beside the block or
      // from its top, and each start has to end well.
      for (let i = 0; i < 4; i++) {
        await guide.tap(328, 330);
        expect(await guide.rest(5)).toBe(true);
        const { x, y } = (await guide.look()).wumbaBig;
        // The block covers x 290 to 366, and 5 more on each side still count as standing on it.
        const isOnTop = x > 285 && x < 371;
        // The top of the block is at 352 and the ground at 410, so with 22 to his feet he is at
        // 330 or 388. Precision -1 allows less than 5 of difference; a friend who stood on air
        // beside the block would fit neither.
        expect(y, `at ${x}`).toBeCloseTo(isOnTop ? 330 : 388, -1);
      }
    },
  },
  "nobody joins the others through a wall": {
    part: 1,
    field: `${BLOCK}
      <aBlock x="328" y="290" scaleX="0.4" scaleY="5.2" myDensity="0" jumpingThrough="0"/>
      <wumbaBig x="240" y="388"/><wumbaSlim x="400" y="399"/><wumbaMini x="210" y="398"/>`,
    async play(guide) {
      for (const name of ["wumbaBig", "wumbaMini"] as const) {
        // False means that no picture was offered over his head, so there was nothing to tap.
        expect(await guide.act(name), name).toBe(false);
        await guide.press(name);
      }
      // The block under the wall ends at 366, and wumbaSlim started at 400: he is still on his own
      // side.
      expect((await guide.look()).wumbaSlim.x).toBeGreaterThan(366);
    },
  },
  "a throw across an abyss moves nobody else": {
    part: 2,
    field: CLIFFS,
    async play(guide) {
      await guide.act("wumbaMini");
      // A place in the air over the abyss, which lies between x 162 and 500.
      await guide.tap(420, 120);
      await guide.wait(3);
      const { wumbaBig, wumbaSlim, wumbaMini } = await guide.look();
      for (const one of [wumbaBig, wumbaSlim])
        expect([one.x < 162, one.y < 330]).toEqual([true, true]);
      // He started at 110, so the throw did carry him to the right.
      expect(wumbaMini.x).toBeGreaterThan(130);
    },
  },
  "who aims throws where one taps, at his feet, too, and stops when he is pressed himself": {
    part: 2,
    field: `${GROUND}<burr x="200" y="419"/><wumbaSlim x="120" y="419"/><wumbaMini x="80" y="418"/>
      <wumbaBig x="40" y="408"/>`,
    async play(guide) {
      await guide.act("wumbaMini");
      // This press comes while a throw is being prepared, and must end it and not serve as a
      // target.
      await guide.press("wumbaSlim");
      expect((await guide.look()).wumbaSlim.state).toBe("stand");
      await guide.wait(1);
      await guide.press("wumbaSlim");
      await guide.tap(200, 419);
      await guide.until(({ wumbaSlim }) => wumbaSlim.state === "throwing");
      await guide.wait(0.5);
      // The place of the burr is kept from before the tap, to tell afterwards which way it flew.
      const { wumbaSlim, burr } = await guide.look();
      // Just left of him and 2 below the top of the ground, where a tap could also be taken for an
      // order to walk.
      await guide.tap(wumbaSlim.x - 20, 432);
      await guide.wait(1);
      const { wumbaSlim: after, burr: thrown } = await guide.look();
      // State and direction are compared as one pair, so that a failure shows both. The burr must
      // have gone more than 5 to the left.
      expect([after.state, thrown.x < burr.x - 5]).toEqual(["stand", true]);
    },
  },
  "sent on while one of them is still in the air, he comes along": {
    part: 2,
    field: `${STAIRS}<jumpPoint x="200" y="430"/>${FRIENDS}`,
    async play(guide) {
      await guide.wait(1);
      await guide.tap(266, 380);
      // The second order has to fall in the middle of a jump, so the case waits for the state and
      // not for a time.
      await guide.until(({ wumbaBig }) => wumbaBig.state === "fly");
      await guide.tap(590, 235);
      expect(await guide.rest(15)).toBe(true);
      const heroes = await guide.look();
      // The plateau has its top at 259 and the ground at 430, so 320 tells those who got up from
      // anybody left below.
      for (const name of ALL) expect(heroes[name].y, name).toBeLessThan(320);
    },
  },
  "a chain that is sent away lets go, and they go there": {
    part: 1,
    field: LEDGE,
    async play(guide) {
      // For wumbaSlim the picture makes a chain, in which he hangs from the ledge himself.
      await guide.act("wumbaSlim");
      expect((await guide.look()).wumbaSlim.state).toBe("hang");
      // A place on the ledge near its left end, which is at 150. A chain that held on could not
      // get there.
      await guide.tap(190, 245);
      await guide.rest(8);
      const heroes = await guide.look();
      // They started at 250, 300 and 350, so none of them passes without having moved.
      for (const name of ALL) expect(heroes[name].x, name).toBeLessThan(250);
    },
  },
  "who is pressed in a tower is meant himself": {
    part: 1,
    field: `${GROUND}${FRIENDS}`,
    async play(guide) {
      await guide.act("wumbaBig");
      const { wumbaBig: tower } = await guide.look();
      expect(tower.state).toBe("pyramid");
      // 120 above wumbaBig is wumbaMini's place in the tower, as the check shows: of the three
      // only he goes to the right.
      await guide.tap(tower.x, tower.y - 120);
      await guide.wait(1);
      await guide.tap(400, 440);
      await guide.rest(8);
      const { wumbaBig, wumbaSlim, wumbaMini } = await guide.look();
      expect([wumbaBig, wumbaSlim, wumbaMini].map(({ x }) => x > 350)).toEqual([
        false,
        false,
        true,
      ]);
    },
  },
  "sent past a crate on the way to a ladder, he pushes it": {
    part: 1,
    field: LADDER,
    async play(guide) {
      await guide.press("wumbaBig");
      await guide.tap(230, 360);
      // Twelve frames are too few to reach the ladder, so the new order meets him while he is
      // still walking.
      await guide.wait(0.5);
      await guide.tap(480, 440);
      await guide.rest(12);
      const { wumbaBig, box1 } = await guide.look();
      expect(wumbaBig.x).toBeCloseTo(480, -1);
      // The crate stood at 420. It can only be beyond 490 if he pushed it ahead of him instead of
      // jumping over it.
      expect(box1.x).toBeGreaterThan(490);
    },
  },
  "who waits for a ladder and is sent away stays away": {
    part: 1,
    field: LADDER,
    async play(guide) {
      await guide.tap(230, 360);
      // Standing close to the ladder at 230 means that he waits for his turn.
      await guide.until(({ wumbaBig: { x, state } }) => x > 195 && state === "stand");
      // The one before him still covers him.
      await guide.wait(0.5);
      await guide.press("wumbaBig");
      await guide.tap(60, 440);
      await guide.rest(12);
      const { x, y } = (await guide.look()).wumbaBig;
      // Rounding a tenth of x to 6 accepts 55 up to just under 65. The y tells the ground, where
      // he is at 408, from the ledge, where he would be at 265.
      expect([Math.round(x / 10), y > 380]).toEqual([6, true]);
    },
  },
  "to an exit on a step they jump up, and go on to it": {
    part: 1,
    field: `${GROUND}<aBlock x="540" y="440" scaleX="4.4" scaleY="2" myDensity="0"/>
      <exit x="550" y="390"/>
      <wumbaBig x="345" y="408"/><wumbaSlim x="375" y="419"/><wumbaMini x="405" y="418"/>`,
    async play(guide) {
      // The tap lies 50 above the exit's own y of 390, which is also the top of the step.
      await guide.tap(550, 340);
      await guide.rest(6);
      for (const name of ALL) {
        const { x, y } = (await guide.look())[name];
        // On the step their y is 368 to 379, on the ground 408 or more, so 390 separates the two.
        expect([Math.abs(x - 550) < 46, y < 390], `${name} at ${x}`).toEqual([true, true]);
      }
    },
  },
  "who is on a ladder and is sent back turns round": {
    part: 1,
    field: LADDER,
    async play(guide) {
      await guide.press("wumbaBig");
      await guide.tap(230, 360);
      // On the ground he is at 408; above 350 he has plainly begun to climb.
      await guide.until(({ wumbaBig }) => wumbaBig.y < 350);
      await guide.tap(60, 440);
      await guide.rest(12);
      // The others stand there.
      expect((await guide.look()).wumbaBig.x).toBeLessThan(70);
    },
  },
  "who was thrown calls the others when he is pressed, and they come from everywhere": {
    part: 1,
    field: LEDGES,
    async play(guide) {
      await guide.act("wumbaMini");
      await guide.tap(277, 290);
      // He has to stand after the throw before he is pressed, or the press might miss him in
      // flight.
      expect(await guide.rest(5)).toBe(true);
      await guide.press("wumbaMini");
      await guide.tap(80, 440);
      await guide.rest(12);
      // All three started at 190 or beyond, so whoever did not hear the call is still too far
      // right.
      for (const name of ALL) expect((await guide.look())[name].x, name).toBeLessThan(140);
    },
  },
  "pressed on the way, he stops there, and the next tap is for him alone": {
    part: 1,
    field: `${GROUND}${FRIENDS}`,
    async play(guide) {
      await guide.tap(560, 440);
      await guide.wait(1);
      await guide.press("wumbaBig");
      // Lets the two others reach the far end first, so that the next tap finds nobody still
      // walking.
      await guide.rest(12);
      await guide.tap(60, 440);
      await guide.rest(12);
      const { wumbaBig, wumbaSlim, wumbaMini } = await guide.look();
      expect(wumbaBig.x).toBeCloseTo(60, -1);
      // The last tap pointed to 60. Anybody it had wrongly included would have left the right
      // side.
      for (const one of [wumbaSlim, wumbaMini]) expect(one.x).toBeGreaterThan(500);
    },
  },
  "who has come to the way out alone keeps his ring there, and pressed again he calls the others": {
    part: 2,
    field: `${GROUND}<exit x="560" y="430"/>${FRIENDS}`,
    async play(guide) {
      await guide.press("wumbaMini");
      await guide.tap(560, 345);
      await guide.until(({ wumbaMini }) => wumbaMini.x > 510);
      // While he cheers he hops.
      await guide.wait(3);
      await guide.tap(400, 440);
      expect(await guide.rest(8)).toBe(true);
      // One look serves both checks, so that all three places belong to the same frame.
      const away = await guide.look();
      expect(away.wumbaMini.x).toBeCloseTo(400, -1);
      // They started at 40 and 85 and must not have followed him on either of his two ways.
      for (const one of [away.wumbaBig, away.wumbaSlim]) expect(one.x).toBeLessThan(130);
      await guide.press("wumbaMini");
      // The same two taps as at the start of the case, now with the other meaning: the first time
      // he went alone, this time all come.
      await guide.tap(560, 345);
      // Waits for a moment and not for rest, as those who cheer at the exit hop.
      await guide.until((seen) => ALL.every((one) => seen[one].x > 510));
    },
  },
  "who taps a place twice chooses nobody who has come there by then": {
    part: 1,
    field: `${GROUND}<aBlock x="440" y="285" scaleX="3" scaleY="0.32" myDensity="0"/>
      <ladder x="400" y="270" myDensity="0"/>${FRIENDS}`,
    async play(guide) {
      await guide.tap(180, 415);
      // By now wumbaMini is at the tapped place, so the same tap again hits him as well. It must
      // still count as the place.
      await guide.until(({ wumbaMini }) => wumbaMini.x > 172);
      await guide.tap(180, 415);
      await guide.tap(400, 380);
      // The same trap on the ladder: he has started to climb and is close to where the next tap
      // goes.
      await guide.until(({ wumbaMini }) => wumbaMini.y < 400);
      await guide.tap(400, 380);
      expect(await guide.rest(8)).toBe(true);
      // Had one of the repeated taps chosen wumbaMini, the later order would have been for him
      // alone and the others would be left behind.
      for (const name of ALL) expect((await guide.look())[name].x, name).toBeGreaterThan(300);
    },
  },
  "a thing at the feet of a tower is taken up by the tap that ends the tower": {
    part: 2,
    field: `${GROUND}<burr x="100" y="419" collideMaskBits="65465"/><wumbaBig x="90" y="408"/><wumbaSlim x="50" y="419"/>
      <wumbaMini x="140" y="418"/>`,
    async play(guide) {
      // Longer than the usual 4 seconds, to let the tower be finished before it is checked.
      await guide.act("wumbaBig", 6);
      const { burr, wumbaBig } = await guide.look();
      expect(wumbaBig.state).toBe("pyramid");
      await guide.tap(burr.x, burr.y);
      // Any of the three may take it up, as the case does not say who is nearest once the tower is
      // down.
      await guide.until((seen) => ALL.some((one) => seen[one].state === "throwing"));
    },
  },
  "who is in a pit comes along by himself": {
    part: 1,
    field: `<aBlock x="125" y="440" scaleX="5" scaleY="2" myDensity="0" jumpingThrough="0"/>
      <aBlock x="325" y="480" scaleX="13" scaleY="1.2" myDensity="0"/>
      <aBlock x="480" y="440" scaleX="6.8" scaleY="2" myDensity="0" jumpingThrough="0"/>
      <wumbaBig x="40" y="368"/><wumbaSlim x="290" y="439"/><wumbaMini x="125" y="378"/>`,
    async play(guide) {
      // The pit lies between x 250 and 310 and is 60 deep, from 390 to 450. The order goes to all,
      // and wumbaSlim has to get out of it without one of his own.
      await guide.tap(560, 400);
      expect(await guide.rest(12)).toBe(true);
      for (const name of ALL) expect((await guide.look())[name].x, name).toBeGreaterThan(480);
    },
  },
  "who falls onto a lift that sinks comes to rest, and can be sent on": {
    part: 1,
    field: PLATES,
    async play(guide) {
      await guide.press("wumbaMini");
      // His way leads from his plate at 612 over the lift, which fills the gap from 420 to 500.
      // When he steps off the plate he no longer holds the lift up himself.
      await guide.tap(200, 238);
      expect(await guide.rest(8)).toBe(true);
      const { x } = (await guide.look()).wumbaMini;
      await guide.tap(x - 60, 440);
      await guide.wait(0.3);
      // Precision 0 means closer than 0.5. After 7 frames he must have moved at least that far,
      // which shows that he takes orders again.
      expect((await guide.look()).wumbaMini.x).not.toBeCloseTo(x, 0);
    },
  },
  "to a ladder's foot the one above climbs down, and those below walk": {
    part: 1,
    field: `${GROUND}<aBlock x="250" y="295" scaleX="3.4" scaleY="0.32" myDensity="0"/>
      <ladder x="230" y="280" myDensity="0"/>
      <wumbaBig x="450" y="408"/><wumbaSlim x="500" y="419"/><wumbaMini x="290" y="278"/>`,
    async play(guide) {
      // Sends them off to the right first, so that the order to the ladder's foot reaches them on
      // the way.
      await guide.tap(560, 440);
      await guide.wait(0.5);
      await guide.tap(230, 400);
      expect(await guide.rest(12)).toBe(true);
      for (const name of ALL) {
        const { x, y } = (await guide.look())[name];
        // On the ledge wumbaMini is at 278, so a y above 400 proves that he has come down.
        expect([x < 310, y > 400], name).toEqual([true, true]);
      }
    },
  },
  "to a ledge over their heads all take the ladder, on whichever side of it they stand": {
    part: 1,
    field: `${GROUND}
      <aBlock x="250" y="295" scaleX="3.4" scaleY="0.32" myDensity="0"/>
      <ladder x="230" y="280" myDensity="0"/>
      <wumbaBig x="100" y="408"/><wumbaSlim x="310" y="419"/><wumbaMini x="345" y="418"/>`,
    async play(guide) {
      // A place just over the ledge, whose top is at 287. wumbaBig has the ladder at 230 on his
      // right, the other two have it on their left.
      await guide.tap(280, 275);
      expect(await guide.rest(15)).toBe(true);
      for (const name of ALL) expect((await guide.look())[name].y, name).toBeLessThan(290);
    },
  },
  "nobody walks into water that lies hardly lower than the shore": {
    part: 2,
    field: `
      <aBlock x="95" y="450" scaleX="3.8" scaleY="2" myDensity="0"/>
      <aKillingWater x="335" y="455" scaleX="5.8" scaleY="1.8" myDensity="0"/>
      <aBlock x="565" y="450" scaleX="3.4" scaleY="2" myDensity="0"/>
      <wumbaBig x="40" y="378"/><wumbaSlim x="85" y="389"/><wumbaMini x="125" y="388"/>`,
    async play(guide) {
      // The far shore begins at 480, and the water before it has its top at 410, only 10 below the
      // ground they stand on.
      await guide.tap(600, 410);
      expect(await guide.rest(8)).toBe(true);
      // Their shore ends at 190; the 2 more allow for standing right at its edge.
      for (const name of ALL) expect((await guide.look())[name].x, name).toBeLessThan(192);
    },
  },
  "one tap on a lever beyond a gap pulls it": {
    part: 1,
    field: `
      <aBlock x="100" y="450" scaleX="4" scaleY="2" myDensity="0"/>
      <aKillingWater x="240" y="470" scaleX="1.6" scaleY="1" myDensity="0"/>
      <aBlock x="465" y="450" scaleX="7.4" scaleY="2" myDensity="0"/>
      <lever x="450" y="407" id="1" onlyOn="1"/><gate x="600" y="358" id="1" dy="-84"/>
      <wumbaBig x="40" y="378"/><wumbaSlim x="85" y="389"/><wumbaMini x="125" y="388"/>`,
    async play(guide) {
      await guide.tap(450, 393);
      // A fixed wait, as what counts is the gate and not whether the friends have come to rest.
      await guide.wait(10);
      // The gate moves from 358 by -84 to 274 when the lever with its id is pulled; without that
      // it stays at 358.
      expect((await guide.look()).gate.y).toBeLessThan(300);
    },
  },
  "sent to the ground right under their ledge, they walk off its edge and go there": {
    part: 1,
    field: `${GROUND}
      <aBlock x="300" y="295" scaleX="6" scaleY="0.32" myDensity="0"/>
      <wumbaBig x="250" y="265"/><wumbaSlim x="300" y="276"/><wumbaMini x="350" y="275"/>`,
    async play(guide) {
      // The ledge reaches from 150 to 450, so from either edge they have to come back 150 to the
      // middle.
      await guide.tap(300, 425);
      expect(await guide.rest(12)).toBe(true);
      const heroes = await guide.look();
      for (const name of ALL) {
        // The first half says that they are down, the second that they did not stop where they
        // landed.
        expect([heroes[name].y > 380, Math.abs(heroes[name].x - 300) < 60], name).toEqual([
          true,
          true,
        ]);
      }
    },
  },
  "sent under their ledge they leave it where nothing throws them up again": {
    part: 2,
    field: `${GROUND}<aBlock x="256" y="276" scaleX="3.6" scaleY="0.32" myDensity="0"/>
      <m_fountain x="148" y="430" autoOn="1" sound="0"/>
      <wumbaBig x="205" y="246"/><wumbaSlim x="239" y="257"/><wumbaMini x="274" y="256"/>`,
    async play(guide) {
      // The left edge at 166 is nearer to this place than the right one at 346, but the fountain
      // stands at 148, right where they would land.
      await guide.tap(220, 414);
      expect(await guide.rest(12)).toBe(true);
      for (const name of ALL) expect((await guide.look())[name].y, name).toBeGreaterThan(400);
    },
  },
  "through a gate that opens only as they come all of them get, the tallest, too": {
    part: 1,
    field: `${GROUND}
      <switch x="320" y="430" id="1" autoOn="1" scaleX="0.8"/>
      <gate x="250" y="358" id="1" dy="-90" maskIt="1" useInMc="1"/>
      ${FRIENDS}`,
    async play(guide) {
      await guide.tap(350, 400);
      await guide.rest(12);
      // The gate stands at 250, so each of them has got through.
      for (const name of ALL) expect((await guide.look())[name].x, name).toBeGreaterThan(270);
    },
  },
  "who waits before a gate stays there when another is sent alone to open it": {
    part: 1,
    field: `${GROUND}
      <switch x="40" y="430" id="1" autoOn="1" scaleX="0.8"/>
      <gate x="350" y="387" id="1" dy="-84"/>
      <wumbaBig x="150" y="408"/><wumbaSlim x="195" y="419"/><wumbaMini x="235" y="418"/>`,
    async play(guide) {
      await guide.tap(560, 440);
      await guide.wait(3);
      await guide.press("wumbaMini");
      await guide.tap(40, 426);
      // An open gate is at 387 - 84 = 303. The case goes on only when the way is really free.
      await guide.until(({ gate }) => gate.y < 310);
      await guide.wait(3);
      const { wumbaBig, wumbaSlim } = await guide.look();
      // Three seconds before the open gate give them time to go through by mistake; the order for
      // wumbaMini must not have set them off.
      expect([wumbaBig.x < 350, wumbaSlim.x < 350]).toEqual([true, true]);
    },
  },
  "sent onto a lift that another one raises, he rides up with it": {
    part: 1,
    field: `${GROUND}<switch x="24" y="430" id="1" autoOn="1" scaleX="0.8"/>
      <lift_e x="245" y="421" id="1" dy="-140" m="3.5" scaleX="1.9"/>
      <wumbaBig x="100" y="408"/><wumbaSlim x="140" y="419"/><wumbaMini x="165" y="418"/>`,
    async play(guide) {
      await guide.press("wumbaSlim");
      await guide.tap(245, 415);
      // wumbaSlim gets 17 frames of a start before the plate at the far left is ordered to be
      // pressed.
      await guide.wait(0.7);
      await guide.press("wumbaBig");
      await guide.tap(24, 425);
      await guide.wait(7);
      // He began at 419, and the lift rises by 140, so a y below 300 is possible only if he was on
      // it.
      expect((await guide.look()).wumbaSlim.y).toBeLessThan(300);
    },
  },
  "a tower that is sent to what it does not reach gets down, and they go there": {
    part: 1,
    field: `${GROUND}<lever x="540" y="300" id="1"/>${FRIENDS}`,
    async play(guide) {
      await guide.act("wumbaBig", 6);
      // Makes sure that there is a tower to begin with, or the case would show nothing.
      expect((await guide.look()).wumbaBig.state).toBe("pyramid");
      await guide.tap(540, 290);
      expect(await guide.rest(12)).toBe(true);
      // The lever hangs at x 540, too high to be pulled from the tower; they need to come only
      // near it.
      for (const name of ALL) expect((await guide.look())[name].x, name).toBeGreaterThan(440);
    },
  },
  "whoever is pressed while others come together for a throw calls it off": {
    part: 1,
    field: `${GROUND}<wumbaBig x="40" y="408"/><wumbaMini x="125" y="418"/><wumbaSlim x="400" y="419"/>`,
    async play(guide) {
      // Half a second instead of 4, so that the press falls while they are still on their way to
      // each other.
      await guide.act("wumbaMini", 0.5);
      await guide.press("wumbaBig");
      await guide.tap(90, 432);
      await guide.wait(4);
      const { wumbaBig, wumbaMini, wumbaSlim } = await guide.look();
      // wumbaBig has followed his own order from 40 towards 90, and wumbaMini has not gone on to
      // wumbaSlim at 400.
      expect([wumbaBig.x > 70, wumbaMini.x < 200, wumbaSlim.state]).toEqual([true, true, "stand"]);
    },
  },
  "sent where friends stand who leave no room, he goes there, and they make room": {
    part: 2,
    field: `<aBlock x="60" y="465" scaleX="2.4" scaleY="1.4" myDensity="0"/>
      <wumbaBig x="100" y="408"/><wumbaSlim x="62" y="419"/><wumbaMini x="28" y="418"/>`,
    async play(guide) {
      await guide.press("wumbaBig");
      // The ground is only 120 wide, and the place belongs to wumbaMini, who stands at 28.
      await guide.tap(29, 436);
      expect(await guide.rest(8)).toBe(true);
      const { wumbaBig, wumbaMini } = await guide.look();
      // They have changed places: wumbaMini is now beyond 70, where he did not start.
      expect([wumbaBig.x < 45, wumbaMini.x > 70]).toEqual([true, true]);
    },
  },
  "a friend with one foot on a lift does not hold it down": {
    part: 1,
    field: `<aBlock x="325" y="485" scaleX="13" scaleY="0.7" myDensity="0"/>
      <aBlock x="65" y="475" scaleX="2.6" scaleY="1" myDensity="0"/>
      <aBlock x="400" y="475" scaleX="8" scaleY="1" myDensity="0"/>
      <mushroom x="164" y="450" id="1" dy="-42" apeearSwitch="0" isLift="1" collideMaskBits="4" m="2.6" scaleX="1.4"/>
      <lever x="60" y="450" id="1" onlyOn="1"/>
      <wumbaSlim x="201" y="438"/><wumbaBig x="300" y="428"/><wumbaMini x="100" y="438"/>`,
    async play(guide) {
      await guide.press("wumbaMini");
      // Only wumbaMini goes to the lever. wumbaSlim stays at 201, right at the edge of the ground
      // that begins at 200 beside the lift.
      await guide.tap(60, 440);
      await guide.wait(5);
      // Raised, the lift is at 450 - 42 = 408. Held down by somebody's weight it would stay near
      // 450.
      expect((await guide.look()).mushroom.y).toBeLessThan(410);
    },
  },
  "thrown at a lever he pulls it as he flies by": {
    part: 2,
    field: `${GROUND}<lever x="260" y="330" id="1" onlyOn="1"/>
      <gate x="600" y="358" id="1" dy="-84"/>${FRIENDS}`,
    async play(guide) {
      await guide.act("wumbaMini");
      // The lever is at a height of 330, 100 above the ground, and the tap aims at its upper part.
      await guide.tap(260, 316);
      await guide.wait(5);
      expect((await guide.look()).gate.y).toBeLessThan(300);
    },
  },
  "beside a guard they wait out of his reach, and go to him if he is pressed himself": {
    part: 1,
    field: `${GROUND}<pirat1 x="420" y="412" rangeX="100"/>${FRIENDS}`,
    async play(guide) {
      // His walk reaches 100 to each side of 420, so he is near the left end at 320 when the
      // friends are sent.
      await guide.until(({ pirat1 }) => Math.abs(pirat1.x - 325) < 15);
      await guide.tap(390, 425);
      await guide.wait(8);
      // Still "go" after 8 seconds: he has caught nobody, although they were sent into his range.
      expect((await guide.look()).pirat1.state).toBe("go");
      // Looks again right before the tap, because the guard keeps walking and an older place would
      // miss him.
      const { x, y } = (await guide.look()).pirat1;
      await guide.tap(x, y);
      await guide.until(({ pirat1 }) => pirat1.state === "catch");
    },
  },
  "a crate too heavy for him he stands before, and on top only if that is pressed": {
    part: 1,
    field: `${GROUND}<box5 x="300" y="400" scaleX="0.9" scaleY="0.9" myDensity="120"/>
      <wumbaBig x="40" y="408"/><wumbaMini x="125" y="418"/>`,
    async play(guide) {
      await guide.press("wumbaMini");
      await guide.tap(300, 405);
      await guide.wait(5);
      // On the ground he is at 418, so he has stayed down at the first tap, which hit the middle
      // of the crate.
      expect((await guide.look()).wumbaMini.y).toBeGreaterThan(410);
      await guide.tap(300, 380);
      // until and not rest, since wumbaSlim is not on this field.
      await guide.until(({ wumbaMini }) => wumbaMini.y < 390 && wumbaMini.state === "stand");
    },
  },
  "what a shut gate holds one of them pushes and thinks of it, the others behind him": {
    part: 2,
    field: `${GROUND}<gate x="330" y="370" dy="-84"/>
      <box5 x="290" y="400" scaleX="0.9" scaleY="0.9" myDensity="120"/>${FRIENDS}`,
    async play(guide) {
      await guide.tap(290, 405);
      // The thought is an element that exists only while somebody has one, so its presence is
      // enough.
      await guide.until(({ thought }) => !!thought);
      await guide.rest(5);
      const heroes = await guide.look();
      for (const name of ALL) {
        expect(heroes[name].y, name).toBeGreaterThan(400);
        // Nobody may stand right of wumbaBig, who pushes. The 1 lets him pass the comparison with
        // himself.
        expect(heroes[name].x, name).toBeLessThan(heroes.wumbaBig.x + 1);
      }
    },
  },
  "before a sleeper they wait as long as something falls, and go on when it has hit him": {
    part: 1,
    field: `${GROUND}<pirat2 x="420" y="417" id="3" delKiller="1"/><box3 x="420" y="-250" id="3"/>
      <wumbaBig x="250" y="408"/><wumbaSlim x="290" y="419"/><wumbaMini x="330" y="418"/>`,
    async play(guide) {
      await guide.tap(560, 445);
      await guide.rest(12);
      // The sleeper lies at 420, so they have gone past the place where the crate came down on
      // him.
      for (const name of ALL) expect((await guide.look())[name].x, name).toBeGreaterThan(450);
    },
  },
  "sent ashore through a gap in which he would bounce into the sea, he finds another way": {
    part: 2,
    field: `<aBlock x="160" y="450" scaleX="6.4" scaleY="2" myDensity="0"/>
      <aKillingWater x="495" y="485" scaleX="7" scaleY="0.6" myDensity="0"/>
      <aBlock x="227" y="213" scaleX="3.16" scaleY="0.32" myDensity="0" jumpingThrough="0"/>
      <aBlock x="417" y="213" scaleX="3" scaleY="0.32" myDensity="0"/>
      <wumbaBig x="40" y="378"/><wumbaMini x="398" y="193"/>`,
    async play(guide) {
      await guide.press("wumbaMini");
      // The ledges leave a gap from 306 to 342, while the land below ends at 320. Who drops
      // through it with some speed lands in the water or bounces there.
      await guide.tap(300, 398);
      await guide.until(({ wumbaMini }) => wumbaMini.y > 380 && wumbaMini.state === "stand");
      // The land ends at 320, and 5 more allow for standing at its edge. Together with the y above
      // 380 this means that he is ashore.
      expect((await guide.look()).wumbaMini.x).toBeLessThan(325);
    },
  },
  "who pushes something and is sent back turns round": {
    part: 1,
    field: `${GROUND}<box1 x="250" y="403"/>${FRIENDS}`,
    async play(guide) {
      await guide.tap(560, 425);
      await guide.until(({ wumbaBig }) => wumbaBig.state === "push");
      // Lets him push for 12 frames, so that the order back does not come at the very first touch.
      await guide.wait(0.5);
      await guide.tap(60, 425);
      expect(await guide.rest(10)).toBe(true);
      for (const name of ALL) expect((await guide.look())[name].x, name).toBeLessThan(130);
    },
  },
  "told to on their way, they jump on a springboard": {
    part: 1,
    field: `${GROUND}<caterpillar x="300" y="430" id="1" myDensity="0"/>${FRIENDS}`,
    async play(guide) {
      await guide.tap(200, 445);
      // They must still be walking when the springboard is tapped.
      await guide.wait(0.5);
      await guide.tap(300, 420);
      // From 408 on the ground this is a leap of more than 158, which shows that the springboard
      // threw him.
      await guide.until(({ wumbaBig }) => wumbaBig.y < 250);
      expect(await guide.rest(8)).toBe(true);
    },
  },
  "onto a see-saw they get from the ground, though a ladder leads to a ledge over it": {
    part: 2,
    field: `${GROUND}<aBlock x="515" y="282" scaleX="3.2" scaleY="0.28" myDensity="0"/>
      <ladder3 x="565" y="271" myDensity="0" scaleY="0.78"/>
      <swing x="300" y="396" rotation="-15" myDensity="1"/>${FRIENDS}`,
    async play(guide) {
      await guide.tap(300, 392);
      await guide.wait(5);
      const heroes = await guide.look();
      for (const name of ALL) {
        expect(Math.abs(heroes[name].x - 300), name).toBeLessThan(100);
        // On the ground the smallest y is 408, so below 404 each of them is up on something; the
        // distance in x rules out the ledge, which begins at 435.
        expect(heroes[name].y, name).toBeLessThan(404);
      }
    },
  },
  "past a see-saw he gets by himself": {
    part: 2,
    field: `${GROUND}<swing x="300" y="396" rotation="15" myDensity="1"/>
      <wumbaBig x="20" y="408"/><wumbaSlim x="110" y="419"/><wumbaMini x="50" y="418"/>`,
    async play(guide) {
      await guide.press("wumbaSlim");
      await guide.tap(560, 445);
      expect(await guide.rest(12)).toBe(true);
      // The see-saw is at 300 and he started at 110, so he had to get over it without further
      // taps.
      expect((await guide.look()).wumbaSlim.x).toBeGreaterThan(540);
    },
  },
  "quick taps in a basket that goes down leave nobody in an odd pose": {
    part: 1,
    field: BASKET,
    async play(guide) {
      await guide.tap(354, 200);
      // Written in frames, because the taps that follow depend on how far the basket has gone
      // down.
      await guide.wait(40 / SECOND);
      for (const [x, y, frames] of HURRY) {
        await guide.tap(x, y);
        // The twelve waits add up to 71 frames, not quite 3 seconds, so most orders are replaced
        // before they can be carried out.
        await guide.wait(frames / SECOND);
      }
      // The stone may roll on a little, with somebody on it.
      expect(await guide.rest(20)).toBe(true);
    },
  },
};

// Without a size the page opens with the default of openDriven. The third value tells it whether
// to open as a phone.
describe.each([
  ["a mouse", undefined, false],
  ["a finger", { width: 844, height: 390 }, true],
] as const)("by %s", (_by, size, isPhone) => {
  // Filled in the order of the parts, part 1 at 0 and part 2 at 1; the tests rely on that.
  const games: GamePage[] = [];

  beforeAll(async () => {
    const site = await buildGame();
    const open = (query: string) => GamePage.openDriven(site, size, query, isPhone);
    // Promise.all keeps the order of its list, whichever page is ready first.
    games.push(...(await Promise.all([open(""), open("?part=2")])));
  });

  // Closes what was opened; if opening failed the list is empty and nothing is left to do here.
  afterAll(() => Promise.all(games.map((game) => game.close())));

  // Object.entries gives pairs of name and case, which arrive as the two arguments; the name also
  // becomes the title of the test.
  test.each(Object.entries(CASES))("%s", async (_name, { part, field, play }) => {
    // Parts count from 1 and the list from 0.
    const guide = new Guide(games[part - 1]);
    await guide.open(field);
    await play(guide);
  });
});
