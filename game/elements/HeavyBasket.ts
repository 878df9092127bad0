import { register } from "zovir/model";
import type { Contact } from "../physics/Contact";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import { Impacts } from "../sound/Impacts";
import { playLoop } from "../sound/play";
import type { SoundFabric } from "../sound/SoundFabric";
import { PhysicsLift } from "./PhysicsLift";

/** In newtons: a load that weighs more pulls it down. */
const FORCE = { b6_basket: 86, others: 29.5 };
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

  /** A bridge is ground like any other, until it gives way. */
  override get machine(): boolean {
    return this.classS !== "small_m_lift";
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
    this.loop(this.y - this._lastY > SINKING);
    this._lastY = this.y;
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
