/*
 * Runs a film of a face in a bush, with rustling, and sends it back to its start when a hero
 * touches the element. The face shows itself once, as soon as the element is built.
 */
import type { MovieClip } from "zovir/display";
import { Event } from "zovir/events";
import { register } from "zovir/model";
import { PhysicsMovie } from "../physics/PhysicsMovie";
import { play } from "../sound/play";

/** Frames of his film. */
const [HIDES, SHOWS, WATCHES] = [1, 125, 140];

/** Looks out of a bush, as long as nobody comes. */
export class Stranger extends PhysicsMovie {
  private _film: MovieClip | null = null;

  static {
    register(Stranger, "VurArev::Stranger");
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    this.addRemEvList(this, Event.ENTER_FRAME, this.onEF, on);
  }

  override createMyObject(): void {
    super.createMyObject();
    this._film = this.myMC.getChildAt(0) as MovieClip;
    this.showFace(true);
  }

  showFace(show: boolean): void {
    this._film?.gotoAndPlay(show ? SHOWS : HIDES);
    const sounds = show
      ? ["bush_sound delay=0.5"]
      : ["bush_sound delay=0.7", "bush_sound delay=5.6"];
    for (const sound of sounds) play(sound, this.x);
  }

  onEF(): void {
    // A hero counts only from frame 140 on, 15 frames after the face begins to show. Hiding goes
    // back to frame 1, so it isn't started anew in each frame he stays.
    if (!this._film || this._film.currentFrame < WATCHES) return;
    if (this.physWorld.wumbas.some((hero) => this.hitTestObject(hero.myMC))) this.showFace(false);
  }
}
