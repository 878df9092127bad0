/*
 * Swaps one body for another in two steps. The first touch takes the old body away and shows the
 * second frame; the new body waits until onTimerDeleteShapes, with _isBreaking marking the gap
 * between the two.
 */
import type { MovieClip } from "zovir/display";
import { register } from "zovir/model";
import type { Contact } from "../physics/Contact";
import { PhysicsMovie } from "../physics/PhysicsMovie";
import { play } from "../sound/play";

/** Breaks at the first touch. What is left has a body of its own, from the clip's second frame. */
export class PhysicsMorph extends PhysicsMovie {
  protected soundCrack = "wood_crack";
  protected isWhole = true;
  /** What is left has no body yet. */
  private _isBreaking = false;

  static {
    register(PhysicsMorph, "VurArev.MyPhysics::PhysicsMorph");
  }

  constructor(id: string) {
    super(id);
    this.inner?.stop();
  }

  get state(): "whole" | "broken" {
    return this.isWhole ? "whole" : "broken";
  }

  override get brittle(): boolean {
    return this.isWhole;
  }

  private get inner(): MovieClip | null {
    return this.myMC.getChildByName("in_mc") as MovieClip | null;
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    this.setContactListeners(on);
  }

  override onContactMe(_other: PhysicsMovie, _contact: Contact, _isAdd: boolean): void {
    this.break();
  }

  break(): void {
    // Later touches end here, so it breaks and sounds once.
    if (!this.isWhole) return;
    this.isWhole = false;
    this._isBreaking = true;
    this.myMC.gotoAndStop(2);
    this.removeOnlyPhysics();
    const { inner } = this;
    inner?.gotoAndPlay(2);
    // Frame scripts count from 0: with 12 frames this one sits on 11, the last, and keeps the clip
    // from starting over.
    inner?.addFrameScript(inner.totalFrames - 1, () => inner.stop());
    play(this.soundCrack, this.x);
  }

  override onTimerDeleteShapes(): void {
    super.onTimerDeleteShapes();
    // Other deletions of shapes make no new body, nor does a break whose clip has left the stage.
    if (!this._isBreaking || !this.stage) return;
    this._isBreaking = false;
    this.createMyObject();
  }
}
