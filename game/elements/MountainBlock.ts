import type { MovieClip } from "zovir/display";
import { Event } from "zovir/events";
import { register } from "zovir/model";
import type { Character } from "../creatures/Character";
import type { Contact } from "../physics/Contact";
import type { Bounds } from "../physics/engine/World";
import { SCALE } from "../physics/GameSettings";
import { PhysicsMovie } from "../physics/PhysicsMovie";
import { play, playLoop } from "../sound/play";
import type { SoundFabric } from "../sound/SoundFabric";
import { SlingShotStone } from "./SlingShotStone";

/** In pixels: so much of him looks out beside the rock. */
const LOOKS_OUT = 10;
/** In frames: so long it kills whom it lands on. */
const DEADLY = 10;
/** In seconds. */
const AFTER = 0.01;
const bounds: Bounds = { left: 0, top: 0, right: 0, bottom: 0 };

/** A rock that comes loose, by itself or hit by a sling. Its picture falls as an animation. */
export class MountainBlock extends PhysicsMovie {
  static readonly LANDED = "landed";

  /** In seconds; -1: never by itself. */
  delay = 0;
  /** Of the falling clip, counted from 0: there the rock lands. */
  frameDown = 20;
  /** Where its body lies then, in pixels from here, and how it is turned. */
  dx = 0;
  dy = 0;
  r = 0;
  override charKillAnimation = "angel";
  override objInfoParams: string[] = [
    ...this.objInfoParams,
    ..."delay frameDown dx dy r".split(" "),
  ];
  private _start = { x: 0, y: 0 };
  private _isFalling = false;
  private _hasLanded = false;
  private _deadlyFrames = 0;
  private _earthquake: SoundFabric | null = null;

  static {
    register(MountainBlock, "VurArev::MountainBlock");
  }

  override get deadly(): boolean {
    return this._deadlyFrames > 0;
  }

  get state(): "hanging" | "falling" | "lying" {
    if (this._hasLanded) return "lying";
    return this._isFalling ? "falling" : "hanging";
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    this.addRemEvList(this, Event.ENTER_FRAME, this.onEF, on);
    this.setContactListeners(on);
    this.physWorld.addElementEvent(this, MountainBlock.LANDED, on);
    if (!on) this.quake(false);
  }

  override createMyObject(): void {
    super.createMyObject();
    this._start = { x: this.x, y: this.y };
    if (this.delay !== -1) this.funcLater(this.beginFall, this.delay, []);
    this.quake(true);
  }

  /** Rocks with a number shake the level until the one with 1 lies on the ground, or else the last. */
  private quake(on: boolean): void {
    if (Number.isNaN(this.id)) return;
    const isFirst = this.id === 1;
    const shakes = (rock: MountainBlock) => !Number.isNaN(rock.id) && rock.state !== "lying";
    if (on || isFirst || !this.physWorld.getClassG(MountainBlock).some(shakes)) {
      this.physWorld.shakeScreen(on);
    }
    if (isFirst) this._earthquake = playLoop(on, this._earthquake, "earthquake_sound");
  }

  onEF(): void {
    this._deadlyFrames--;
  }

  override onContactMe(other: PhysicsMovie): void {
    if (other instanceof SlingShotStone) this.beginFall();
  }

  override onContactChar(character: Character, _contact: Contact, isAdd: boolean): void {
    if (!isAdd || this._deadlyFrames <= 0 || character.killed) return;
    character.die(this);
    // Later: until his body is removed after this step, it would pull his picture back.
    if (!character.isHero) this.funcLater(() => this.bury(character), AFTER, []);
  }

  /** He lies behind it, and his face looks out on the side from which the friends come. */
  private bury(character: Character): void {
    const { parent } = this;
    const shape = this.myShapes[0];
    if (!parent || !shape || character.parent !== parent) return;
    character.x = shape.bounds(bounds).left * SCALE - LOOKS_OUT;
    character.scaleX = -Math.abs(character.scaleX);
    const depth = parent.getChildIndex(this);
    if (parent.getChildIndex(character) > depth) parent.setChildIndex(character, depth);
  }

  beginFall(): void {
    if (this._isFalling) return;
    this._isFalling = true;
    this.myMC.gotoAndStop(2);
    const falling = this.myMC.getChildByName("in_mc") as MovieClip;
    falling.addFrameScript(this.frameDown, () => {
      falling.addFrameScript(this.frameDown, null);
      if (this.stage) this.onEndFall();
    });
  }

  private onEndFall(): void {
    this._hasLanded = true;
    const { x, y } = this._start;
    this.setPos({ x: x + this.dx, y: y + this.dy }, (this.r * Math.PI) / 180, false);
    this._deadlyFrames = DEADLY;
    play("hit_rock4_stereo", this.x);
    this.quake(false);
    this.dispatchEvent(new Event(MountainBlock.LANDED));
  }

  /** The picture shows the fall by itself; only the body has moved. */
  override setPositionSpecial(): void {
    if (!this._hasLanded) return;
    this.x = this._start.x;
    this.y = this._start.y;
    this.rotation = 0;
  }
}
