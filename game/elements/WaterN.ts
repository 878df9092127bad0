/*
 * Plays a stream loop from the element's own place: createMyObject starts it, setEventListeners
 * only stops it, and _stream keeps the handle of the loop between the two.
 */
import { register } from "zovir/model";
import { PhysicsMovie } from "../physics/PhysicsMovie";
import { playLoop } from "../sound/play";
import type { SoundFabric } from "../sound/SoundFabric";

const SOUND = "stream_loop vol=0.5";

/** A brook that one hears. */
export class WaterN extends PhysicsMovie {
  private _stream: SoundFabric | null = null;

  static {
    register(WaterN, "VurArev::WaterN");
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    if (!on) this._stream = playLoop(false, this._stream, SOUND);
  }

  override createMyObject(): void {
    super.createMyObject();
    this._stream = playLoop(true, this._stream, SOUND, this.x);
  }
}
