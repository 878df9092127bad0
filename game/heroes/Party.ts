import { getTimer } from "zovir/utils";
import type { PhysicsWorld } from "../physics/PhysicsWorld";
import type { CharacterHero } from "./CharacterHero";

/** In pixels: so near a second tap says the same as the first. */
const SAME_PLACE = 25;
/** If it comes so soon, in milliseconds. */
const SOON = { place: 1200, friend: 350 };

/**
 * Who has a ring: he who was pressed, or all. Whoever has one does what the next tap says, and nobody else
 * does.
 */
export class Party {
  private _one: CharacterHero | null = null;
  private _said = { what: "place" as keyof typeof SOON, x: Number.NaN, y: Number.NaN, time: 0 };

  constructor(private readonly _world: PhysicsWorld) {}

  get members(): CharacterHero[] {
    return this._world.wumbas.filter((one) => this.has(one));
  }

  has(hero: CharacterHero): boolean {
    return this._one ? this._one === hero : hero.canMouseGoJump;
  }

  isOnly(hero: CharacterHero): boolean {
    return this._one === hero;
  }

  /** From now on he alone has one. */
  choose(hero: CharacterHero): void {
    this._one = hero;
  }

  /** All have one again, wherever they stand: at the way out, too. */
  callAll(): void {
    this._one = null;
    for (const one of this._world.wumbas) one.gainExit = false;
  }

  /** One has just tapped, and was understood. */
  hear(what: keyof typeof SOON = "place"): void {
    const { mouseX: x, mouseY: y } = this._world;
    this._said = { what, x, y, time: getTimer() };
  }

  /** Who taps a place twice means neither the friend who has got there in between, nor a throw. */
  isSaidAgain({ isSpecialState, isStanding }: CharacterHero): boolean {
    const { _said: said, _world: world } = this;
    const isSame = Math.hypot(world.mouseX - said.x, world.mouseY - said.y) < SAME_PLACE;
    const isOnWay = said.what === "place" && !isStanding && !isSpecialState;
    return isSame && (isOnWay || getTimer() - said.time < SOON[said.what]);
  }
}
