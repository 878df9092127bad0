import type { MovieClip } from "zovir/display";
import { Event } from "zovir/events";
import { register } from "zovir/model";
import comicSounds from "../../assets/libraries/comicSounds.json";
import { language } from "../framework/Texts";
import { theGame } from "../framework/theGame";
import { PhysicsMovie } from "../physics/PhysicsMovie";
import { play } from "../sound/play";
import type { SoundFabric } from "../sound/SoundFabric";

/** The music fades over so many frames before the last one, and as many seconds. */
const FADE = { frames: 72, seconds: 3 };

/** By symbol and frame. */
const SOUNDS: Readonly<Record<string, Readonly<Record<string, string>>>> = comicSounds;

/** A comic: a film that wins its level by its last frame. */
export class Mult extends PhysicsMovie {
  /** The child that holds the film, when the clip itself does not. */
  mc = "";
  override objInfoParams: string[] = ["mc"];
  /** The last picture stays until the player presses it. */
  waits = false;
  framesMc!: MovieClip;
  private _sounds: SoundFabric[] = [];
  private _heardFrame = 0;

  static {
    register(Mult, "VurArev::Mult");
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    this.addRemEvList(this, Event.EXIT_FRAME, this.onFilmFrame, on);
    if (on) return;
    this.stopMult();
    this.addRemWaitingEnd(this.framesMc, this.onEndMult, false);
  }

  override createMyObject(): void {
    super.createMyObject();
    // What is written in it stands there once for each language.
    this.look = language.current;
    const inner = this.mc && this.mc !== "0" ? this.myMC.getChildByName(this.mc) : null;
    this.framesMc = (inner ?? this.myMC) as MovieClip;
    this.framesMc.gotoAndPlay(1);
    this.addRemWaitingEnd(this.framesMc, this.onEndMult, true);
  }

  onFilmFrame(): void {
    const { currentFrame, totalFrames } = this.framesMc;
    if (currentFrame === this._heardFrame) return;
    this._heardFrame = currentFrame;
    const request = SOUNDS[`el_${this.classS}`]?.[currentFrame];
    const sound = request ? play(request) : null;
    if (sound) this._sounds.push(sound);
    const isEnding = currentFrame === totalFrames - FADE.frames;
    if (isEnding && !this.waits) theGame.current?.musicFadeOut(FADE.seconds);
  }

  /** The last picture stays while the level is looked at. */
  onEndMult(): void {
    this.framesMc.stop();
    if (!this.waits) this.physWorld.onCompleteLevel();
  }

  get state(): "playing" | "over" {
    return this.framesMc.currentFrame === this.framesMc.totalFrames ? "over" : "playing";
  }

  override mouseDown(): void {
    if (!this.waits || this.state === "playing") super.mouseDown();
    else {
      // Another press would begin the way out anew.
      this.setMouseEnbl(false);
      this.physWorld.fadeOutExit(true);
    }
  }

  /** All stands still, and nothing is heard any more. */
  stopMult(): void {
    this.framesMc.stop();
    this.removeEventListener(Event.EXIT_FRAME, this.onFilmFrame);
    for (const sound of this._sounds) theGame.current?._stopSound(sound, false);
    this._sounds = [];
  }
}
