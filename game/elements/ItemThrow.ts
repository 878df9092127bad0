import { Event } from "zovir/events";
import { GlowFilter } from "zovir/filters";
import { register } from "zovir/model";
import type { ThrowArrow } from "../heroes/ThrowArrow";
import type { Contact } from "../physics/Contact";
import { PhysicsMovie, type Use } from "../physics/PhysicsMovie";
import { play } from "../sound/play";
import { create } from "../symbols/create";

/** In pixels, from its middle to the arrow over it. */
const OVER = 32;
/** In metres per second: what one hears. */
const LOUD = { x: 10, y: 3 };

/** A thing that the selected hero can throw when he stands at it. */
export class ItemThrow extends PhysicsMovie {
  static readonly STATE_NO = "inactive";
  static readonly STATE_READY = "ready";
  static readonly STATE_TARGET = "targetting";
  static readonly STATE_ACTION = "action";

  /** 1: it stays where it is. */
  throw_disable = 0;
  /** Of the strength. */
  speedK = 1;
  /** Of a hard impact; "hit_rock" stands for three that take turns. */
  sound = "0";
  /** In degrees, for those with a limited aim. */
  angleUp = -60;
  override objInfoParams: string[] = [
    ...this.objInfoParams,
    ..."throw_disable speedK sound angleUp".split(" "),
  ];
  /** What really flies. */
  realItem: PhysicsMovie = this;
  power = 1.4;
  /** It throws stones; itself it stays. */
  readonly isDrawn: boolean = false;
  private _throwArrow: ThrowArrow | null = null;
  private _targetState = ItemThrow.STATE_NO;
  private _rocks = 0;
  protected readonly arrow_mc = create("mc_tip_click");

  static {
    register(ItemThrow, "VurArev::ItemThrow");
  }

  /** He throws it. */
  override get pushable(): boolean {
    return super.pushable && this.throw_disable !== 0;
  }

  get throw_mc(): ThrowArrow | null {
    return this._throwArrow;
  }
  set throw_mc(arrow: ThrowArrow | null) {
    this._throwArrow = arrow;
  }

  constructor(id: string) {
    super(id);
    // A press on the arrow is for what it points at.
    this.arrow_mc.mouseEnabled = false;
    this.arrow_mc.mouseChildren = false;
  }

  override createMyObject(): void {
    super.createMyObject();
    if (this.throw_disable === 0) this.canBeThrown = this.power * this.speedK;
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    this.addRemEvList(this, Event.ENTER_FRAME, this.onEF, on);
    this.setContactListeners(on);
  }

  override onContactMe(other: PhysicsMovie, _contact: Contact, _isAdd: boolean): void {
    const isLoud = Math.abs(this.velocityX) > LOUD.x || this.velocityY > LOUD.y;
    const isHero = this.physWorld.wumbas.some((hero) => hero === other);
    if (!isLoud || isHero || !this.sound || this.sound === "0") return;
    if (this.sound === "hit_rock") play(`hit_rock${(this._rocks++ % 3) + 1}`, this.x);
    else play(this.sound, this.x);
  }

  override get use(): Use {
    return this.canBeThrown === 0 ? "" : "work";
  }

  override mouseDown(): void {
    if (this._targetState === ItemThrow.STATE_READY) this.targetState = ItemThrow.STATE_TARGET;
    else super.mouseDown();
  }

  onEF(): void {
    if (this.canBeThrown === 0) return;
    if (this.arrow_mc.parent) this.placeArrow();
    const { currentWumba, levelComplete } = this.physWorld;
    const hero = levelComplete ? null : currentWumba;
    // Who has come to the way out with the others, or cheers, takes up nothing.
    const hasArrived = hero?.gainExit && !hero.isOneSelected;
    const isFree = hero !== null && !hasArrived && hero.shownAnimation !== "victory";
    const isThere = isFree && hero.myMC.hitTestObject(this.myMC);
    if (this._targetState !== ItemThrow.STATE_NO) {
      // Who aims moves his arms, and may no longer touch it for a moment.
      if (!isThere && hero?.state !== "throwing") this.targetState = ItemThrow.STATE_NO;
    } else if (isThere && hero?.isGoState) this.targetState = ItemThrow.STATE_READY;
  }

  /** It points down however the thing has rolled. */
  private placeArrow(): void {
    const turned = (this.rotation * Math.PI) / 180;
    this.arrow_mc.x = -OVER * Math.sin(turned);
    this.arrow_mc.y = -OVER * Math.cos(turned);
    this.arrow_mc.rotation = -this.rotation;
  }

  get targetState(): string {
    return this._targetState;
  }
  set targetState(state: string) {
    this._targetState = state;
    const isReady = state === ItemThrow.STATE_READY;
    this.myMC.filters = isReady ? [new GlowFilter(0xffffff, 1, 10, 10, 2, 1)] : [];
    this.buttonMode = isReady;
    if (isReady) this.addChild(this.arrow_mc);
    else if (this.arrow_mc.parent) this.removeChild(this.arrow_mc);
    this.placeArrow();
    const hero = this.physWorld.currentWumba;
    if (state === ItemThrow.STATE_TARGET) {
      play("apple_sound", this.x);
      hero?.beginThrowSmth(this);
    } else hero?.stopThrowSmth(this);
  }
}
