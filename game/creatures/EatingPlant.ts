import type { MovieClip } from "zovir/display";
import { TimerEvent } from "zovir/events";
import { register } from "zovir/model";
import { Timer } from "zovir/utils";
import type { CharacterHero } from "../heroes/CharacterHero";
import { play } from "../sound/play";
import { Character } from "./Character";
import { CharacterOther } from "./CharacterOther";

/** In milliseconds. */
const HUNGER = 5000;

/** In pixels, to each side. */
const NECK = 24;

/** Snaps now and then, and eats whoever comes near. */
export class EatingPlant extends CharacterOther {
  override classGeneral = CharacterOther;
  override sndKill = "monster_eat";
  /** In pixels over the plant's middle: so high it snatches heroes who jump over it. */
  reach = 0;
  override objInfoParams: string[] = [...this.objInfoParams, "reach"];
  private readonly timerGav = new Timer(HUNGER);

  static {
    register(EatingPlant, "VurArev::EatingPlant");
  }

  get innerMc(): MovieClip | null {
    return this.ani_mc.get_inner_mc();
  }

  private get isCalm(): boolean {
    return this.state === Character._STAND || this.state === Character._GO;
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    this.addRemEvList(this.timerGav, TimerEvent.TIMER, this.onTimerGav, on);
    if (!on) this.timerGav.stop();
  }

  override onEF(): void {
    super.onEF();
    if (this.killed || this.killedHero) return;
    const prey = this.physWorld.wumbas.find((hero) => this.isOverhead(hero));
    if (prey) this.touch(prey);
  }

  private isOverhead({ x, y }: CharacterHero): boolean {
    return Math.abs(x - this.x) < NECK && y < this.y && y > this.y - this.reach;
  }

  protected override statePostReaction(): void {
    super.statePostReaction();
    if (!this.isCalm) {
      this.timerGav.stop();
      return;
    }
    this.innerMc?.addFrameScript(0, this.stopInner);
    this.stopInner();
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
