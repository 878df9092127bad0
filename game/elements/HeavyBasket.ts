import { register } from "zovir/model";
import type { Contact } from "../physics/Contact";
import { SCALE } from "../physics/GameSettings";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import { Impacts } from "../sound/Impacts";
import { playLoop } from "../sound/play";
import type { SoundFabric } from "../sound/SoundFabric";
import { PhysicsLift } from "./PhysicsLift";

/** In newtons: a load that weighs more pulls it down. */
const FORCE = { b6_basket: 86, others: 29.5 };
/** In metres per second: so fast the bridge comes up again, the slower the nearer it is to its place. */
const RISE = 2;
/** In pixels: from here on it slows down. */
const NEAR = 20;
/** In pixels a frame. */
const SINKING = 0.3;
/** In milliseconds: a basket touches the ground at several points, and is heard once. */
const PAUSE = 100;

/** A lift that sinks under a load. */
export class HeavyBasket extends PhysicsLift {
  protected override isPusher = true;
  override maxMotorForce = this.classS === "b6_basket" ? FORCE.b6_basket : FORCE.others;
  private readonly _impacts = new Impacts();
  private _lastY = Number.NaN;
  private _mechanism: SoundFabric | null = null;

  static {
    register(HeavyBasket, "VurArev::HeavyBasket");
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    this.setContactListeners(on);
    if (!on) this.loop(false);
  }

  override createMyObject(): void {
    super.createMyObject();
    this.jumpingThrough = false;
  }

  override onEF(): void {
    super.onEF();
    if (this.classS === "small_m_lift") this.rise();
    this.loop(this.y - this._lastY > SINKING);
    this._lastY = this.y;
  }

  /** The counterweight pulls it up again when the heroes have left it; a basket keeps what lies in it. */
  private rise(): void {
    const sunk = (this.aBody?.y ?? 0) * SCALE - this._startY;
    this._guide?.setSpeed(sunk > 1 ? RISE * Math.min(1, sunk / NEAR) : 0);
  }

  private loop(on: boolean): void {
    if (this.classS !== "b6_basket") return;
    this._mechanism = playLoop(on, this._mechanism, "mechanism1_loop", this.x);
  }

  /** What lies in it stays there. */
  override onContactMe(other: PhysicsMovie, _contact: Contact): void {
    if (other.canBeThrown) other.canBeThrown = 0;
    const speed = this.velocityY;
    if (speed > 1 && other.velocityY === 0) {
      this._impacts.play("wumb_fall3", this.x, speed, PAUSE, 1);
    }
  }
}
