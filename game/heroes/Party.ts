import { getTimer } from "zovir/utils";
import type { PhysicsWorld } from "../physics/PhysicsWorld";
import type { CharacterHero } from "./CharacterHero";

/** In pixels: so near a second tap says the same as the first. */
const SAME_PLACE = 25;
/** If it comes so soon, in milliseconds: the second press of a friend calls the others. */
const SOON = { place: 1200, friend: 350 };

/**
 * Whom the next tap is for: each of them has a ring. Friends whom they meet come along, and nobody falls
 * out on the way, wherever he has got to. One goes alone when he is pressed, or thrown.
 */
export class Party {
  private readonly _members = new Set<CharacterHero>();
  private _said = { what: "place" as keyof typeof SOON, x: Number.NaN, y: Number.NaN, time: 0 };

  /** Who rides on something hears again when he is off it. */
  get members(): CharacterHero[] {
    return [...this._members].filter((one) => one.enableMovement || one.isSelected);
  }

  has(hero: CharacterHero): boolean {
    return this.members.includes(hero);
  }

  isOnly(hero: CharacterHero): boolean {
    return this.has(hero) && this.members.length === 1;
  }

  call(heroes: Iterable<CharacterHero>): void {
    for (const hero of heroes) if (canCome(hero)) this._members.add(hero);
  }

  /** He goes alone. */
  leave(hero: CharacterHero): void {
    this._members.clear();
    this._members.add(hero);
  }

  /** One has just tapped, and was understood. */
  hear({ mouseX: x, mouseY: y }: PhysicsWorld, what: keyof typeof SOON = "place"): void {
    this._said = { what, x, y, time: getTimer() };
  }

  /** A friend was pressed last: now he waits for a word of his own. */
  get isChoosing(): boolean {
    return this._said.what === "friend";
  }

  /** Who taps a place twice means neither the friend who has got there in between, nor a throw. */
  isSaidAgain({ isSpecialState, isStanding, physWorld }: CharacterHero): boolean {
    const { what, x, y, time } = this._said;
    const isSame = Math.hypot(physWorld.mouseX - x, physWorld.mouseY - y) < SAME_PLACE;
    const isOnWay = what === "place" && !isStanding && !isSpecialState;
    return isSame && (isOnWay || getTimer() - time < SOON[what]);
  }

  /** Each frame, and before each tap. */
  update(leader: CharacterHero | null): void {
    if (leader && this._members.size === 0) this.call(leader.physWorld.wumbas);
    if (leader && (leader.isOneSelected || !this.has(leader))) this.leave(leader);
    if (leader && !leader.isOneSelected) {
      for (const one of leader.myDynamicGroup?.arr ?? []) this._members.add(one);
    }
    for (const one of this._members) {
      if (one !== leader && isOut(one)) this._members.delete(one);
    }
  }
}

const isOut = ({ isAsleep, isHome, killed }: CharacterHero): boolean =>
  isAsleep || isHome || killed;
const canCome = (hero: CharacterHero): boolean => hero.enableMovement && !isOut(hero);
