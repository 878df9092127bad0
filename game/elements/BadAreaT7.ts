/*
 * An exit that ends the level in a rock fall when wumbasDone is called. Before that the wing sound
 * runs until the bird's film reaches frame 40, and it starts again with the fall. One handle,
 * _birdSound, goes through each start and stop, so that taking off the listeners ends the loop
 * that is playing.
 */
import type { MovieClip } from "zovir/display";
import { register } from "zovir/model";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import type { PhysicsWorld } from "../physics/PhysicsWorld";
import { play, playLoop } from "../sound/play";
import type { SoundFabric } from "../sound/SoundFabric";
import { Exit } from "./Exit";

/** Of the bird's film. */
const SITS = 40;
/** In milliseconds. */
const BEFORE_THE_NEXT = 1400;

/** Where three are too many: a bird more, and the rock that they stand on falls. That is the way on. */
export class BadAreaT7 extends Exit {
  private _bird: MovieClip | null = null;
  private _birdSound: SoundFabric | null = null;

  static {
    register(BadAreaT7, "VurArev::BadAreaT7");
  }

  override get canUseIt(): boolean {
    return true;
  }

  /** Wherever on the rock they stand. */
  override isAround(x: number, y: number): boolean {
    // The bounds are taken in the parent's coordinates, so x and y must be given in those too.
    return this.getBounds(this.parent).contains(x, y);
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    if (!on) this._birdSound = playLoop(false, this._birdSound, "bird_loop");
  }

  override createMyObject(): void {
    super.createMyObject();
    this.hideInReality();
    const bird = this.need("rock_bird")?.myMC.getChildByName("in_mc");
    this._bird = (bird as MovieClip | null | undefined) ?? null;
    this._birdSound = playLoop(true, this._birdSound, "bird_loop", 500);
    this._bird?.addFrameScript(SITS - 1, () => {
      // The script removes itself, or a later pass over frame 40 would silence the loop that
      // wumbasDone starts.
      this._bird?.addFrameScript(SITS - 1, null);
      this._birdSound = playLoop(false, this._birdSound, "bird_loop");
    });
  }

  protected override wumba1Done(): boolean {
    return true;
  }

  protected override wumbasDone(world: PhysicsWorld): void {
    this.exitDone = true;
    world.onCompleteLevel(false, BEFORE_THE_NEXT);
    this._bird?.play();
    this._birdSound = playLoop(true, this._birdSound, "bird_loop", 200);
    const island: PhysicsMovie | null = world.getPairById(this, "mountain_island");
    // A level without an island skips this step, and the rest of the ending still runs.
    island?.changeDensity(1);
    for (const hero of world.wumbas) hero.showAnimation("afraid");
    world.shakeScreen(true);
    play("rock_fall_large");
  }
}
