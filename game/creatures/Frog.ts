/*
 * Keeps a body static until jumpNow frees it, throws it upwards and shows the leap. After 4.5
 * seconds jumpBack returns the body to the place noted at creation and fixes it there again. A
 * busy flag spans that whole time, so further calls to jumpNow do nothing until the frog is back.
 */
import { register } from "zovir/model";
import { GameSettings } from "../physics/GameSettings";
import { play } from "../sound/play";
import { Character } from "./Character";

/** In seconds. */
const COMES_BACK = 4.5;
const LEAP = "fly_";

/** Leaps away when its spider drops, and lets go of whatever it sat on. */
export class Frog extends Character {
  override collideMaskBits: number = GameSettings.BITS_ALL - GameSettings.BITS_CHAR;
  private _start = { x: 0, y: 0 };
  private _isBusy = false;

  static {
    register(Frog, "VurArev::Frog");
  }

  constructor(type: string) {
    super(type);
    this.animParams = { [LEAP]: { cycled: false } };
  }

  override get isGoState(): boolean {
    return true;
  }

  override createMyObject(): void {
    super.createMyObject();
    this._start = { x: this.x, y: this.y };
    this.state = Character._STAND;
    this.setStatic(true);
  }

  protected override cantChangeState(): boolean {
    return this.state === Character._FLY;
  }

  jumpNow(): void {
    if (this._isBusy) return;
    this._isBusy = true;
    // Must come before the jump, since a static body does not move.
    this.setStatic(false);
    this.showAnimation(Character._STAND);
    this.jump(0, -0.5, -1.3);
    play("hit_wood1 delay=1.8", this.x);
    play("mosquito delay=2", 650);
    this.funcLater(() => this.jumpBack(), COMES_BACK, []);
    this.showAnimation(LEAP);
  }

  /** The animation shows the leap; the body flies on its own. */
  override setPositionSpecial(): void {
    // While the leap is shown, x and y are held at the start, so the body's flight does not shift
    // the drawing a second time.
    if (this.shownAnimation !== LEAP) return;
    this.x = this._start.x;
    this.y = this._start.y;
  }

  private jumpBack(): void {
    this._isBusy = false;
    this.setPos(this._start);
    // Speed left over from the flight is cleared before the body is made static, so none of it is
    // there at the next leap.
    this.setVelocity(0, 0);
    this.putToSleep();
    this.setStatic(true);
    play("tribe_fall delay=0.3", this.x);
  }
}
