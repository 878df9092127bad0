import { register } from "zovir/model";
import { random } from "../framework/random";
import { Tweener } from "../framework/Tweener";
import type { CharacterHero } from "../heroes/CharacterHero";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import { play } from "../sound/play";
import { Tip } from "./Tip";
import { WoodBlock } from "./WoodBlock";

/** In pixels under its middle. */
const FLOOR = 47;
/** In pixels, to the side: so far its pieces lie. */
const WIDE = 94;
/** In seconds. */
const FALLS = 0.2;

/** A cage with heroes inside, who cannot move in it: it breaks when it falls on the right ground. */
export class Cell extends WoodBlock {
  private _ground: PhysicsMovie | null = null;
  private _tips: Tip[] = [];
  private _isWhole = true;

  static {
    register(Cell, "VurArev::Cell");
  }

  constructor(id: string) {
    super(id);
    this.jumpingThrough = false;
    this.setMouseEnbl(false);
  }

  override createMyObject(): void {
    super.createMyObject();
    const partners = this.physWorld.getPairsById(this);
    this._tips = partners.filter((one): one is Tip => one instanceof Tip);
    this._ground = this.need("groundFon1");
    for (const tip of this._tips) tip.holdBack();
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    if (!on) Tweener.remove(this);
  }

  /** It breaks on one corner, and its pieces come to lie flat, all of them on that ground. */
  private settle(ground: PhysicsMovie): void {
    const { top, right } = ground.myMC.getBounds(this.parent);
    const place = { x: Math.min(this.x, right - WIDE), y: top - FLOOR };
    Tweener.add<Cell>(this, { ...place, rotation: 0, time: FALLS, transition: "easeInQuad" });
  }

  get state(): "whole" | "broken" {
    return this._isWhole ? "whole" : "broken";
  }

  /** It comes down over whoever stands under it. */
  override isSolidFor({ enableMovement, isFlying, y, radius }: CharacterHero): false | undefined {
    const isUnder = !isFlying && y + radius > this.box.bottom;
    return enableMovement && isUnder ? false : undefined;
  }

  override onContactMe(other: PhysicsMovie): void {
    if (!this._isWhole || other !== this._ground) return;
    this._isWhole = false;
    this.myMC.gotoAndStop(2);
    this.removeOnlyPhysics();
    this.settle(other);
    this.physWorld.moveDownLayer(this);
    play("wood_crash", this.x);
    for (const hero of this.physWorld.wumbas) {
      hero.isOneSelected = false;
      // The next tap is for those who were inside.
      if (!hero.enableMovement) hero.isSelected = true;
      hero.enableMovementAgain();
      hero.setMouseEnbl(true);
      hero.jump(0, 0.9 * random(), 0.5, true);
    }
    for (const tip of this._tips) tip.show(true);
  }
}
