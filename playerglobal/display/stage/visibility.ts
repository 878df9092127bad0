import { Event } from "../../events/Event";
import { device } from "../../kernel/system/device";
import { holdSound } from "../../media/audioContext";
import { SoundMixer } from "../../media/SoundMixer";
import type { Stage } from "../Stage";

const MUTED = 1;

/** While the page is hidden nothing moves: neither frames nor timers nor sound. */
export function setHidden(stage: Stage, isHidden: boolean): void {
  const { _clock: clock, __panel: panel } = stage;
  if (isHidden === clock.isPaused) return;
  if (isHidden) {
    clock.isPaused = true;
    stage._pointer.letGo();
    stage._keys.letGo();
    stage._focus.set(null, false);
    panel?.close(false);
  }
  if (device.mobile) {
    stage.__dispatch(new Event(isHidden ? Event.DEACTIVATE : Event.ACTIVATE));
  }
  SoundMixer.__setMute(isHidden || panel?.getSavedState("sound") === MUTED);
  if (!isHidden) clock.isPaused = false;
  holdSound(isHidden || clock.isResting);
}

/** While something else has the player's attention; what goes on is to be seen behind it. */
export function setResting(stage: Stage, isResting: boolean): void {
  const { _clock: clock } = stage;
  if (isResting === clock.isResting) return;
  if (isResting) {
    stage._pointer.letGo();
    stage._keys.letGo();
  }
  clock.isResting = isResting;
  holdSound(isResting || clock.isPaused);
}
