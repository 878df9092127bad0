import { Point } from "zovir/geom";
import { register } from "zovir/model";
import type { Tip } from "../elements/Tip";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import { play, playLoop } from "../sound/play";
import type { SoundFabric } from "../sound/SoundFabric";
import { Character } from "./Character";
import { CharacterOther } from "./CharacterOther";

/** In metres per second. */
const FALLS = 10;
/** From the top of his rock to its foot, in pixels. */
const LEAP = { x: 73, y: 168 };
const BESIDE = 70;

/** Sits high up, until his fruit falls; then he goes after it, eats, and bothers nobody any more. */
export class CharToFruit extends CharacterOther {
  override classGeneral = CharacterOther;
  override choosesContacts = true;
  private _fruit: PhysicsMovie | null = null;
  private _hasLeft = false;
  private _walk: SoundFabric | null = null;

  static {
    register(CharToFruit, "VurArev::CharToFruit");
  }

  constructor(type: string) {
    super(type);
    this.animParams.jumpOff = { cycled: false, stopEnd: true };
  }

  override createMyObject(): void {
    super.createMyObject();
    this._fruit = this.need("fruit");
  }

  /** He steps over it and eats it from behind; else he would push it ahead of him for ever. */
  override ShouldCollide(other: PhysicsMovie): boolean {
    return other !== this._fruit;
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    if (!on) this.stepSounds(false);
  }

  override onEF(): void {
    super.onEF();
    const fruit = this._fruit;
    if (this._hasLeft || !fruit || fruit.velocityY <= FALLS) return;
    this._hasLeft = true;
    this.showAnimation("jumpOff");
    play("tribe_fall delay=1.0", this.x);
    this.scaleX = fruit.x > this.x ? 1 : -1;
  }

  protected override onEndAnim(): void {
    super.onEndAnim();
    if (this.shownAnimation === "jumpOff") {
      this.setPos({ x: this.x + LEAP.x * this.scaleX, y: this.y + LEAP.y });
      this.gotoFruit();
    } else if (this.shownAnimation === Character._GO) this.gotoFruit();
  }

  private gotoFruit(): void {
    if (!this._fruit) return;
    this.go(new Point(this._fruit.x + BESIDE, this._fruit.y));
    this.stepSounds(true);
  }

  private stepSounds(on: boolean): void {
    this._walk = playLoop(on, this._walk, "tribe_step_loop", this.x);
  }

  protected override statePostReaction(): void {
    if (!this.isGoing) this.stepSounds(false);
    if (!this.isStanding || !this._hasLeft) return;
    this._fruit?.removeOnlyPhysics();
    this._fruit?.hideInReality();
    this.stopPhysicsGo();
    this.putToSleep();
    this.scaleX = -1;
    this.state = CharacterOther._EAT;
    play("tribe_lick delay=0.1", this.x);
    play("tribe_eat delay=0.9", this.x);
    play("tribe_lick delay=2.4", this.x);
    (this.physWorld.getPairById(this, "tip") as Tip | null)?.show(true);
  }
}
