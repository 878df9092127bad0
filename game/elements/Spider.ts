/*
 * Drops the spider when a character or a small stone touches it, and makes the frog paired with it
 * jump. The pair is looked up once, when the spider is built; without a frog it still drops.
 */
import type { MovieClip } from "zovir/display";
import { register } from "zovir/model";
import type { Character } from "../creatures/Character";
import { Frog } from "../creatures/Frog";
import type { Contact } from "../physics/Contact";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import { PhysicsDontTouch } from "./PhysicsDontTouch";

/** Hangs on its thread; whoever disturbs it makes it drop, and frightens its frog. */
export class Spider extends PhysicsDontTouch {
  private _isMoving = false;
  private _frog: Frog | null = null;

  static {
    register(Spider, "VurArev::Spider");
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    this.setContactListeners(on);
  }

  override createMyObject(): void {
    super.createMyObject();
    const partners = this.physWorld.getPairsById(this);
    this._frog = partners.find((one): one is Frog => one instanceof Frog) ?? null;
  }

  override onContactMe(other: PhysicsMovie): void {
    if (other.classS === "small_stone") this.drop();
  }

  override onContactChar(character: Character, contact: Contact, isAdd: boolean): void {
    super.onContactChar(character, contact, isAdd);
    this.drop();
  }

  private drop(): void {
    // A touch during the fall changes nothing, so the frog is startled once for each drop.
    if (this._isMoving) return;
    this._isMoving = true;
    this.myMC.gotoAndStop(2);
    const film = this.myMC.getChildByName("in_mc") as MovieClip;
    // Frame scripts count from 0: a film of 20 frames has its last at 19. The script there takes
    // itself off, and the next drop sets a new one.
    const last = film.totalFrames - 1;
    film.addFrameScript(last, () => {
      film.addFrameScript(last, null);
      this._isMoving = false;
      this.myMC.gotoAndStop(1);
    });
    // Not within the step of the physics that brought the stone: it would undo the leap.
    this.funcLater(() => this._frog?.jumpNow(), 0, []);
  }
}
