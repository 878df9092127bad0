/*
 * Checks the leaderboard panel in a real document, through the text it shows and the buttons it
 * offers. `openPanel` builds a panel over a plain portal, with a mocked owner and stored data, and
 * each test then opens it, clicks, and looks at what the owner was asked.
 */
import { beforeAll, expect, test, vi } from "vitest";
import { Services } from "../core/Services";
import { rootLayer } from "../core/screen/rootLayer";
import { PlainPortal } from "../portals/PlainPortal";
import { LeaderboardPanel } from "./LeaderboardPanel";

// The panel is added to the root layer, which needs its host first.
beforeAll(() => rootLayer.ensureHost());

/**
 * The name holds markup, so the rows expected below also prove that names are inserted as text.
 */
const person = (id: string, photo = "data:,") => ({ id, name: `<b>${id}</b>`, photo });
const texts = (selector: string) =>
  [...document.querySelectorAll<HTMLElement>(selector)].map(({ textContent }) => textContent);

function openPanel(games: number) {
  const services = new Services((made) => new PlainPortal("other", made));
  const owner = { refresh: vi.fn(), openGame: vi.fn(), invite: vi.fn() };
  const list = Array.from({ length: games }, (_, i) => ({ link: `game${i}`, image: "data:," }));
  const promotion = { name: "others", type: "cross_promo", games: list };
  // Has to be stored before `loadOtherGames`, which reads it once.
  services.storage.setValue("cache.ad.config", JSON.stringify({ placements: [promotion] }));
  services.storage.setUserId("me");
  const panel = new LeaderboardPanel(services, owner);
  panel.loadOtherGames();
  return { services, owner, panel };
}

test("the player's own last score counts, and ranks follow from the scores", async () => {
  const { services, panel, owner } = openPanel(0);
  // Higher than the 30 in the portal's list, so the player rises above the 40 of "second".
  services.storage.setValue("stats.install.score", 50);
  // The given ranks 7, 8 and 1 are replaced by places in the sorted list, and the entry without a
  // photo is left out.
  services.leaderboard = [
    { rank: 7, score: 10, player: person("last") },
    { rank: 8, score: 30, player: person("me") },
    { rank: 1, score: 40, player: person("second") },
    { rank: 2, score: 99, player: person("faceless", "") },
  ];
  const closed = panel.open("Play now");
  expect(texts(".sdk-row")).toEqual([
    "<b>me</b>50 Points1",
    "<b>second</b>40 Points2",
    "<b>last</b>10 Points3",
  ]);
  panel.showFriends([person("friend")]);
  // Rows of scores have no button, so the first one found belongs to the friend.
  document.querySelector<HTMLElement>(".sdk-row button")!.click();
  expect(owner.invite).toHaveBeenCalledWith("friend");
  document.getElementById("r3iFBIGPlay")!.click();
  await closed;
  panel.open("Close");
  // The second opening falls within the minute's pause, so it asks for nothing new.
  expect(owner.refresh).toHaveBeenCalledTimes(1);
  panel.close();
});

// Fewer than four games show none at all, and six show four.
test.each([
  { games: 3, shown: 0 },
  { games: 6, shown: 4 },
])("of $games other games $shown are shown", ({ games, shown }) => {
  const { panel, owner } = openPanel(games);
  panel.open("Play now");
  for (const icon of document.querySelectorAll<HTMLElement>("#cross-promo img")) icon.click();
  // Counting distinct links shows that no game was drawn twice.
  expect(new Set(owner.openGame.mock.calls.flat()).size).toBe(shown);
  panel.close();
});
