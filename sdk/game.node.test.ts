/*
 * Plays the built game together with the built SDK in one browser page and checks that it goes on
 * when services fail, that it pauses behind the question about leaving, and that saves follow the
 * player. The page is loaded once; `restart` then puts a new SDK and a new game into it. The
 * page's clock moves just when a helper moves it, so each wait has to go through `passSeconds` or
 * a similar step. `services` plays the servers and is set back before each test, but what the page
 * stores stays until `changeDevice` clears it.
 */
import { afterAll, beforeAll, beforeEach, expect, test } from "vitest";
import { buildGame, GamePage } from "../game/testing/GamePage";
import { buildSdk } from "./testing/openPage";
import { Services, serviceSettings, surroundings } from "./testing/services";

interface Game {
  readonly parent: {
    removeChild(game: Game): void;
    addChild(game: Game): void;
    startServices(game: Game): void;
  };
  readonly currentScreen: object;
  readonly hasServices: boolean;
  readonly numberLevel: number;
  readonly doneLevels: number;
  saveLevel(level: number): void;
}

declare const asc: {
  definition(name: "VurArev::Game"): { new (): Game; iAm: Game };
  definition(name: "VurArev.Screens::ScreenMenu"): new () => object;
  definition(name: "VurArev::WorkZone"): {
    iAm: { onCompleteLevel(showVictory: boolean, delay: number): void };
  };
  /** What the page itself remembers of saved games. */
  definition(name: "SharedObjectProxy"): { _data: object; _user: null };
};

/** One page for all tests, in which the game begins anew each time: loading it takes far longer. */
let game: GamePage;
let services: Services;

beforeAll(async () => {
  const [site, sdk] = await Promise.all([buildGame(), buildSdk(serviceSettings)]);
  services = new Services();
  // The game may hold on to the SDK object it found first, so `window.Varnok` gives out a proxy
  // that looks up the current `sdk` at each access. The setter catches the object that a starting
  // SDK assigns. `startSdk` first removes the old root element and forgets the old SDK, so that
  // none of it is mistaken for the new one.
  const script = `${surroundings}
    let sdk;
    const voice = new Proxy({}, {
      get: (_, name) => sdk[name],
      set: (_, name, value) => Reflect.set(sdk, name, value),
    });
    Object.defineProperty(window, "Varnok", {
      get: () => sdk && voice,
      set: (made) => { sdk = made; },
    });
    window.startSdk = () => {
      document.getElementById("sdk_root_div")?.remove();
      sdk = undefined;
      ${sdk}
    };
    startSdk();`;
  game = await GamePage.openDriven({ ...site, sdk: script, prepare: services.prepare });
});

beforeEach(() => {
  services.reset();
  // Faults gather over the life of the shared page; without this, one test would answer for those
  // of another.
  game.faults.length = 0;
});

afterAll(() => game.close());

/** With a new copy of the SDK, and the portal as it is after the fault. */
async function restart(fault = ""): Promise<void> {
  // The `delete` takes away a replacement that an earlier fault put on `indexedDB`, and the
  // browser's own method shows through again. The fault comes before `startSdk`, so the SDK meets
  // it from its first step.
  await game.page.evaluate(`${surroundings} delete indexedDB.open; ${fault} startSdk();`);
  await game.page.evaluate(() => {
    const Game = asc.definition("VurArev::Game");
    // The running game is taken before the next one is made, because `iAm` is expected to name the
    // new one later on.
    const { iAm: before } = Game;
    const next = new Game();
    // The new game has to be added first: the steps after this reach the parent through `next`.
    before.parent.addChild(next);
    next.parent.removeChild(before);
    next.parent.startServices(next);
  });
}

/** Of the page, and of the game in it. */
async function passSeconds(count: number): Promise<void> {
  // Goes second by second because `fastForward` fires a due timer at most once. A single jump of
  // ten seconds would move a chain of one-second timers, like that in `within`, by one link.
  for (let i = 0; i < count; i++) {
    await game.page.clock.fastForward(1000);
    await game.run(24);
  }
}

