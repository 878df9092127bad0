/*
 * Gives a creature a biting clock. While its state is stand or go, a repeating timer sets the clip
 * inside its animation playing, with a bite sound; any other state stops the timer. Between bites
 * that inner clip is held on its first frame by a frame script.
 */
import type { MovieClip } from "zovir/display";
import { TimerEvent } from "zovir/events";
import { register } from "zovir/model";
import { Timer } from "zovir/utils";
import { play } from "../sound/play";
import { Character } from "./Character";
import { CharacterOther } from "./CharacterOther";

/** In milliseconds. */
const HUNGER = 5000;

const CALM: readonly unknown[] = [Character._STAND, Character._GO];

/** Snaps now and then, and eats whoever comes near. */
export class EatingPlant extends CharacterOther {
  override classGeneral = CharacterOther;
  override sndKill = "monster_eat";
  private readonly timerGav = new Timer(HUNGER);

  static {
    register(EatingPlant, "VurArev::EatingPlant");
  }

  get innerMc(): MovieClip | null {
    return this.ani_mc.get_inner_mc();
  }

  private get isCalm(): boolean {
    return CALM.includes(this.state);
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    this.addRemEvList(this.timerGav, TimerEvent.TIMER, this.onTimerGav, on);
    if (!on) this.timerGav.stop();
  }

  protected override statePostReaction(): void {
    super.statePostReaction();
    if (!this.isCalm) {
      this.timerGav.stop();
      return;
    }
    // One that turns round on its way still gets hungry.
    if (CALM.includes(this.prevState)) return;
    // Frame scripts count from 0 but gotoAndPlay from 1, so this is the resting frame. A bite
    // starts at frame 2 to get past it, and ends when the clip loops round to here.
    this.innerMc?.addFrameScript(0, this.stopInner);
    this.stopInner();
    // Coming from a state that is not calm, the plant waits the full 5000 ms before its first
    // bite.
    this.timerGav.reset();
    this.timerGav.start();
  }

  stopInner(): void {
    if (this.isCalm) this.innerMc?.stop();
  }

  onTimerGav(): void {
    if (this.classS === "plant_eat_stone") {
      play("plant_bites1 delay=0.9", this.x);
      play("plant_bites1 delay=0.3", this.x);
    } else play("plant_bites delay=0.5", this.x);
    this.innerMc?.gotoAndPlay(2);
  }
}
