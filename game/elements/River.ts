/*
 * The stream sound loops while the listeners are on, and contacts wait for a stone. Its first
 * touch splashes; only a touch with its position inside hit_mc dams the river, which then shows
 * its second frame, loses its physics and removes its partners.
 */
import type { DisplayObject } from "zovir/display";
import { register } from "zovir/model";
import { Cor } from "../framework/Cor";
import { PhysicsMovie } from "../physics/PhysicsMovie";
import { play, playLoop } from "../sound/play";
import type { SoundFabric } from "../sound/SoundFabric";

const SOUND_X = 550;

/** Runs until a stone lies in its bed. */
export class River extends PhysicsMovie {
  private readonly hit_mc: DisplayObject | null = this.myMC.getChildByName("hit_mc");
  private _stream: SoundFabric | null = null;
  private _isAlive = true;
  private _hasSplashed = false;

  static {
    register(River, "VurArev::River");
  }

  constructor(id: string) {
    super(id);
    if (this.hit_mc) this.hit_mc.alpha = 0;
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    this._stream = playLoop(on, this._stream, "stream_loop", SOUND_X);
    this.setContactListeners(on);
  }

  override onContactMe(other: PhysicsMovie): void {
    if (other.classS !== "stone") return;
    if (!this._hasSplashed) play("rock_fall_water vol=0.7", other.x);
    this._hasSplashed = true;
    // Tested at each contact, so a stone that first touches outside the bed can still dam the
    // river later. Without hit_mc this is undefined, and the river is never dammed.
    const isInBed = this.hit_mc?.hitTestPoint(Cor.corX(other.x), Cor.corY(other.y));
    if (this._isAlive && isInBed) this.dam(other);
  }

  private dam(stone: PhysicsMovie): void {
    this._isAlive = false;
    this.myMC.gotoAndStop(2);
    this.removeOnlyPhysics();
    this._stream?.multVol(0.5);
    this.parent?.swapChildren(this, stone);
    for (const partner of this.physWorld.getPairsById(this)) partner.removeMovie();
  }
}
