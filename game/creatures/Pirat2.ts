/*
 * Adds a snoring loop to a creature, started once it has been created. Catching a hero, dying or
 * losing its listeners each end the loop, all through one method that keeps the sound's handle.
 */
import { register } from "zovir/model";
import type { CharacterHero } from "../heroes/CharacterHero";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import { playLoop } from "../sound/play";
import type { SoundFabric } from "../sound/SoundFabric";
import { CharacterOther } from "./CharacterOther";

const SNORE = "snore_loop vol=0.7";

/** Snores, until somebody comes too near or beats him. */
export class Pirat2 extends CharacterOther {
  override classGeneral = CharacterOther;
  private _snore: SoundFabric | null = null;

  static {
    register(Pirat2, "VurArev::Pirat2");
  }

  override createMyObject(): void {
    super.createMyObject();
    this.snore(true);
  }

  private snore(on: boolean): void {
    this._snore = playLoop(on, this._snore, SNORE, this.x);
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    if (!on) this.snore(false);
  }

  override die(killer: PhysicsMovie): void {
    super.die(killer);
    this.snore(false);
  }

  override afterCatch(hero: CharacterHero): void {
    this.snore(false);
    // Mirrors the clip for a hero to the left or at the same x: with the pirate at 320, a hero at
    // 300 or 320 turns him, one at 340 does not.
    if (hero.x <= this.x) this.myMC.scaleX *= -1;
  }
}
