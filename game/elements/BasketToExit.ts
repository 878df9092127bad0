/*
 * Runs a lift by who stands on it: contacts keep the set of heroes aboard, and each frame that set
 * decides whether the lift is switched on, before the base class takes its own step.
 */
import { register } from "zovir/model";
import { getTimer } from "zovir/utils";
import { Character } from "../creatures/Character";
import type { Contact } from "../physics/Contact";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import { PhysicsLift } from "./PhysicsLift";

/** In milliseconds: who only hops has not got off. */
const PATIENCE = 500;

/** A lift that runs only while everybody is aboard. */
export class BasketToExit extends PhysicsLift {
  override classGeneral = PhysicsLift;
  private readonly _aboard = new Set<Character>();
  /**
   * Until all have been aboard once, the difference in onEF is Infinity, so the lift stays off.
   */
  private _readyTime = Number.NEGATIVE_INFINITY;

  static {
    register(BasketToExit, "VurArev::BasketToExit");
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    this.setContactListeners(on);
  }

  override onEF(): void {
    const now = getTimer();
    if (this.physWorld.wumbas.every((hero) => this._aboard.has(hero))) this._readyTime = now;
    // If all were last aboard at 10000, it still runs at 10499 and is switched off at 10500.
    this.contactMySwitch(now - this._readyTime < PATIENCE, null);
    super.onEF();
  }

  override onContactMe(other: PhysicsMovie, _contact: Contact, isAdd: boolean): void {
    const character = Character.getChar(other);
    if (!character?.isHero) return;
    if (isAdd) this._aboard.add(character);
    else this._aboard.delete(character);
  }
}
