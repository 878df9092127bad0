import { Point } from "zovir/geom";
import { register } from "zovir/model";
import { Character } from "../creatures/Character";
import type { CharacterHero } from "../heroes/CharacterHero";
import { SCALE } from "../physics/GameSettings";
import { boxOf, type Peril, type Use } from "../physics/PhysicsMovie";
import { playLoop } from "../sound/play";
import type { SoundFabric } from "../sound/SoundFabric";
import { PhysicsSwitcher } from "./PhysicsSwitcher";

const REACH = { x: 20, y: 230 };
/** Half its width, for those who keep out of it. */
const JET = 10;
/** Whatever somebody weighs, it carries him a little higher than its jet. */
const STRENGTH = 0.95;
/** In pixels from the geyser: so far they walk on above, or they would fall from the far end. */
const LANDS = { first: 60, next: 35 };
/** Who rises faster, in metres per second, is not thrown again. */
const RISING = -1;

/** A geyser: while it is on, it throws up whoever stands over it, to its right. */
export class Fountain extends PhysicsSwitcher {
  private _loop: SoundFabric | null = null;

  static {
    register(Fountain, "VurArev::Fountain");
  }

  override get machine(): boolean {
    return true;
  }

  override get use(): Use {
    return "visit";
  }

  override get standable(): boolean {
    return false;
  }

  /** Its jet. */
  override get perils(): readonly Peril[] {
    const { x, y } = this;
    return [boxOf(x - JET, y - REACH.y, x + JET, y)];
  }

  override mouseDown(): void {
    this.nothingMouseDown();
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    if (!on) this._loop = playLoop(false, this._loop, "stream1_loop");
  }

  override onEnterFrameContact(): void {
    super.onEnterFrameContact();
    this._loop = playLoop(this.switcherOn, this._loop, "stream1_loop", this.x);
    if (this.switcherOn) for (const hero of this.physWorld.wumbas) this.lift(hero);
  }

  private lift(hero: CharacterHero): void {
    const height = this.y - hero.y;
    const isOver = Math.abs(hero.x - this.x) < REACH.x && height < REACH.y;
    if (!isOver || hero.velocityY < RISING) return;
    const side = Math.sign(this.scaleX);
    hero.throwMe(0.15 * side, -2 * Math.max(0.6, 1 - height / REACH.y), STRENGTH);
    // Who flies up passes thin floors.
    hero.state = Character._FLY;
    // On the ground he would say that it is too high.
    this.sendOn(hero, side);
  }

  /** Who was sent to somewhere up there goes on to it, the others make room for each other. */
  private sendOn(hero: CharacterHero, side: number): void {
    const { errand, leader = null, task } = hero.plan ?? {};
    const { x, y } = errand?.to ?? this;
    const isUp = this.y - y > REACH.y / 2 && (x - this.x) * side > REACH.x;
    if (errand && isUp) {
      if (errand !== task) hero.order(errand, leader);
      return;
    }
    const { m_world: world, wumbas } = this.physWorld;
    const place = this.x + side * (LANDS.first + LANDS.next * wumbas.indexOf(hero));
    const [at, top, bottom] = [place, this.y - REACH.y, this.y].map((one) => one / SCALE);
    const floor = world.look(at, top, at, bottom, ({ body }) => body.isStatic);
    hero.go(new Point(place, SCALE * (floor?.y ?? top)), true);
  }
}
