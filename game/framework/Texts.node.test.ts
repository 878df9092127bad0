import { readFileSync } from "node:fs";
import { globSync } from "tinyglobby";
import { afterEach, expect, test } from "vitest";
import { forPointer, type Language, language, Texts } from "./Texts";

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

test("an unknown key is an error", () => {
  expect(() => Texts.T("#toString")).toThrow("toString");
  expect(() => Texts.T("#")).toThrow();
});

const read = (pattern: string): string[] =>
  globSync(pattern).map((file) => readFileSync(file, "utf8"));

test("all texts that levels ask for are there, in both languages", () => {
  const asked = new Set(
    read("assets/levels/part*/*.xml")
      .join()
      .match(/(?<==")#\w+(?=")/g),
  );
  expect(asked.size).toBeGreaterThan(40);
  for (const key of asked) {
    expect(Texts.Text[key.slice(1)]?.filter(Boolean), key).toHaveLength(2);
  }
});

test("no level takes another one's key", () => {
  const keys = read("assets/levels/texts/*.json").flatMap((text) => Object.keys(JSON.parse(text)));
  expect(keys.filter((key, i) => keys.indexOf(key) !== i)).toEqual([]);
});
