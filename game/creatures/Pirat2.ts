import { register } from "zovir/model";
import type { CharacterHero } from "../heroes/CharacterHero";
import { playLoop } from "../sound/play";
import type { SoundFabric } from "../sound/SoundFabric";
import { CharacterOther } from "./CharacterOther";

const SNORE = "snore_loop vol=0.7";

/** Snores, until somebody comes too near. */
export class Pirat2 extends CharacterOther {
  override classGeneral = CharacterOther;
  private _snore: SoundFabric | null = null;

  static {
    register(Pirat2, "VurArev::Pirat2");
  }

  override createMyObject(): void {
    super.createMyObject();
    this._snore = playLoop(true, this._snore, SNORE, this.x);
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    if (!on) this._snore = playLoop(false, this._snore, SNORE);
  }

  override afterCatch(hero: CharacterHero): void {
    this._snore = playLoop(false, this._snore, SNORE);
    if (hero.x <= this.x) this.myMC.scaleX *= -1;
  }
}
