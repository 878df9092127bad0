import { Event } from "../../events/Event";
import { scheduler } from "../../kernel/async";
import { device } from "../../kernel/system/device";
import { SoundMixer } from "../../media/SoundMixer";
import { setPublicScope } from "../engine/dirty";
import type { Stage } from "../Stage";

const MUTED = 1;

/** While the page is hidden nothing moves: neither frames nor timers nor sound. */
export function onVisibilityCheck(stage: Stage, isHidden: boolean): void {
  stage.__windowHidden = isHidden;
  if (isHidden === stage.__stageHidden) return;
  setPublicScope(1);
  stage.__stageHidden = isHidden;
  if (isHidden) {
    stage.__forceMouseUp();
    stage.__setFocus(null, false);
  }
  if (device.mobile) {
    stage.__dispatch(new Event(isHidden ? Event.DEACTIVATE : Event.ACTIVATE));
  }
  if (isHidden) stage.__panel?.close(false);
  SoundMixer.__setMute(isHidden || stage.__panel?.getSavedState("sound") === MUTED);
  if (isHidden) scheduler.pause();
  else scheduler.resume();
}
