import {
  type DisplayObject,
  type DisplayObjectContainer,
  type MovieClip,
  SimpleButton,
  Sprite,
} from "zovir/display";
import { Event, type EventDispatcher, MouseEvent, TimerEvent } from "zovir/events";
import { register } from "zovir/model";
import { Timer } from "zovir/utils";

type Listener<E extends Event = Event> = (event: E) => unknown;

interface LaterCall {
  readonly timer: Timer;
  readonly run: () => void;
}

/** Names that the runtime gives to children without one. */
const UNNAMED = /^instance\d+$/;

/**
 * What every screen, window, button and thing of a level is. It has two hooks: `setEventListeners`
 * when it comes on the stage and when it goes, `onMyBtnClick` for clicks on buttons within it.
 * Overrides call their base first.
 */
export class Base extends Sprite {
  private _isStarted = false;
  private laterFuncObjs: LaterCall[] = [];
  private _endWatches = new Map<MovieClip, () => void>();

  static {
    register(Base, "VurArev.GameTemplate::Base");
  }

  constructor() {
    super();
    this.addEventListener(Event.ADDED_TO_STAGE, this.onAddDel);
    this.addEventListener(Event.REMOVED_FROM_STAGE, this.onAddDel);
  }

  /** Whether a click on it reaches `onMyBtnClick` of what it is in. */
  get isButton(): boolean {
    return false;
  }

  /** Adds with `on`, removes without: one method for both, so that neither is forgotten. */
  setEventListeners(on: boolean): void {
    this.addRemEvList(this, MouseEvent.CLICK, this.btnClick, on);
  }

  onMyBtnClick(_button: DisplayObject): void {}

  /**
   * Sets the fields that are named like the container's children. Field initialisers run after the
   * base's constructor and would undo it: declare such fields with "!".
   */
  getMyMcsPropertiesFrom(container: DisplayObjectContainer): void {
    const fields = this as unknown as Record<string, DisplayObject>;
    for (let i = 0; i < container.numChildren; i++) {
      const child = container.getChildAt(i);
      if (child?.name && !UNNAMED.test(child.name)) fields[child.name] = child;
    }
  }

  addChildExt<T extends DisplayObject>(
    parent: DisplayObjectContainer,
    child: T,
    x = 0,
    y = 0,
    scale = Number.NaN,
  ): T {
    child.x = x;
    child.y = y;
    if (!Number.isNaN(scale)) {
      child.scaleX = scale;
      child.scaleY = scale;
    }
    parent.addChild(child);
    return child;
  }

  addRemEvList<E extends Event = Event>(
    dispatcher: EventDispatcher,
    type: string,
    listener: Listener<E>,
    on: boolean,
  ): void {
    if (on) dispatcher.addEventListener(type, listener);
    else dispatcher.removeEventListener(type, listener);
  }

  /** Added, the timer runs its whole time from now; removed, it goes on unless `stop` is set. */
  addRemTimer(
    timer: Timer,
    type: string,
    listener: Listener<TimerEvent>,
    on: boolean,
    stop = false,
  ): void {
    this.addRemEvList(timer, type, listener, on);
    if (on) {
      timer.reset();
      timer.start();
    } else if (stop) timer.stop();
  }

  startStopTimer(timer: Timer, on: boolean): void {
    if (on) timer.start();
    else timer.stop();
  }

  /** Calls once after so many seconds, unless this object has left the stage by then. */
  funcLater<A extends unknown[]>(call: (...args: A) => unknown, seconds: number, args: A): void {
    const timer = new Timer(1000 * Math.max(seconds, 0), 1);
    this.laterFuncObjs.push({ timer, run: () => call(...args) });
    this.addRemTimer(timer, TimerEvent.TIMER, this.onFuncLater, true);
  }

  onFuncLater(event: TimerEvent): void {
    const due = this.laterFuncObjs.find(({ timer }) => timer === event.target);
    this.laterFuncObjs = this.laterFuncObjs.filter((each) => each !== due);
    if (this.stage) due?.run();
  }

  /** Calls once when the clip has reached its last frame. A clip has one such call at a time. */
  addRemWaitingEnd(clip: MovieClip, call: () => void, on: boolean): void {
    if (on) this._endWatches.set(clip, call);
    else this._endWatches.delete(clip);
    this.addRemEvList(this, Event.EXIT_FRAME, this.onWatchEnds, this._endWatches.size > 0);
  }

  onWatchEnds(): void {
    for (const [clip, call] of this._endWatches) {
      if (clip.currentFrame < clip.totalFrames) continue;
      this.addRemWaitingEnd(clip, call, false);
      call();
    }
  }

  removeMe(): void {
    this.parent?.removeChild(this);
  }

  onAddDel(event: Event): void {
    const isAdded = event.type === Event.ADDED_TO_STAGE;
    if (isAdded === this._isStarted) return;
    this._isStarted = isAdded;
    this.setEventListeners(isAdded);
  }

  btnClick(event: MouseEvent): void {
    let button: DisplayObject | null = null;
    // The outermost one: a button of the framework may hold a simple one.
    for (let at = event.target as DisplayObject | null; at && at !== this; at = at.parent) {
      if (at instanceof SimpleButton || (at instanceof Base && at.isButton)) button = at;
    }
    if (button) this.onMyBtnClick(button);
  }
}
