/*
 * Checks the frame monitor with a clock set by hand: which figures its cells show, when they turn
 * to the warning colour, where the box sits on narrow and wide pages, and how the debug menu
 * toggles it.
 */
import "./debugItems";
import { afterEach, expect, test, vi } from "vitest";
import { extras } from "../extras";
import { debugMenu } from "../menu/ContextMenu";
import { bareStage } from "../testing";
import { FrameStats } from "./FrameStats";

afterEach(() => vi.restoreAllMocks());

/**
 * Takes the fourth level of nested divs: body, grid, row, cell. A row's coloured strip lies there
 * too and is dropped for its empty text, while "0" stays.
 */
const cellsOf = (stats: FrameStats): string[] =>
  [...stats.body.querySelectorAll("div > div > div > div")]
    .map((cell) => cell.textContent ?? "")
    .filter(Boolean);

test("the box tells what is wanted and what is measured, at most twice a second", () => {
  let now = 5000;
  vi.spyOn(performance, "now").mockImplementation(() => now);
  const stats = new FrameStats();
  stats.setFrameRate(24);
  for (let i = 0; i < 20; i++) {
    now += 50;
    stats.frame(2, 40.6, 10.6, 9.6);
  }
  // The last report comes at 6000, one second after the count began, so 20 reports and 40 movie
  // frames show as they are. 1000 / 24 rounds to 42, and 40.6 + 10.6 + 9.6 = 60.8 is cut to 60.
  expect(cellsOf(stats)).toEqual(["24", "20", "40", "0", "0\n0", "42", "60", "40", "10", "9"]);
  const [rate, time] = ["20", "60"].map(
    (text) => [...stats.body.querySelectorAll("div")].find((cell) => cell.textContent === text)!,
  );
  // 20 is above 24 / 1.4 = 17.1, so the rate keeps its green; 60 exceeds 42 * 1.4 = 58.8.
  expect(rate.style.color).toBe("rgb(67, 255, 85)");
  expect(time.style.color, "60 ms are too many for 24 frames").toBe("rgb(255, 85, 67)");
});

test.each([
  [390, "left", "matrix(0.8, 0, 0, 0.8, 0, 0)"],
  [844, "right", "matrix(-0.8, 0, 0, 0.8, 844, 0)"],
  [960, "left", "matrix(0.5, 0, 0, 0.5, 0, 0)"],
] as const)("on a page that is %i wide it can be read at the %s", (width, align, place) => {
  const stats = new FrameStats({ align, config: { size: { width: 300 } } });
  stats.setViewport(0, 0, width, 400);
  const { transform, width: side, height } = stats.body.style;
  expect([transform, side, height]).toEqual([place, "300px", "100px"]);
});

test("the debug menu shows it and hides it again", () => {
  const stats = extras.stats!({});
  bareStage().__stats = stats;
  const [first] = debugMenu.items!(true);
  expect([first.caption, first.separatorBefore]).toEqual(["Show  fps monitor.", false]);
  first.click();
  expect(stats.visible).toBe(true);
  const [second, ...others] = debugMenu.items!(false);
  expect([second.caption, second.separatorBefore]).toEqual(["x Hide fps monitor.", true]);
  second.click();
  expect(stats.visible).toBe(false);
  expect(others.at(-1)).toMatchObject({
    caption: "kestrune-sdk: 4.16.0, player: 33.0.10.56",
    enabled: false,
  });
});
