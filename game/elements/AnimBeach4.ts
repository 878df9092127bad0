import type { DisplayObject, MovieClip } from "zovir/display";
import { Event, TimerEvent } from "zovir/events";
import { register, trace } from "zovir/model";
import { Timer } from "zovir/utils";
import { CharacterOther } from "../creatures/CharacterOther";
import { MyFunc } from "../framework/MyFunc";
import { play } from "../sound/play";
import { PhysicsDontTouch } from "./PhysicsDontTouch";

/** Of the worm's film, where it comes out of each hole and where it goes back in. */
const HOLES = [
  { mark: "hit1", shows: 1, hides: 47 },
  { mark: "hit2", shows: 160, hides: 207 },
  { mark: "hit3", shows: 79, hides: 128 },
];
/** In milliseconds. */
const PAUSE = 3000;

/** A worm in a fruit with three holes. With a hero on each it has nowhere to go but out. */
export class AnimBeach4 extends PhysicsDontTouch {
  private readonly worm_mc = this.myMC.getChildByName("worm_mc") as MovieClip;
  private readonly _marks = HOLES.map(({ mark }) => this.myMC.getChildByName(mark));
  private readonly timerShow = new Timer(PAUSE);
  private _plant: CharacterOther | null = null;
  private _free = [0, 1, 2];
  /** Where the worm is; -1: in its fruit. */
  private _hole = -1;
  private _isOver = false;

  static {
    register(AnimBeach4, "VurArev::AnimBeach4");
  }

  constructor(id: string) {
    super(id);
    for (const mark of this._marks) if (mark) mark.visible = false;
    this.worm_mc.stop();
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    this.addRemTimer(this.timerShow, TimerEvent.TIMER, this.onTimerShow, on, true);
    this.addRemEvList(this, Event.ENTER_FRAME, this.onEF, on);
  }

  /** It has no body. */
  override createMyObject(): void {
    const partners = this.physWorld.getPairsById(this);
    this._plant = partners.find((one) => one instanceof CharacterOther) ?? null;
    if (!this._plant) this.report("feeds nobody");
    this.onTimerShow();
  }

  onTimerShow(): void {
    if (this._isOver || this._free.length === 0) return;
    this._hole = this._free[MyFunc.random(this._free.length)];
    this.worm_mc.gotoAndPlay(HOLES[this._hole].shows);
    play(`caterpillar_tongue${MyFunc.random(2) + 1} delay=0.8`, this.x);
  }

  onEF(): void {
    if (this._isOver) return;
    this._free = [0, 1, 2].filter((i) => !this.isCovered(this._marks[i]));
    if (this._free.length === 0) this.end();
    else if (this._hole !== -1 && !this._free.includes(this._hole)) {
      this.worm_mc.gotoAndPlay(HOLES[this._hole].hides);
      this._hole = -1;
      this.timerShow.reset();
      this.timerShow.start();
      trace("timerShow.reset");
    }
  }

  private isCovered(mark: DisplayObject | null): boolean {
    return mark !== null && this.physWorld.wumbas.some(({ myMC }) => myMC.hitTestObject(mark));
  }

  /** The plant's own film has the fruit from here on. */
  private end(): void {
    this._isOver = true;
    trace("isEnd");
    this.visible = false;
    const plant = this._plant;
    if (!plant) return;
    play("worm_sound delay=0.3", plant.x);
    play("monster_eat delay=1.5", plant.x);
    plant.die(this);
    plant.showAnimation("apple");
  }
}
