/*
 * Reads each SVG of the backgrounds folder as a figure and checks fill by fill that whatever is
 * cut off upright at its sides reaches far beyond the page.
 */
import { readdirSync } from "node:fs";
import { join } from "node:path";
import { expect, test } from "vitest";
import { Figure } from "../../../compiler/figure/Figure";
import { picture } from "../../../compiler/pictures";
import { around, pointsOf } from "../../../compiler/sizes";

const FOLDER = join(import.meta.dirname, "../../../drawings/backgrounds");
const names = readdirSync(FOLDER).filter((name) => name.endsWith(".svg"));

test.each(names)("hills and seas of %s end outside the widest pages", (name) => {
  const { fills } = picture(...new Figure(`backgrounds/${name.slice(0, -4)}`).layers());
  for (const fill of fills) {
    const points = pointsOf({ fills: [fill] });
    const [left, , right, bottom] = around(points)!;
    // That is seen on upright pages alone.
    if (bottom < 0) continue;
    // Rocks and clouds have no upright ends, and may end before.
    const isCut = points.filter(([x]) => x - left < 0.1 || right - x < 0.1).length >= 4;
    // Fills that do not span the page from 0 to 650 are not judged. The others need 270 more on
    // either side, as 650 + 270 = 920.
    if (left > 0 || right < 650 || !isCut) continue;
    expect(left).toBeLessThan(-270);
    expect(right).toBeGreaterThan(920);
  }
});
