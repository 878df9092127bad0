/*
 * Shows a film while its switch is on and times sounds to its frames. The wing loop runs from
 * switching on until frame 116, or until the switch or the listeners go off. Its handle stays in
 * _wings between calls.
 */
import type { MovieClip } from "zovir/display";
import { register } from "zovir/model";
import { PhysicsMovie } from "../physics/PhysicsMovie";
import { play, playLoop } from "../sound/play";
import type { SoundFabric } from "../sound/SoundFabric";

const KNOCKS: Readonly<Record<number, string>> = { 5: "hit_wood", 12: "hit_smal", 16: "hit_wood" };
const FLIES_OFF = 116;

/** A bird comes for the crate. */
export class AnimBeach3 extends PhysicsMovie {
  private _wings: SoundFabric | null = null;

  static {
    register(AnimBeach3, "VurArev::AnimBeach3");
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    if (!on) this.loop(false);
  }

  override contactMySwitch(on: boolean): void {
    this.myMC.gotoAndStop(on ? 2 : 1);
    this.loop(on);
    if (!on) return;
    // The film is fetched after the jump to frame 2, where it is found. Scripts count frames from
    // 0, so the one for frame 5 is set at 4.
    const film = this.myMC.getChildAt(0) as MovieClip;
    for (const [frame, sound] of Object.entries(KNOCKS)) {
      film.addFrameScript(Number(frame) - 1, () => play(sound));
    }
    film.addFrameScript(FLIES_OFF - 1, () => {
      this.loop(false);
      play("bird_loop offset=0.5 vol=0.7");
    });
  }

  private loop(on: boolean): void {
    this._wings = playLoop(on, this._wings, "bird_loop");
  }
}
