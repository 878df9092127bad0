import { register } from "zovir/model";
import { AngryDog } from "../creatures/AngryDog";
import type { Character } from "../creatures/Character";
import type { Contact } from "../physics/Contact";
import { play } from "../sound/play";
import { PhysicsSwitcher } from "./PhysicsSwitcher";

/** Whoever walks on pushes it out of his way. */
const LOOSE = 0.01;

/** A plant that bites whoever touches it, until it has snapped once: at the dog, for whom that is too much. */
export class Night1Switcher extends PhysicsSwitcher {
  private _isDone = false;

  static {
    register(Night1Switcher, "VurArev::Night1Switcher");
  }

  override get hurts(): boolean {
    return !this._isDone;
  }

  /** No tower is built at what bites. */
  override get operable(): boolean {
    return false;
  }

  override turnOn(on: boolean): void {
    super.turnOn(on);
    if (this._isDone || !this.switcherOn) return;
    this._isDone = true;
    this.changeDensity(LOOSE);
    const dog = this.physWorld.getInherited(AngryDog)[0];
    if (dog) dog.runFrom(this);
    else this.report("finds no dog to frighten");
    play("monster_eat delay=0.2");
    play("hit_rock4_stereo delay=0.2");
  }

  override mouseDown(): void {
    this.nothingMouseDown();
  }

  override onContactChar(character: Character, _contact: Contact, isAdd: boolean): void {
    if (isAdd && !this._isDone) character.die(this);
  }
}
