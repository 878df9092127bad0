/*
 * Checks that scores saved by background are carried over to level numbers, for a publisher whose
 * attempts replace each other and one whose attempts add up. The settings are shared, so the
 * branding is put back after each test.
 */
import { afterEach, expect, test } from "vitest";
import type { Saver } from "../progress/Saver";
import { settings } from "../settings";
import { SponsorScores } from "./SponsorScores";

const { sponsorBranding } = settings;
afterEach(() => {
  settings.sponsorBranding = sponsorBranding;
});

/** A saved game. */
function saverOf(data: Record<string, unknown>): Saver {
  return {
    getData: (key: string, otherwise: unknown) => data[key] ?? otherwise,
    setData: (key: string, value: unknown) => {
      data[key] = value;
    },
  } as never;
}

test.each([
  { sponsor: "plinkar", key: "plinkarScores", score: 670 },
  { sponsor: "Brelmoor", key: "BrelmoorScores", score: 770 },
])("$sponsor's scores are those of levels, also where two share a background", (publisher) => {
  const { sponsor, key, score } = publisher;
  settings.sponsorBranding = { ...sponsorBranding, sponsor } as never;
  // Stored by the background, which level 4 had then.
  const data: Record<string, unknown> = { [key]: { 12: 100 } };
  const scores = new SponsorScores(saverOf(data), (frame) => (frame === 12 ? 4 : 0));
  const win = (level: number): void =>
    scores.onWin(30, { levelFrame: 12, level, levelsDone: level, shownLevel: level });
  // 30 seconds give 700 - 30 = 670. Level 5 has no score yet; level 4 brings 100, which plinkar
  // replaces with 670 and Brelmoor raises to 770.
  win(5);
  expect(data[`${key}ByLevel`]).toEqual({ 4: 100, 5: 670 });
  win(4);
  expect(data[`${key}ByLevel`]).toEqual({ 4: score, 5: 670 });
});
