/*
 * Checks how texts are looked up and fitted to mouse or finger, then checks the level files
 * themselves. The last two tests read the assets from disk, so they fail when a level asks for a
 * text that is absent or two files share a key.
 */
import { readFileSync } from "node:fs";
import { globSync } from "tinyglobby";
import { afterEach, expect, test } from "vitest";
import { forPointer, type Language, language, Texts } from "./Texts";

// The language is shared by the whole module, so a test that sets French would change the next
// ones.
afterEach(() => {
  language.current = "en";
});

test.each<[Language, string, string]>([
  ["en", "Clickety", "Clickety"],
  ["en", "#click", "Click"],
  ["fr", "#click", "Clique"],
  ["fr", "click", "click"],
  ["fr", "#jump1", "Attend,__et_saute!"],
  ["fr", "#exit1", "La_sortie!"],
])("in %s %s reads %s", (code, text, expected) => {
  language.current = code;
  expect(Texts.T(text)).toBe(expected);
});

// Only whole words are changed, which is why "Tapestry" stays.
test.each([
  ["Tap Mini, then tap beside him", "Click Mini, then click beside him"],
  ["{Touche|Clique sur} un ami", "Clique sur un ami"],
  ["Tapestry", "Tapestry"],
])("with a mouse, %s reads %s", (text, expected) => {
  expect(forPointer(text, false)).toBe(expected);
});

test("a finger taps", () => {
  expect(forPointer("Click, {touche|clique}", true)).toBe("Tap, touche");
});

// "toString" is inherited by every plain object, so a lookup that ignored ownership would find it.
// A lone "#" asks for the empty key.
test("an unknown key is an error", () => {
  expect(() => Texts.T("#toString")).toThrow("toString");
  expect(() => Texts.T("#")).toThrow();
});

const read = (pattern: string): string[] =>
  globSync(pattern).map((file) => readFileSync(file, "utf8"));

/** What friends can say: it stays, whether one of the levels asks for it now or not. */
const COMMON = `
  exit1 jump1 activ1 go1 break1 esc1 push1 selectOne2 act2 selectSlim2 sleep2 takeKey2
  upstairs3 throwDown3 throwUp3 selectSmall3 notSleep3 really3 remote4 lets4 activate5 danger5
  jump5 caterp5 drop6 bottleneck6 tipsOnOff what7 turtle7 hollow7 worm8 mad8 overload9 drop9
  mush9 fruits10 wheel10 rotate10 throwDown10 touch10 weFind10 climbFly11 frog11 spider11
  help12 big12 whoFirst13 isGood14 help15 bird16 click target climb`;

test("all texts that levels may ask for are there, in both languages", () => {
  const asked = read("assets/levels/part*/*.xml")
    .join()
    .match(/(?<==")#\w+(?=")/g)!;
  // Guards against a pattern that matches too few files, which would leave the loop with little to
  // check.
  expect(asked.length).toBeGreaterThan(40);
  for (const key of new Set([...COMMON.match(/\w+/g)!, ...asked.map((text) => text.slice(1))])) {
    // Empty strings are dropped before counting, so a text with a blank translation has length 1
    // and fails.
    expect(Texts.Text[key]?.filter(Boolean), key).toHaveLength(2);
  }
});

test("no level takes another one's key", () => {
  const keys = read("assets/levels/texts/*.json").flatMap((text) => Object.keys(JSON.parse(text)));
  // Keeps each key that already stood earlier in the list: a, b, a gives a. Texts merges the files
  // with Object.assign, where a repeated key would silently replace the first text.
  expect(keys.filter((key, i) => keys.indexOf(key) !== i)).toEqual([]);
});
