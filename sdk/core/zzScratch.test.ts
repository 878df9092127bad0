/*
 * Fails at each run, as its title says: `typeof` never yields "nothing".
 */
import { expect, test } from "vitest";
import { Sdk } from "./Sdk";

test("fails in line 5", () => {
  expect(typeof Sdk).toBe("nothing");
});
