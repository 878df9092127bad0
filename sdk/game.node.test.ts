import { afterAll, beforeAll, expect, test } from "vitest";
import { buildGame, GamePage, type Site } from "../game/testing/GamePage";
import { buildSdk } from "./testing/openPage";
import { portalPages } from "./testing/portalPages";

let site: Site;
let sdk: string;
let game: GamePage | undefined;

beforeAll(async () => {
  site = await buildGame();
  sdk = await buildSdk(`settings.portals.hosts = { "game.test": "iwin" };`);
});

afterAll(() => game?.close());

/** A portal where the player has no save yet. */
const portal = (mode: string) => `(${portalPages.iwin})("${mode}");
  iConsole.game.getGameData = () => ({ result: (callback) => callback("") });`;

interface Classes {
  definition(name: "VurArev::Game"): { iAm: { numberLevel: number } };
  definition(name: "VurArev::WorkZone"): {
    iAm: { onCompleteLevel(showVictory: boolean, delay: number): void };
  };
}

test.each([
  { what: "no SDK", script: () => "" },
  { what: "an SDK", script: () => portal("ready") + sdk },
  {
    what: "an SDK whose portal and database never answer",
    script: () => `${portal("silent")} indexedDB.open = () => ({}); ${sdk}`,
  },
])("with $what the menu comes, and level 3 after level 2", async ({ script }) => {
  game = await GamePage.open({ ...site, sdk: script() });
  await game.page.waitForFunction(() => document.querySelector("canvas"));
  // As long as a player waits, and what a busy machine adds.
  await game.page.waitForFunction(() => !document.getElementById("sdk_loader_div"), null, {
    timeout: 15_000,
  });
  await game.openLevel(2);
  await game.page.evaluate(() => {
    const { asc } = globalThis as unknown as { asc: Classes };
    asc.definition("VurArev::WorkZone").iAm.onCompleteLevel(false, 0);
  });
  await game.page.waitForFunction(() => {
    const { asc } = globalThis as unknown as { asc: Classes };
    return asc.definition("VurArev::Game").iAm.numberLevel === 3;
  });
  expect(game.faults).toEqual([]);
  await game.close();
});
