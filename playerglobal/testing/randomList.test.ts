import { beforeAll, expect, test } from "vitest";
import { loadDeviceFonts } from "../text/testing";
import { compareList } from "./randomList";

beforeAll(loadDeviceFonts);

// `compareLists.ts` looks for the steps that matter, and draws thousands.
test("what is kept from frame to frame never shows", () => {
  const seeds = [1090, 5011, 5019, 5026, 5033, 5055, 5075, 5082, 10779, 22858];
  expect(seeds.filter((seed) => compareList(seed) !== null)).toEqual([]);
});
