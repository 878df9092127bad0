/*
 * Tests fitGame alone, with two plain numbers as the stage and no controls. Each row goes through
 * GamepadData.initialize and then fitGame, and mode and rounded rectangle are compared as one
 * string. A second test covers the settings that make initialize throw.
 */
import { expect, test } from "vitest";
import type { Stage } from "zovir/display";
import { Point } from "zovir/geom";
import { GamepadData } from "../models/GamepadData";
import { fitGame } from "./gameRectangle";

const any = "auto";
const square = new Point(650, 500);

// In the fifth row the game is 500 * 1.3 = 650 wide, leaving 175 on each side; 240 are needed, so
// it shrinks to 1000 - 480 = 520 by 400.
test.each<[mode: string, size: string | Point, stage: [number, number], widest: number, string]>([
  ["auto", any, [1280, 720], 200, "transparent: 0 0 1280 720"],
  ["auto", any, [720, 1280], 0, "transparent: 0 0 720 1280"],
  ["auto", square, [1000, 500], 0, "window: 175 0 650 500"],
  ["window", square, [1000, 500], 175, "window: 175 0 650 500"],
  // The game makes room for the controls, or they lie over its sides.
  ["window", square, [1000, 500], 240, "window: 240 50 520 400"],
  ["bumper", square, [1000, 500], 240, "bumper: 175 0 650 500"],
  ["bumper", square, [650, 1000], 130, "window: 130 350 390 300"],
])("a game finds its place: %s, %s on %s, controls %d wide", (mode, size, stage, widest, place) => {
  const data = new GamepadData();
  const [stageWidth, stageHeight] = stage;
  data.initialize(size, { stageWidth, stageHeight } as Stage, [], mode, "bottom");
  fitGame(data, widest);
  const { x, y, width, height } = data.gameRectangle!;
  const found = [x, y, width, height].map(Math.round).join(" ");
  // In transparent mode makeRoom is not called, so gamepadMode is still null and the forced mode
  // is shown.
  expect(`${data.gamepadMode ?? data.gamepadForcedMode}: ${found}`).toBe(place);
});

test("settings that cannot be are refused", () => {
  const data = new GamepadData();
  const begin = (size: unknown, mode: string) =>
    data.initialize(size as string, {} as Stage, [], mode, "bottom");
  expect(() => begin({ x: 1, y: 1 }, "auto")).toThrow("Wrong type of gameRatio property!");
  expect(() => begin(square, "transparent")).toThrow("only with gameSize == 'auto'");
});
