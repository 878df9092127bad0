import type { CharacterHero } from "./CharacterHero";

/**
 * Whom the next tap is for: each of them has a ring. Friends whom they meet come along, and nobody falls
 * out on the way, wherever he has got to. One goes alone when he is pressed, or thrown.
 */
export class Party {
  private readonly _members = new Set<CharacterHero>();

  get members(): CharacterHero[] {
    return [...this._members];
  }

  has(hero: CharacterHero): boolean {
    return this._members.has(hero);
  }

  isOnly(hero: CharacterHero): boolean {
    return this._members.size === 1 && this.has(hero);
  }

  call(heroes: Iterable<CharacterHero>): void {
    for (const hero of heroes) if (canCome(hero)) this._members.add(hero);
  }

  /** He goes alone. */
  leave(hero: CharacterHero): void {
    this._members.clear();
    this._members.add(hero);
  }

  /** Each frame, and before each tap. */
  update(leader: CharacterHero | null): void {
    if (leader && this._members.size === 0) this.call(leader.physWorld.wumbas);
    if (leader && (leader.isOneSelected || !this.has(leader))) this.leave(leader);
    if (leader && !leader.isOneSelected) {
      for (const one of leader.myDynamicGroup?.arr ?? []) this._members.add(one);
    }
    for (const one of this._members) {
      if (one !== leader && !canCome(one)) this._members.delete(one);
    }
  }
}

const canCome = ({ enableMovement, isAsleep, isHome, killed }: CharacterHero): boolean =>
  enableMovement && !isAsleep && !isHome && !killed;
