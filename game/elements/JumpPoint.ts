import { Event } from "zovir/events";
import { register } from "zovir/model";
import type { CharacterHero } from "../heroes/CharacterHero";
import { PhysicsMovie } from "../physics/PhysicsMovie";
import { settings } from "../settings";

/**
 * Heroes who walk through it in its direction jump by themselves, in the second part of the game.
 * Upside down it marks a place where they must not, until it is removed.
 */
export class JumpPoint extends PhysicsMovie {
  /** 1: they jump straight up. */
  isUp = 0;
  override objInfoParams: string[] = [...this.objInfoParams, "isUp"];
  override collideMyBits = 0;

  static {
    register(JumpPoint, "VurArev::JumpPoint");
  }

  private get isMarker(): boolean {
    return this.scaleY < 0;
  }

  override forbidsJump(hero: CharacterHero): boolean {
    return this.isMarker && hero.antiJump[this.uniqueId] !== false && this.holds(hero);
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    this.addRemEvList(this, Event.ENTER_FRAME, this.onEF, on && settings.partNo === 2);
  }

  onEF(): void {
    if (this.isMarker) return;
    for (const hero of this.physWorld.wumbas) {
      if (!hero.isGoing || !this.isFor(hero)) continue;
      if (this.isUp) hero.jumpUp();
      else hero.jumpSide(this.scaleX, true);
    }
  }

  private isFor(hero: CharacterHero): boolean {
    const isAhead = ((hero.goPoint?.x ?? hero.x) - hero.x) * this.scaleX > 0;
    return (this.isUp !== 0 || isAhead) && this.holds(hero);
  }

  private holds({ x, y }: Pick<CharacterHero, "x" | "y">): boolean {
    return this.getBounds(this.parent).contains(x, y);
  }

  /** Heroes heed it no more; its body stays. */
  override removeOnlyPhysics(): void {
    this.addRemEvList(this, Event.ENTER_FRAME, this.onEF, false);
    if (!this.isMarker) return;
    for (const hero of this.physWorld.wumbas) hero.antiJump[this.uniqueId] = false;
  }
}
