/*
 * Leads a paired creature along marks, which are the children of its clip. Creation collects both;
 * then on each frame the first mark newly reached has its rotation turned into an order to stop,
 * jump or walk. The mark last obeyed is remembered, so staying on it does not repeat the order.
 */
import type { DisplayObject } from "zovir/display";
import { Event } from "zovir/events";
import { Point } from "zovir/geom";
import { register } from "zovir/model";
import { Character } from "../creatures/Character";
import { CharacterOther } from "../creatures/CharacterOther";
import { AREA, Cor } from "../framework/Cor";
import { PhysicsMovie } from "../physics/PhysicsMovie";
import { play } from "../sound/play";

/** In pixels. */
const NEAR = { x: 10, y: 20 };

/** The way of a creature: each mark tells it by its rotation where to go next. */
export class CheckPoints extends PhysicsMovie {
  private _creature: CharacterOther | null = null;
  private _marks: DisplayObject[] = [];
  /**
   * Once another mark is reached, this one can give its order again, so a creature can go to and
   * fro.
   */
  private _last: DisplayObject | null = null;

  static {
    register(CheckPoints, "VurArev::CheckPoints");
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    this.addRemEvList(this, Event.ENTER_FRAME, this.onEF, on);
  }

  override createMyObject(): void {
    super.createMyObject();
    this.visible = false;
    const partners = this.physWorld.getPairsById(this);
    this._creature = partners.find((one) => one instanceof CharacterOther) ?? null;
    if (!this._creature) this.report("leads nobody");
    if (this._creature) this._creature.goVelocity *= 2;
    const { myMC } = this;
    this._marks = Array.from({ length: myMC.numChildren }, (_, i) => myMC.getChildAt(i));
  }

  onEF(): void {
    const creature = this._creature;
    const mark = creature && this._marks.find((one) => this.isReached(one, creature));
    if (!mark) return;
    this._last = mark;
    this.order(creature, Math.round(mark.rotation));
  }

  private isReached(mark: DisplayObject, creature: CharacterOther): boolean {
    if (mark === this._last) return false;
    // The scale is applied by hand: with x 500 and scaleX -1, a mark at 30 lies at 470.
    const [x, y] = [this.x + mark.x * this.scaleX, this.y + mark.y * this.scaleY];
    const isNear = Math.abs(x - creature.x) < NEAR.x && Math.abs(y - creature.y) < NEAR.y;
    return isNear && creature.hitTestPoint(Cor.corX(x), Cor.corY(y));
  }

  private order(creature: CharacterOther, rotation: number): void {
    if (rotation === 90) {
      creature.state = Character._STAND;
      play("tribe_hia", creature.x);
    } else if (rotation === -90) {
      creature.jumpUp(1.1);
      play("tribe_hia", creature.x);
    } else if (rotation === 0 || Math.abs(rotation) === 180) {
      // Mirroring turns the order round: rotation 180 with a negative scaleX means right.
      const isRight = (rotation === 0) === this.scaleX > 0;
      // Read before the state is overwritten, as the jump depends on it.
      const wasFlying = creature.state === Character._FLY;
      creature.state = Character._STAND;
      if (wasFlying) creature.jump(0, isRight ? 0.7 : -0.7, -0.5);
      // The goal is the level's edge, so he keeps walking until another mark stops or turns him.
      creature.go(new Point(isRight ? AREA.width : 0, creature.y));
    }
  }
}
