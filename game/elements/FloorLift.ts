import { register } from "zovir/model";
import { SCALE } from "../physics/GameSettings";
import { PhysicsLift } from "./PhysicsLift";

/** In pixels: a floor that it has only just passed is meant. */
const PASSED = 40;

/** Let go on its way, it goes on to the next floor: it never hangs where nobody can get on or off. */
export class FloorLift extends PhysicsLift {
  /** Where it stops between its ends, in pixels from its place. */
  floor = 0;
  override classGeneral = PhysicsLift;
  override objInfoParams: string[] = [...this.objInfoParams, "floor"];
  private _floorY = 0;
  /** The last one: 1 is down. */
  private _way = 0;
  private _isGoingToFloor = false;

  static {
    register(FloorLift, "VurArev::FloorLift");
  }

  override createMyObject(): void {
    super.createMyObject();
    this._floorY = this.y + this.floor;
  }

  private get ahead(): number {
    return (this._floorY - (this.aBody?.y ?? 0) * SCALE) * this._way;
  }

  override moveByControl(x: number, y: number): void {
    this._isGoingToFloor = false;
    if (y !== 0) this._way = Math.sign(y);
    super.moveByControl(x, y);
  }

  override letGo(): void {
    const { ahead } = this;
    this._isGoingToFloor = ahead > -PASSED;
    if (this._isGoingToFloor && ahead < 0) this._way = -this._way;
    this.setMove(this._way);
  }

  override onEF(): void {
    if (this._isGoingToFloor && this.ahead <= 0) {
      this._isGoingToFloor = false;
      this.setPos({ x: this.x, y: this._floorY });
      this.setMove(0);
    }
    super.onEF();
  }
}
