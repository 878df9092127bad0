import { buildGame, GamePage } from "./GamePage";

const PHONE = { width: 844, height: 390 };
const PAGES = 3;

/**
 * By a finger on a phone, several at a time. `wanted` names them by part and number on the map, as in
 * "2:1,1:8", "" means all; each is played once for every seed, as in "1-10".
 */
export async function playLevels(
  wanted: string,
  seeds: string,
  play: (game: GamePage, level: number, name: string, seed: number) => Promise<void>,
): Promise<void> {
  const [first, last = first] = seeds.split("-").map(Number);
  const site = await buildGame();
  const playPart = async (part: number): Promise<void> => {
    const open = async (): Promise<GamePage> => {
      const game = await GamePage.openDriven(site, PHONE, part === 2 ? "?part=2" : "", true);
      // What tsx hands to the page calls it for each function.
      await game.page.evaluate("globalThis.__name = (one) => one");
      return game;
    };
    const games = await Promise.all(Array.from({ length: PAGES }, open));
    const queue: [level: number, name: string, seed: number][] = [];
    (await games[0].levelsOnMap()).forEach((level, i) => {
      const name = `${part}:${i + 1}`;
      if (wanted !== "" && !wanted.split(",").includes(name)) return;
      for (let seed = first; seed <= last; seed++) queue.push([level, name, seed]);
    });
    await Promise.all(
      games.map(async (game) => {
        for (let next = queue.shift(); next; next = queue.shift()) await play(game, ...next);
      }),
    );
  };
  const parts = [1, 2].filter((part) => wanted === "" || wanted.includes(`${part}:`));
  await Promise.all(parts.map(playPart));
}
