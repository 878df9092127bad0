import { expect, test } from "vitest";
import { buildGame, GamePage } from "../testing/GamePage";

test("a level whose element was moved is built again from its node's text", async () => {
  const site = await buildGame("game/develop.ts");
  const game = await GamePage.openDriven(site, undefined, "?develop=1");
  const { page } = game;
  // Of the second part, which only developers reach from here.
  await game.openLevel(22, '<world backFrame="1"><box1 x="450" y="200" id="7"/></world>');
  await game.tap(631, 71);
  await game.press(450, 200);
  await game.move(480, 230);
  await game.lift();
  const node = page.locator(".edit-panel textarea").last();
  const text = await node.inputValue();
  expect(text).toContain('<box1 x="480" y="230" id="7"/>');
  await page.getByRole("button", { name: "delete" }).click();
  expect(await node.inputValue()).not.toContain("box1");
  await node.fill(text);
  await page.getByRole("button", { name: "play" }).click();
  expect(await game.elements()).toContainEqual(
    expect.objectContaining({ name: "box1", x: 480, y: 230 }),
  );
  expect(game.faults).toEqual([]);
  await game.close();
});
