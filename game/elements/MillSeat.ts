import { register } from "zovir/model";
import { GameSettings, SCALE } from "../physics/GameSettings";
import { PhysicsMovie, type Use } from "../physics/PhysicsMovie";

const HEAVY = 50;
const FRAMES = 24;

/** Goes round with the mill, and stays level. */
export class MillSeat extends PhysicsMovie {
  override myFixedRotation = true;
  override myRestitution = 0;
  override myFriction = 1;
  override collideMaskBits: number = GameSettings.BITS_CHAR;

  static {
    register(MillSeat, "VurArev::MillSeat");
  }

  override get machine(): boolean {
    return true;
  }

  override get use(): Use {
    return "press";
  }

  override createMyObject(): void {
    this.myDensity = HEAVY;
    super.createMyObject();
    if (this.aBody) this.aBody.gravityScale = 0;
  }

  /** It takes them across as the mill does. */
  override mouseDown(): void {
    this.physWorld.physObjs.find(({ classS }) => classS === "mill")?.mouseDown();
  }

  /** In pixels, until the next frame: who stands on it comes along. */
  moveTo(x: number, y: number): void {
    const body = this.aBody;
    if (!body) return;
    const speed = FRAMES / SCALE;
    this.setVelocity((x - body.x * SCALE) * speed, (y - body.y * SCALE) * speed);
  }
}
