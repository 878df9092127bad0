/*
 * Checks which text the error screen shows for different errors and settings, and that showing it
 * clears the parent and logs the error.
 */
import { afterEach, expect, test, vi } from "vitest";
import { getErrorHTMLText, showErrorScreen } from "./errorScreen";
import { Error } from "./errors/Error";
import { settings } from "./settings";

const parent = document.createElement("div");
const textFor = (error: unknown): string | null => {
  // Parsing the markup and reading its text back gives what a player would see, so markup within a
  // message must arrive escaped.
  parent.innerHTML = getErrorHTMLText(error);
  return parent.textContent;
};

afterEach(() => {
  // The first test turns `release` off in settings that the whole module shares.
  settings.release = true;
  vi.restoreAllMocks();
});

test("players see the default message, unless the error is meant for them", () => {
  const usual = "Requires a modern browser to run the application.";
  expect(textFor(new Error("secret", 1))).toBe(usual);
  expect(textFor(undefined)).toBe(usual);
  expect(textFor(new Error("No space left.", 3710))).toBe("No space left.");
  expect(textFor("<b>&amp;</b>")).toBe("<b>&amp;</b>");
  settings.release = false;
  // Outside release the stack trace is shown, hence this file's name in it.
  expect(textFor(new Error("broken", 1))).toMatch(/broken[\s\S]*errorScreen\.test/);
});

test("the screen replaces the program and the error is logged", () => {
  const log = vi.spyOn(console, "error").mockImplementation(() => {});
  parent.innerHTML = "<canvas></canvas>";
  showErrorScreen(parent, new globalThis.TypeError("broken"));
  expect(parent.querySelector("canvas")).toBeNull();
  expect(log.mock.lastCall?.[0]).toContain("broken");
});
