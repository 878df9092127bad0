import { getLocalStorage } from "../kernel/storage";

/*
 * When the graphics process of a browser has crashed, the page loses its pictures, and browsers
 * refuse new ones to it for about two minutes: loading the page anew does not help until then.
 */

const KEY = "graphicsLost";
/** In milliseconds. */
const LONGEST_REFUSAL = 300_000;
const PAUSE = 5000;

export function noteLoss(): void {
  try {
    getLocalStorage().setItem(KEY, String(Date.now()));
  } catch {
    // Then the next start takes the browser for one without graphics.
  }
}

/** Whether a refusal may come from a crash, and then pass. */
export function wasLostLately(): boolean {
  try {
    const age = Date.now() - Number(getLocalStorage().getItem(KEY));
    return age >= 0 && age < LONGEST_REFUSAL;
  } catch {
    return false;
  }
}

function isRefused(): boolean {
  const canvas = document.createElement("canvas");
  const gl = canvas.getContext("webgl2") ?? canvas.getContext("webgl");
  gl?.getExtension("WEBGL_lose_context")?.loseContext();
  return gl === null;
}

export function addReloadButton(screen: Element, label: string): void {
  const button = document.createElement("button");
  button.textContent = label;
  button.style.cssText = "display:block;margin:1em auto;padding:0.5em 1.5em;font:inherit";
  button.addEventListener("click", () => location.reload());
  screen.querySelector("h1, h2")!.append(button);
}

/** Loads the page anew as soon as the browser gives it graphics again, if that is what it lacks. */
export function awaitGraphics(screen: Element): void {
  if (!wasLostLately() || !isRefused()) return;
  addReloadButton(screen, "Try again");
  const timer = setInterval(() => {
    if (isRefused()) return;
    clearInterval(timer);
    location.reload();
  }, PAUSE);
}
