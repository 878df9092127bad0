/*
 * Keeps a tribe in the heroes' way until five parts have been picked up. The parts of the plan
 * start out invisible; each inventory event fades in the one of its name and is counted. The fifth
 * shows the finished scarecrow and, two seconds later, sets off the flight, which removes the
 * tribe's physics and switches its partner, the exit.
 */
import type { TextEvent } from "zovir/events";
import { register } from "zovir/model";
import { CharacterOther } from "../creatures/CharacterOther";
import { Tweener } from "../framework/Tweener";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import { play, playLoop } from "../sound/play";
import type { SoundFabric } from "../sound/SoundFabric";
import { PhysicsDontTouch } from "./PhysicsDontTouch";

const PARTS = 5;
const SCARECROW = "scarecrow";
const INVENTORY = "inventory";
/** In seconds. */
const [FADE_IN, RISES, FIRE] = [2, 2, 1];

/** The tribe dances around its fire, until the heroes have found all parts of a scarecrow. */
export class Tribe3 extends PhysicsDontTouch {
  override charKillAnimation = "angel";
  override classGeneral = CharacterOther;
  private _plan: PhysicsMovie | null = null;
  private _found = 0;
  private _fire: SoundFabric | null = null;

  static {
    register(Tribe3, "VurArev::Tribe3");
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    // Only the stop belongs here; createMyObject starts the loop.
    if (!on) this.doFireSound(false);
    this.addRemEvList(this.physWorld, INVENTORY, this.onInv, on);
  }

  override createMyObject(): void {
    this._plan = this.need("chuchelo_shema");
    const clip = this._plan?.myMC;
    // Without a plan the count falls back to 0 and nothing is hidden.
    for (let i = 0; i < (clip?.numChildren ?? 0); i++) {
      const part = clip?.getChildAt(i);
      if (part && part.name !== "dotted_line") part.alpha = 0;
    }
    super.createMyObject();
    this.doFireSound(true);
  }

  private doFireSound(on: boolean): void {
    this._fire = playLoop(on, this._fire, "fire_loop", this.x);
  }

  onInv(event: TextEvent): void {
    // An event for the finished scarecrow must not count as one more part.
    if (event.text === SCARECROW) return;
    const part = this._plan?.myMC.getChildByName(event.text);
    if (part) Tweener.add(part, { alpha: 1, time: FADE_IN });
    this._found++;
    if (this._found !== PARTS) return;
    const { lastTookMc } = this.physWorld;
    if (lastTookMc) this.physWorld.showTookItem(SCARECROW, lastTookMc);
    this.funcLater(() => this.flee(), RISES, []);
  }

  private flee(): void {
    this._plan?.hideInReality();
    this.myMC.gotoAndStop(2);
    play("screams delay=0.5 vol=0.8", this.x);
    play("tribe_fall delay=0.6", this.x);
    // The fire is heard for one second more, so it falls silent three seconds after the fifth
    // part.
    this.funcLater(() => this.doFireSound(false), FIRE, []);
    this.removeOnlyPhysics();
    // The tribe bars the way no more.
    this.physWorld.getPairById(this, "exit")?.contactMySwitch(true, null);
  }
}
