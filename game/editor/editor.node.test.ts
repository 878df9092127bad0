/*
 * Works the level editor in a page by pointer, buttons and text fields. The panel's last text
 * field holds the whole level's XML, and the edits are checked there. The second level follows in
 * the same page and reads the same field.
 */
import { expect, test } from "vitest";
import { buildGame, GamePage } from "../testing/GamePage";

test("a level whose element was moved is built again from its node's text", async () => {
  const site = await buildGame("game/develop.ts");
  const game = await GamePage.openDriven(site, undefined, "?develop=1");
  const { page } = game;
  // Of the second part, which only developers reach from here.
  await game.openLevel(22, '<world backFrame="1"><box1 x="450" y="200" id="7"/></world>');
  // The button's origin is at 620, 60, so this tap falls 11 pixels right of and below it and turns
  // the editor on.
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
  await node.blur();
  await game.run(2);
  await page.getByRole("button", { name: "play" }).click();
  expect(await game.elements()).toContainEqual(
    expect.objectContaining({ name: "box1", x: 480, y: 230 }),
  );

  await game.openLevel(
    22,
    `<world backFrame="1"><help1 x="325" y="250"/><thought x="400" y="250" text="So" delay="9"/>
      <tip x="450" y="350" text="Hello" vis="0"/><lift_e x="560" y="150" dy="99" id="1"/></world>`,
  );
  const drag = async (x: number, y: number): Promise<string> => {
    await game.press(x, y);
    await game.move(x + 10, y + 20);
    await game.lift();
    return node.inputValue();
  };
  await game.tap(631, 71);
  // Pressed 70 pixels above its origin: the editor keeps that distance while dragging, so y still
  // goes from 250 to 270.
  expect(await drag(400, 180)).toContain('<thought x="410" y="270"');
  expect(await drag(450, 350)).toContain('<tip x="460" y="370"');
  expect(await drag(560, 155)).toContain('<lift_e x="570" y="170"');
  // The lift is still selected from the last drag, so the density goes to its node.
  await page.locator("[list]").fill("0.5");
  await page.locator("[list]").blur();
  expect(await node.inputValue()).toContain(
    '<lift_e x="570" y="170" dy="99" id="1" myDensity="0.5"/>',
  );
  expect(game.faults).toEqual([]);
  await game.close();
});
