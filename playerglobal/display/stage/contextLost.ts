import { getErrorHTMLText } from "../../kernel/errorScreen";
import { logError } from "../../kernel/log";
import { SoundMixer } from "../../media/SoundMixer";
import type { Stage } from "../Stage";

const MESSAGE = "The device has stopped the game's graphics. Your progress is saved.";

/** Browsers take a page's graphics away for good, so the game can only start anew. */
export function showReloadScreen(stage: Stage): void {
  logError("The GPU context of the stage was lost.");
  stage.__stop();
  SoundMixer.__setMute(true);
  const parent = stage.body?.parentElement;
  if (!parent) return;
  parent.innerHTML = getErrorHTMLText(MESSAGE);
  const button = document.createElement("button");
  button.textContent = "Continue";
  button.style.cssText = "display:block;margin:1em auto;padding:0.5em 1.5em;font:inherit";
  button.addEventListener("click", () => location.reload());
  parent.querySelector("h1, h2")!.append(button);
}
