/*
 * Tests the geometry on two levels: fitGame alone on a bare stage size, and the layout that
 * ControlsManager gives to real controls. For the second, layOut puts a small fixed theme into the
 * data, initializes it and runs the manager; the tests then read bounds and hit areas back from
 * the controls. Controls are handed over with the lowest of a column first, and the checks rely on
 * that order.
 */
import { expect, test, vi } from "vitest";
import type { Stage } from "zovir/display";
import { EventDispatcher } from "zovir/events";
import { Point } from "zovir/geom";
import { GamepadData } from "../models/GamepadData";
import type { BaseControl } from "../touch/BaseControl";
import { ControlArrows } from "../touch/ControlArrows";
import { ControlButton } from "../touch/ControlButton";
import { ControlWheelRotate } from "../touch/ControlWheelRotate";
import { Utils } from "../Utils";
import { ControlsManager } from "./ControlsManager";
import { fitGame } from "./gameRectangle";

const any = "auto";
const square = new Point(650, 500);

// The last two rows agree because a scaling game first fills the stage, so the room beside it is
// 0, less than half of 100, and "bumper" falls back to "window". The width becomes 1000 - 200 =
// 800, while the height stays 500, as no ratio binds it.
test.each<[mode: string, size: string | Point, stage: [number, number], widest: number, string]>([
  ["auto", any, [1280, 720], 200, "transparent: 0 0 1280 720"],
  ["auto", any, [720, 1280], 0, "transparent: 0 0 720 1280"],
  ["auto", square, [1000, 500], 0, "window: 175 0 650 500"],
  ["window", square, [1000, 500], 175, "window: 175 0 650 500"],
  // The game makes room for the controls, or they lie over its sides.
  ["window", square, [1000, 500], 240, "window: 240 50 520 400"],
  ["bumper", square, [1000, 500], 240, "bumper: 175 0 650 500"],
  ["bumper", square, [650, 1000], 130, "window: 130 350 390 300"],
  ["window", any, [1000, 500], 100, "window: 100 0 800 500"],
  ["bumper", any, [1000, 500], 100, "window: 100 0 800 500"],
])("a game finds its place: %s, %s on %s, controls %d wide", (mode, size, stage, widest, place) => {
  const data = new GamepadData();
  const [stageWidth, stageHeight] = stage;
  data.initialize(size, { stageWidth, stageHeight } as Stage, [], mode, "bottom");
  fitGame(data, widest);
  const { x, y, width, height } = data.gameRectangle!;
  const found = [x, y, width, height].map(Math.round).join(" ");
  expect(`${data.gamepadMode ?? data.gamepadForcedMode}: ${found}`).toBe(place);
});

test("settings that cannot be are refused", () => {
  const data = new GamepadData();
  const begin = (size: unknown, mode: string) =>
    data.initialize(size as string, {} as Stage, [], mode, "bottom");
  expect(() => begin({ x: 1, y: 1 }, "auto")).toThrow("Wrong type of gameRatio property!");
  expect(() => begin(square, "transparent")).toThrow("only with gameSize == 'auto'");
});

const sizes: Readonly<Record<string, number>> = { button: 86, arrows: 172, wheelRotate: 220 };
const theme = {
  baseWidth: 1024,
  baseHeight: 538,
  margin: { spacing: 0, top: 10, sides: 16, bottom: 10 },
  getModel: (type: string) => ({ minAreaWidth: sizes[type], minAreaHeight: sizes[type] }),
};

vi.spyOn(Utils, "isMobile").mockReturnValue(true);

function layOut(controls: BaseControl[], mode: string, alignment: string, size: Point): void {
  const stage = Object.assign(new EventDispatcher(), { stageWidth: size.x, stageHeight: size.y });
  const data = new GamepadData();
  // The class has only a getter for the theme, so a plain assignment would throw; an own property
  // hides the getter and no DeveloperTheme is built through it.
  Object.defineProperty(data, "theme", { value: theme });
  data.initialize("auto", stage as unknown as Stage, controls, mode, alignment);
  new ControlsManager(data).initialize();
}

test.each(["transparent", "bumper", "window"])("all controls are in reach (%s)", (mode) => {
  for (const alignment of ["bottom", "center"]) {
    for (const size of [new Point(568, 320), new Point(320, 568), new Point(1024, 768)]) {
      // The layout writes into the models, so each combination of alignment and size gets new
      // controls.
      const left = [new ControlArrows(), new ControlWheelRotate()];
      const right = [65, 66].map((key) => new ControlButton("right", key));
      layOut([...left, ...right], mode, alignment, size);
      for (const [lower, upper] of [left, right]) {
        const [below, above] = [lower.model.controlBounds, upper.model.controlBounds];
        expect(below.bottom).toBeLessThanOrEqual(size.y);
        // The upper control may touch the lower one but not overlap it; the hundredth of a pixel
        // allows for rounding in fractional sizes.
        expect(above.bottom).toBeLessThanOrEqual(below.y + 0.01);
        expect(above.y).toBeGreaterThanOrEqual(0);
        for (const { model } of [lower, upper]) {
          const { x, y, right: end, width, height } = model.controlBounds;
          expect(x).toBeGreaterThanOrEqual(0);
          expect(end).toBeLessThanOrEqual(size.x);
          // Its middle is its own.
          const taker = [lower, upper].find((control) =>
            control.hitTest(x + width / 2, y + height / 2),
          );
          // find answers the first hit, so the lower control wins where both are hit, and the
          // upper one passes only if its middle is outside the lower one's hit area. If neither is
          // hit, taker is undefined and the check fails too. In bumper mode only the bounds are
          // checked.
          if (mode !== "bumper") expect(taker?.model).toBe(model);
        }
      }
    }
  }
});

test("a column has an end", () => {
  // Seven buttons of 86 add up to 602, more than the stage's height of 538, even before margins.
  const buttons = Array.from({ length: 7 }, () => new ControlButton());
  expect(() => layOut(buttons, "transparent", "bottom", new Point(1024, 538))).toThrow(
    "Too many controls on right side.",
  );
});
