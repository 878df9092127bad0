/*
 * Stays idle until begin is called, which plays the clip from frame 2, starts the earthquake loop
 * and watches the frames for blows. Switching the listeners off ends both the loop and the
 * watching; switching them on starts neither.
 */
import { Event } from "zovir/events";
import { register } from "zovir/model";
import { PhysicsMovie } from "../physics/PhysicsMovie";
import { play, playLoop } from "../sound/play";
import type { SoundFabric } from "../sound/SoundFabric";

/** Frames at which an arm comes down. */
const BOOMS = [27, 45];

/** Sleeps under the level until the very end. */
export class Octopus extends PhysicsMovie {
  private _earthquake: SoundFabric | null = null;
  private _heard = 0;

  static {
    register(Octopus, "VurArev::Octopus");
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    if (on) return;
    this._earthquake = playLoop(false, this._earthquake, "earthquake_sound");
    this.removeEventListener(Event.ENTER_FRAME, this.onBoomSnd);
  }

  begin(): void {
    this.myMC.gotoAndPlay(2);
    this._earthquake = playLoop(true, this._earthquake, "earthquake_sound");
    this.addEventListener(Event.ENTER_FRAME, this.onBoomSnd);
  }

  onBoomSnd(): void {
    const { currentFrame } = this.myMC;
    // A clip can show one frame for several events: if 27 is seen twice, the second is skipped.
    // Frame 45 then replaces it as the last one heard.
    if (currentFrame === this._heard || !BOOMS.includes(currentFrame)) return;
    this._heard = currentFrame;
    play("hit_rock4_stereo vol=1.5", this.x);
  }
}
