import type { Error } from "./errors/Error";
import { logError } from "./log";
import { settings } from "./settings";
import { device } from "./system/device";
import { e2e } from "./thrown";

const DEFAULT_MESSAGE = "Requires a modern browser to run the application.";

/** The number of errors whose own text is meant for players. */
export const TOLD_TO_PLAYERS = 3710;

/** What takes over when the program cannot go on; start-up fills it. Until then errors are logged. */
export const fatalErrorHook: { current: ((error: unknown) => void) | null } = { current: null };

/** Ends the program with a message in its place. */
export function failFatally(error: unknown): void {
  if (fatalErrorHook.current) fatalErrorHook.current(error);
  else logThrown(error);
}

/** Puts the error screen in place of all that the element holds, and logs the error. */
export function showErrorScreen(parent: Element | null, error: unknown): void {
  parent?.replaceChildren(makeErrorScreen(error));
  logThrown(error);
}

function logThrown(error: unknown): void {
  logError(typeof error === "string" ? error : e2e(error).getStackTrace());
}

export function getErrorHTMLText(error: unknown): string {
  return makeErrorScreen(error).outerHTML;
}

/** Many pages allow styles that a script sets, but none in markup. */
export function makeErrorScreen(error: unknown): HTMLElement {
  const screen = document.createElement("div");
  screen.style.cssText =
    "position:fixed;top:0;left:0;width:100%;height:100%;display:flex;align-items:center;" +
    "background:linear-gradient(to bottom right,white,#9fdcf0)";
  const heading = document.createElement(settings.release ? "h1" : "h2");
  heading.style.cssText = "width:80%;margin-left:10%;text-align:center;color:#2b1b4d";
  heading.style.fontFamily = device.font;
  heading.textContent = messageFor(error);
  screen.append(heading);
  return screen;
}

function messageFor(thrown: unknown): string {
  if (typeof thrown === "string") return thrown;
  if (typeof thrown !== "object" || thrown === null) return DEFAULT_MESSAGE;
  const error = e2e(thrown) as Error & { text?: string };
  if (!settings.release || settings.debug) return error.getStackTrace();
  if (error.errorID !== TOLD_TO_PLAYERS) return DEFAULT_MESSAGE;
  return error.message || error.text || DEFAULT_MESSAGE;
}
