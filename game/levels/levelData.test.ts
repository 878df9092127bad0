/*
 * Checks how the levels' document is cut into map pages and parts, first on a small hand-made
 * document, then on the real level files.
 */
import { expect, test } from "vitest";
import { XML } from "zovir/xml";
import { beginAtPart, LevelsInfo, levelAt, pagesOf, shownNumber, textOf } from "./levelData";

const names = (pages: readonly (readonly XML[])[]): string[] =>
  pages.map((page) => page.map((node) => textOf(node, "name")).join(" "));

test("a comic opens a page of the map unless it belongs to the levels before it", () => {
  // Only "true" makes a comic, so L2 with comix="1" counts as a level and stays beside L1.
  const levels = new XML(`<levels>
    <world name="L1"/><world name="L2" comix="1"/>
    <world name="C3" comix="true"/><world name="L4"/><world name="L5"/><world name="L6"/>
    <world name="L7"/><world name="C8" comix="true" prev_stage="1"/><world name="L9"/>
    <world name="L10"/><world name="C11" comix="true" prev_stage="1" hideInMenu="1"/><world name="L12"/>
  </levels>`);
  // C11 is hidden, so it joins as a fifth on a full page of four; L12 then has to open the next.
  expect(names(pagesOf(levels, 4))).toEqual(["L1 L2", "C3 L4 L5 L6", "L7 C8 L9 L10 C11", "L12"]);
  expect(shownNumber(levels, 4)).toBe(3);
  expect(pagesOf(new XML("<levels/>"), 4)).toEqual([]);
});

test("the second part counts its own levels from 1, and its pages on from those before", () => {
  // Beginning at a part deletes the earlier nodes, and the document is shared: hence the copy.
  const levels = LevelsInfo.levelInfo.copy();
  const part = beginAtPart(levels, 2, 9);
  expect(part).toMatchObject({ totalLevels: levels.children().length(), pagesBefore: 3 });
  expect(textOf(levelAt(levels, 1)!, "name")).toBe("Over the Ice");
});

test.each([1, 2])("no two levels of part %i have the same saved number", (part) => {
  const { names, savedNumbers } = beginAtPart(LevelsInfo.levelInfo.copy(), part, 9);
  // For part 1 the names span both parts, so this also proves that the second part's numbers are
  // shifted past the first's.
  expect(new Set(savedNumbers).size).toBe(names.length);
});
