import { TimerEvent } from "zovir/events";
import { register, trace } from "zovir/model";
import { Timer } from "zovir/utils";
import { XML } from "zovir/xml";
import { PhysicsMovie } from "../physics/PhysicsMovie";

/** Cannot be seen. Each time its switch turns on, it brings an element into the level, or takes one. */
export class Generator extends PhysicsMovie {
  /** The name of the element with its attributes, and "|" for blanks; "0": none. */
  generates = "0";
  /** In seconds. */
  delay = 0;
  /** The speed of the element that it brings. */
  speedX = 0;
  speedY = 0;
  /** The number of the element that it takes; 0: none. */
  delId = 0;
  /** How often at most; 0: as often as one likes. */
  max = 0;
  override objInfoParams: string[] = [
    ...this.objInfoParams,
    ..."generates delay speedX speedY delId max".split(" "),
  ];
  private _isReady = true;
  private _count = 0;
  private _pending: Timer | null = null;

  static {
    register(Generator, "VurArev::Generator");
  }

  constructor(id: string) {
    super(id);
    this.hideInReality();
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    if (!on) this._pending?.stop();
  }

  override contactMySwitch(on: boolean): void {
    if (!on) {
      this._isReady = true;
      return;
    }
    if (!this._isReady || this._pending || (this.max !== 0 && this._count >= this.max)) return;
    this._count++;
    this._isReady = false;
    this._pending = new Timer(1000 * this.delay, 1);
    this._pending.addEventListener(TimerEvent.TIMER, this.onTimerAppear);
    this._pending.start();
  }

  onTimerAppear(): void {
    this._pending = null;
    this.generateNow();
  }

  private generateNow(): void {
    trace("generate", this.generates);
    if (this.delId !== 0) {
      const element = this.physWorld.getById(this.delId);
      element?.removeOnlyPhysics();
      element?.hideInReality();
    } else if (this.generates !== "0") {
      const node = new XML(`<${this.generates.replaceAll("|", " ")}/>`);
      const element = this.physWorld.addPhysMovie(node, undefined, true, this);
      if (!element) return;
      element.myAddMeInXml = false;
      if (this.speedX !== 0 || this.speedY !== 0) element.throwMe(this.speedX, this.speedY, 1);
    }
  }
}
