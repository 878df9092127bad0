import { register } from "zovir/model";
import { AngryDog } from "../creatures/AngryDog";
import type { Character } from "../creatures/Character";
import type { Contact } from "../physics/Contact";
import { play } from "../sound/play";
import { PhysicsSwitcher } from "./PhysicsSwitcher";

/** In seconds: so long it opens its mouth first. */
const GAPES = 0.65;

/** A plant that bites whoever touches it, until it has snapped once: at the dog, for whom that is too much. */
export class Night1Switcher extends PhysicsSwitcher {
  private _isDone = false;

  static {
    register(Night1Switcher, "VurArev::Night1Switcher");
  }

  override get hurts(): boolean {
    return !this._isDone;
  }

  override turnOn(on: boolean): void {
    super.turnOn(on);
    if (this._isDone || !this.switcherOn) return;
    this._isDone = true;
    // They walk past it from now on.
    this.removeOnlyPhysics();
    const dog = this.physWorld.getInherited(AngryDog)[0];
    if (dog) this.funcLater(() => dog.runFrom(this), GAPES, []);
    else this.report("finds no dog to frighten");
    play(`monster_eat delay=${GAPES}`);
    play(`hit_rock4_stereo delay=${GAPES}`);
  }

  override mouseDown(): void {
    this.nothingMouseDown();
  }

  override onContactChar(character: Character, _contact: Contact, isAdd: boolean): void {
    if (isAdd && !this._isDone) character.die(this);
  }
}
