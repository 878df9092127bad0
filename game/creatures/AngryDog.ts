import { register } from "zovir/model";
import { AREA } from "../framework/Cor";
import { MyFunc } from "../framework/MyFunc";
import { Tweener } from "../framework/Tweener";
import type { Contact } from "../physics/Contact";
import type { Shape } from "../physics/engine/World";
import { GameSettings } from "../physics/GameSettings";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import { Impacts } from "../sound/Impacts";
import { play } from "../sound/play";
import { Character } from "./Character";
import { CharacterOther } from "./CharacterOther";

const LANDING_PAUSE = 100;
/** In pixels: the dog jumps at his plate when it is so near above him. */
const PLATE = 50;
/** In seconds: so long the startled dog only jumps. */
const STARTLED = 0.5;
/** In pixels a second. */
const RUN = 140;
const OUTSIDE = 60;
/** Feet at the same height, in pixels. */
const SAME_FLOOR = 10;

/** Harmless to heroes, dangerous to everybody else. He presses switches as heroes do. */
export class AngryDog extends CharacterOther {
  /** 0: he does not jump at his plate. */
  jump1Up = 1;
  /** In pixels: how far he goes for other creatures. */
  dist = 200;
  plateS = "t4_plate";
  override isContactSwitches = true;
  override choosesContacts = true;
  override objInfoParams: string[] = [
    ...this.objInfoParams,
    ..."jump1Up dist collideChars plateS".split(" "),
  ];
  private _plate: PhysicsMovie | null = null;
  private _hasJumped = false;
  private readonly _landings = new Impacts();

  static {
    register(AngryDog, "VurArev::AngryDog");
  }

  /** 0: heroes pass through him. */
  get collideChars(): number {
    return this.collideMaskBits & GameSettings.BITS_CHAR ? 1 : 0;
  }
  set collideChars(on: number) {
    // Heroes decide by themselves with whom they collide: these bits leave them no choice.
    this.collideMaskBits &= ~GameSettings.BITS_CHAR;
    if (on !== 0) this.collideMaskBits |= GameSettings.BITS_CHAR;
    this.setAllMyBitsB2();
  }

  override createMyObject(): void {
    super.createMyObject();
    this._plate = this.physWorld.getPairById(this, this.plateS);
  }

  override ShouldCollide(other: PhysicsMovie, shape: Shape, self: PhysicsMovie): boolean {
    return this.jumpingCharCollide(other, shape, self);
  }

  protected override shouldKill(): boolean {
    return false;
  }

  override onContactMe(other: PhysicsMovie, contact: Contact, isAdd: boolean): void {
    super.onContactMe(other, contact, isAdd);
    const speed = this.velocityY;
    if (contact.normalY >= -0.9 || speed <= 1) return;
    this._landings.play("wumb_fall1", this.x, speed, LANDING_PAUSE);
  }

  override onEF(): void {
    super.onEF();
    for (const creature of this.physWorld.getInherited(CharacterOther)) {
      if (creature !== this && creature.state !== "killed" && this.reaches(creature)) {
        creature.die(this);
        creature.scaleX = creature.x < this.x ? 1 : -1;
        this.jumpToChar(creature);
      }
    }
    const plate = this._plate;
    if (!plate || this.jump1Up === 0 || this.state === Character._FLY) return;
    const height = this.y - plate.y;
    if (height > 0 && height < PLATE && Math.abs(this.x - plate.x) < PLATE) this.jumpUp(1.1);
  }

  private reaches(creature: CharacterOther): boolean {
    const floors = creature.y + creature.radius - this.y - this.radius;
    return Math.abs(floors) < SAME_FLOOR && Math.abs(creature.x - this.x) < this.dist;
  }

  private jumpToChar(creature: CharacterOther): void {
    if (this._hasJumped) return;
    this._hasJumped = true;
    this.state = Character._STAND;
    this.jumpToSide(creature.x > this.x);
    this.playGav();
  }

  jumpToSide(toRight: boolean, power = 1): void {
    this.jump(0, 0.9 * (toRight ? 1 : -1) * power, -0.9 * power);
  }

  /** The dog has had enough, and runs out of the picture; nothing holds him up. */
  runFrom(fright: PhysicsMovie): void {
    this.playGav();
    this.removeOnlyPhysics();
    const side = this.x < fright.x ? -1 : 1;
    this.funcLater(() => this.leave(side), STARTLED, []);
  }

  private leave(side: number): void {
    this.scaleX = side * Math.abs(this.scaleX);
    this.showAnimation(Character._GO);
    const x = side < 0 ? -OUTSIDE : AREA.width + OUTSIDE;
    Tweener.add<AngryDog>(this, { x, time: Math.abs(x - this.x) / RUN, transition: "easeInQuad" });
  }

  playGav(): void {
    const bark = MyFunc.random(2) + 1;
    this.showAnimation(`jump_char${bark}`);
    play(`dog${bark}_sound`, this.x);
  }
}
