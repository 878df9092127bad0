/*
 * Each frame the lake tests positions against its own bounding box: characters that are not heroes
 * die there, and the stone looked up at creation splashes once. A timer starts the bubbling sound
 * again and again, and the latest handle is kept so that it can be stopped.
 */
import { Event, TimerEvent } from "zovir/events";
import { register } from "zovir/model";
import { Timer } from "zovir/utils";
import { Character } from "../creatures/Character";
import { theGame } from "../framework/theGame";
import { GameSettings } from "../physics/GameSettings";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import { play } from "../sound/play";
import type { SoundFabric } from "../sound/SoundFabric";
import { PhysicsDontTouch } from "./PhysicsDontTouch";

/** As long as the sound, in milliseconds. */
const BUBBLES = 10_875;

/** A lake: heroes walk on its ground, creatures drown, a stone splashes. */
export class PhysicsWater2 extends PhysicsDontTouch {
  override collideMyBits: number = GameSettings.BITS_WATER2;
  override collideMaskBits: number = GameSettings.BITS_CHAR;
  private readonly timerBulbs = new Timer(BUBBLES);
  private _bubbles: SoundFabric | null = null;
  private _stone: PhysicsMovie | null = null;

  static {
    register(PhysicsWater2, "VurArev.MyPhysics::PhysicsWater2");
  }

  override get hurts(): boolean {
    return false;
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    this.addRemTimer(this.timerBulbs, TimerEvent.TIMER, this.onTimerBulbs, on, true);
    this.addRemEvList(this, Event.ENTER_FRAME, this.onEF, on);
    // The timer only starts sounds, so one that is still running when the listeners go off has to
    // be stopped here.
    if (on || !this._bubbles) return;
    theGame.current?._stopSound(this._bubbles, false);
    this._bubbles = null;
  }

  override createMyObject(): void {
    super.createMyObject();
    this._stone = this.physWorld.getPairById(null, "stone");
    // The timer first fires after 10.875 seconds; without this call the lake would be silent until
    // then.
    this.onTimerBulbs();
  }

  onTimerBulbs(): void {
    this._bubbles = play("water_bulbs", this.x);
  }

  onEF(): void {
    // Has to come before the stone is looked at, since the return below is taken in every frame
    // once the stone has splashed.
    this.drown();
    const stone = this._stone;
    if (!stone || !this.holds(stone)) return;
    play("rock_fall_water", stone.x);
    this._stone = null;
  }

  /** It has no picture of its own that could be hit. */
  private holds({ x, y }: PhysicsMovie): boolean {
    return this.getBounds(this.parent).contains(x, y);
  }

  /** Its body meets heroes only, so creatures are looked for. */
  private drown(): void {
    for (const creature of this.physWorld.getInherited(Character)) {
      // Without the test for killed, die would be called again each frame on a body lying in the
      // water.
      if (creature.isHero || creature.killed) continue;
      if (this.holds(creature)) creature.die(this);
    }
  }

  override onContactChar(character: Character): void {
    if (!character.isHero) character.die(this);
  }
}