// Seven steps, each failing and each silent, make fourteen cases.
test.each(
  [
    { step: "the newer SDK", broken: "updates.test" },
    { step: "the database", broken: "indexedDB.open" },
    { step: "the portal", broken: "iConsole.social.facebook.requestLogin" },
    { step: "the portal's save", broken: "iConsole.game.getGameData" },
    { step: "the ads' configuration", broken: "ads.test" },
    { step: "an ad", broken: "google.ima.AdsLoader.prototype.requestAds" },
    { step: "the portal's start", broken: "iConsole.game.loaded" },
  ].flatMap((each) => [
    { ...each, how: "fails", isSilent: false },
    { ...each, how: "never answers", isSilent: true },
  ]),
)(
  "the menu comes within 10 seconds, and level 3 after level 2, when $step $how",
  async ({ broken, isSilent }) => {
    // A name that ends in ".test" is a server, and `services` is told to break it; the others are
    // functions that are replaced in the page.
    Object.assign(services, { broken, isSilent });
    // A silent function returns an object on which no callback is ever called, while a failing one
    // throws at the call itself.
    const answer = isSilent ? "({ result() {} })" : `{ throw new Error("broken"); }`;
    await restart(broken.endsWith(".test") ? "" : `${broken} = () => ${answer};`);
    // As long as `limits.splash`, the time after which a player is to see the menu.
    await passSeconds(10);
    const seen = await game.page.evaluate(() => {
      const { currentScreen } = asc.definition("VurArev::Game").iAm;
      return {
        isMenu: currentScreen instanceof asc.definition("VurArev.Screens::ScreenMenu"),
        touched: document.elementFromPoint(325, 250)?.tagName,
      };
    });
    // The canvas at that point shows that no layer of the SDK catches touches there any more.
    expect(seen).toEqual({ isMenu: true, touched: "CANVAS" });
    await game.openLevel(2);
    await game.page.evaluate(() => {
      asc.definition("VurArev::WorkZone").iAm.onCompleteLevel(false, 0);
    });
    // Each poll itself moves the page by one second, so the test waits in the page's time; the
    // timeout of 20 seconds is real time.
    const levelLater = async () => {
      await passSeconds(1);
      return game.levelShown();
    };
    await expect.poll(levelLater, { timeout: 20_000, interval: 10 }).toBe(3);
    // A broken service may leave these two kinds of messages; any other fault fails the test.
    const told = /^Failed to load resource|^The publishing SDK/;
    expect(game.faults.filter((fault) => !told.test(fault))).toEqual([]);
  },
);

test("behind the question whether to leave the level stands still, and goes on from there", async () => {
  await restart("window.cordova = {};");
  const tell = (name: string) =>
    game.page.evaluate((name) => {
      // Cancelable, so that a listener's `preventDefault` has an effect.
      document.dispatchEvent(new Event(name, { cancelable: true }));
    }, name);
  await tell("deviceready");
  await passSeconds(10);
  await game.openLevel(2);
  await game.run(48);
  await game.tap(250, 350);
  await game.run(6);
  // The elements of the game are the measure of standing still: they must be equal after a run of
  // 48 behind the question, and differ after a run of 6 once it is answered with "No".
  const before = await game.elements();
  await tell("backbutton");
  await game.run(48);
  expect(await game.elements()).toEqual(before);
  await game.page.getByRole("button", { name: "No" }).click();
  await game.run(6);
  expect(await game.elements()).not.toEqual(before);
  // The page is shared, and the next test would otherwise start as an app.
  await game.page.evaluate("delete window.cordova");
});

/** Once the services have answered. */
async function progress(): Promise<object> {
  await restart();
  const hasServices = async () => {
    // Little by little, for the SDK does not wait long for an answer.
    await game.page.clock.runFor(50);
    // The clock and the game take turns in small steps, as the answers need the one and the game's
    // reaction needs the other.
    await game.run(1);
    return game.page.evaluate(() => asc.definition("VurArev::Game").iAm.hasServices);
  };
  await expect.poll(hasServices, { timeout: 30_000, interval: 10 }).toBe(true);
  return game.page.evaluate(() => {
    const { numberLevel, doneLevels } = asc.definition("VurArev::Game").iAm;
    return { numberLevel, doneLevels };
  });
}

async function play(...levels: number[]): Promise<void> {
  await game.page.evaluate((levels) => {
    for (const level of levels) asc.definition("VurArev::Game").iAm.saveLevel(level);
  }, levels);
  // Leaves time for the saves to reach the services before a test looks at them or changes the
  // device.
  await passSeconds(5);
}

/** As a device that has never seen the game, with another address of it. */
async function changeDevice(address: string): Promise<void> {
  // The former one may still save something.
  await passSeconds(5);
  await game.page.evaluate(async (address) => {
    // Changes the address without loading the page again, which would cost the shared game.
    history.replaceState(null, "", address);
    localStorage.clear();
    for (const { name } of await indexedDB.databases()) indexedDB.deleteDatabase(name!);
    // The page's own memory of saves outlives the cleared stores, so it is emptied too.
    Object.assign(asc.definition("SharedObjectProxy"), { _data: {}, _user: null });
  }, address);
}

test.each([
  { where: "the portal", address: "/" },
  { where: "the publisher", address: "/?user_id=1&user_token=2" },
])("a save comes back on another device by $where, and replaces no newer one", async (other) => {
  await changeDevice("/");
  // The former game may have saved during the five seconds in `changeDevice`, after the reset that
  // comes before each test, so the account is emptied once more.
  services.reset();
  expect(await progress()).toEqual({ numberLevel: 1, doneLevels: 1 });
  // The order matters: the level saved last becomes `numberLevel` and the highest `doneLevels`, so
  // 6 and then 4 give 4 and 6.
  await play(6, 4);
  const { account } = services;
  await changeDevice(other.address);
  expect(await progress()).toEqual({ numberLevel: 4, doneLevels: 6 });
  await play(9, 8);
  // Puts the older save, with 4 and 6, back on the server. The device has 8 and 9 by now, and
  // these must win.
  services.account = account;
  expect(await progress()).toEqual({ numberLevel: 8, doneLevels: 9 });
});
