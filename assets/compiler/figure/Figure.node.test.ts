/*
 * Tests figures on the real drawings of the heroes. Ready poses are turned into changes and back
 * into matrices, which must agree with those in `rig.json`; ends must keep their places while the
 * body moves; an unknown part must be refused. The motions hold a single pose, so looking at frame
 * 1 is enough.
 */
import { readFileSync } from "node:fs";
import { expect, test } from "vitest";
import type { Matrix } from "../matrix";
import { Figure } from "./Figure";
import { hold, together } from "./motions";

const rig = JSON.parse(
  readFileSync(new URL("../../drawings/heroes/rig.json", import.meta.url), "utf8"),
) as { heroes: Record<string, { poses: Record<string, Record<string, Matrix>> }> };

test.each(["big", "slim", "mini"])("%s takes each ready pose of the rig", (name) => {
  const figure = new Figure(`heroes/${name}`);
  for (const [pose, places] of Object.entries(rig.heroes[name].poses)) {
    const layers = figure.layers(hold(figure.pose(pose)));
    // Parts and layers share an index only while `layers` leaves none out, so each part here needs
    // fills.
    figure.parts.forEach(({ id }, i) => {
      const wanted = places[id].slice(0, 4).some((value) => value !== 0) ? places[id] : null;
      const found = layers[i].at(1)?.matrix ?? null;
      expect(found === null, `${pose} ${id}`).toBe(wanted === null);
      wanted?.forEach((value, k) => {
        // The first four values are factors of scale and turn, where small errors show; the last
        // two are distances and may be further off.
        expect(Math.abs(found![k] - value), `${pose} ${id}`).toBeLessThan(k < 4 ? 0.002 : 0.1);
      });
    });
  }
});

test("hands and feet stay, or go where they are told, while the body leans", () => {
  const figure = new Figure("heroes/slim");
  const from = hold(figure.pose("stand"));
  const leaning = together(from, hold({ body: { x: 9, y: 5, turn: 12 } }));
  // An empty change means "stay", so both feet must not move at all. The hand must end 20 and -30
  // from where `from` has it, not from where the leaning body would carry it.
  const ends = { footF: {}, footN: {}, handF: { x: 20, y: -30, turn: 45 } };
  const before = figure.layers(from);
  const after = figure.layers(leaning, { from, ends: () => ends });
  const placeOf = (layers: typeof before, id: string) =>
    layers[figure.parts.findIndex((part) => part.id === id)].at(1)!.matrix.slice(4);
  const rounded = (values: readonly number[]) => values.map((value) => Math.round(value * 100));
  for (const [id, { x = 0, y = 0 }] of Object.entries<{ x?: number; y?: number }>(ends)) {
    const [left, top] = placeOf(before, id);
    expect(rounded(placeOf(after, id)), id).toEqual(rounded([left + x, top + y]));
  }
  // Makes sure that the body did move, or the ends would have stayed for no reason.
  expect(placeOf(after, "body")).not.toEqual(placeOf(before, "body"));
});

test("a clip that names a part which the drawing has lost is refused", () => {
  const figure = new Figure("heroes/mini");
  expect(() => figure.layers(undefined, { only: ["body", "tail"] })).toThrow('no part "tail"');
});
