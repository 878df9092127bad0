import { addReloadButton, noteLoss } from "../../gpu/graphicsOff";
import { makeErrorScreen } from "../../kernel/errorScreen";
import { logError } from "../../kernel/log";
import { SoundMixer } from "../../media/SoundMixer";
import type { Stage } from "../Stage";

const MESSAGE = "The device has stopped the game's graphics. Your progress is saved.";

/** Browsers take a page's graphics away for good, so the game can only start anew. */
export function showReloadScreen(stage: Stage): void {
  logError("The GPU context of the stage was lost.");
  noteLoss();
  stage.__stop();
  SoundMixer.__setMute(true);
  const parent = stage.body?.parentElement;
  if (!parent) return;
  parent.replaceChildren(makeErrorScreen(MESSAGE));
  addReloadButton(parent, "Continue");
}
