import { Sprite } from "zovir/display";
import { Event, MouseEvent } from "zovir/events";
import { register } from "zovir/model";
import { usesFinger } from "../framework/finger";
import { PhysicsMovie } from "../physics/PhysicsMovie";
import { playLoop } from "../sound/play";
import type { SoundFabric } from "../sound/SoundFabric";

/** Pixels a frame. */
const SPEED = 11;
const FINGER = 8;

/** Heroes climb it, one after the other. A switch can move it once. */
export class Ladder extends PhysicsMovie {
  /** How far a switch moves it, in pixels. */
  dy = 0;
  /** The side to which heroes jump off at the top. */
  jumpOff = 0;
  /** Where the climb ends, from its top. */
  upDY = 0;
  /** Not 0: it catches heroes that fly below it; above 0 whatever they are doing. */
  autoUp = 0;
  /** -1: heroes hang on its left, 1: on its right, 0: where they come from. */
  climbSide = 0;
  override objInfoParams: string[] = [
    ...this.objInfoParams,
    ..."dy jumpOff upDY autoUp climbSide".split(" "),
  ];
  override collideMyBits = 0;
  upY = Number.NaN;
  downY = Number.NaN;
  centerY = Number.NaN;
  endY = 0;
  /** Heroes show the player their backs on it. */
  animationHisBack = false;
  isSwitchedOn = false;
  private _way = 0;
  private _loop: SoundFabric | null = null;

  static {
    register(Ladder, "VurArev::Ladder");
  }

  constructor(id: string) {
    super(id);
    this.buttonMode = true;
  }

  /** The line along which heroes climb. */
  get centerX(): number {
    return this.x + (this.myShapeMcs[0]?.x ?? 0) * this.scaleX;
  }

  /** Its lower end, where it is now. */
  get currentDownY(): number {
    return this.myMC.getBounds(this.parent).bottom;
  }

  protected override get pressEvent(): string {
    const isPlain = this.constructor === Ladder;
    return isPlain && usesFinger() ? MouseEvent.MOUSE_UP : MouseEvent.MOUSE_DOWN;
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    this.addRemEvList(this, Event.ENTER_FRAME, this.onEF, on);
    this.addRemOverOutSetter(this, on);
    if (!on) this.playSndLoop(false);
  }

  override createMyObject(): void {
    super.createMyObject();
    // Its own weight would carry it along, or keep it from going up.
    if (this.aBody) this.aBody.gravityScale = 0;
    this.aBody?.sleep();
    const { top, bottom } = this.myMC.getBounds(this.parent);
    this.upY = top;
    this.downY = bottom;
    this.centerY = (top + bottom) / 2;
    this.endY = this.y + this.dy;
    this._fillGaps();
  }

  /** One can press between the rungs, too, and a little beside them. */
  private _fillGaps(): void {
    const { x, y, width, height } = this.myMC.getBounds(this.myMC);
    const area = new Sprite();
    area.graphics.beginFill(0, 0);
    area.graphics.drawRect(x - FINGER, y, width + 2 * FINGER, height);
    this.myMC.addChildAt(area, 0);
  }

  onEF(): void {
    if (this.autoUp !== 0) {
      for (const hero of this.physWorld.wumbas) {
        if (hero.isFlying && hero.y > this.y) hero.climb(this, true, this.autoUp > 0);
      }
    }
    if (this._way !== 0) this.travel();
  }

  private travel(): void {
    const isOnTheWay = this._way * (this.endY - this.y) >= 0;
    if (isOnTheWay) {
      this.setPos({ x: this.x, y: this.y + SPEED * this._way });
      this.upY = this.y;
    } else {
      this._way = 0;
      this.aBody?.sleep();
    }
    this.playSndLoop(isOnTheWay);
  }

  playSndLoop(on: boolean): void {
    const request = this.classS === "ladder" ? "mechanism1_loop delay=0.4" : "mechanism5_loop";
    this._loop = playLoop(on, this._loop, request, this.x);
  }

  override contactMySwitch(on: boolean): void {
    if (!on || this.isSwitchedOn) return;
    this.isSwitchedOn = true;
    this._way = Math.sign(this.dy);
  }
}
