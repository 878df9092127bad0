import { scheduler } from "../../kernel/async";
import { time } from "../../kernel/time";
import { debugFlags } from "../../render/debugFlags";
import type { Stage } from "../Stage";

const DEFAULT_FRAME_RATE = 24;
/** Browsers are taken to draw so often; movies cannot run faster. */
const BROWSER_FRAME_RATE = 60;
const BROWSER_FRAME_TIME = 1000 / BROWSER_FRAME_RATE;
/** Up to this rate the scripts of one callback may take a frame's time, above it a little more. */
const UNHURRIED_FRAME_RATE = 20;

/** So many frames make the average browser frame time. */
const AVERAGED_FRAMES = 60;
/** A movie frame that is due within this share of a browser frame runs now, not one frame late. */
const EARLY_SHARE = 1 / 4;

/**
 * Where every frame begins: the browser draws, and the clock decides whether the movie moves on.
 * `Movie` then runs the frame, and `Picture` shows it. All times are in milliseconds.
 */
export class Clock {
  /** After frames that took too long, runs more of the next ones, so that the movie keeps its pace. */
  catchesUp = false;

  private _frameRate = 0;
  private _frameTime = Number.NaN;
  /** So long the scripts of one browser frame may run before further movie frames are left out. */
  private _longestRun = 0;
  /** Average time between browser frames. */
  private _browserFrameTime = BROWSER_FRAME_TIME;
  /** Time until the next movie frame; below 0 when it is late. */
  private _wait = 0;
  /** What slow frames have left behind, while the clock catches up. */
  private _owed = 0;
  private _lastFrameAt = Number.NaN;
  private _request = 0;
  private _isDriven = false;
  private _isStopped = false;
  private _isPaused = false;
  private _isResting = false;

  constructor(private readonly _stage: Stage) {}

  start(): void {
    if (this._isStopped || this._isDriven) return;
    this._request = requestAnimationFrame(this._onBrowserFrame);
  }

  /** The next frame is asked for first, so that an error ends only this one. */
  private readonly _onBrowserFrame = (): void => {
    this.start();
    if (this._isPaused) return;
    try {
      this._passBrowserFrame();
    } finally {
      this._stage._picture.allowUpdate();
    }
  };

  private _passBrowserFrame(): void {
    const now = time.now();
    const elapsed = now - this._lastFrameAt;
    this._lastFrameAt = now;
    const average = this._browserFrameTime + (elapsed - this._browserFrameTime) / AVERAGED_FRAMES;
    this._browserFrameTime = Math.min(average, BROWSER_FRAME_TIME);
    const isResized = this._stage._viewport.follow();
    const frames = this._isResting ? 0 : Number(this._isFrameDue(elapsed)) + this._takeOwedFrames();
    // A resized canvas is blank until it is drawn.
    if (frames > 0 || isResized) this._showFrames(frames);
  }

  /**
   * Counts the time down to the next movie frame. What was late or early is made up for, so the
   * movie keeps its rate on every display; what a slow frame leaves behind is at most one movie frame.
   */
  private _isFrameDue(elapsed: number): boolean {
    const wait = Math.max(this._wait - elapsed, -this._frameTime);
    const isDue =
      wait < this._browserFrameTime * EARLY_SHARE ||
      Math.round(elapsed) >= Math.round(this._frameTime);
    this._wait = isDue ? wait + this._frameTime : wait;
    return isDue;
  }

  private _showFrames(frames: number): void {
    const { _movie, _picture, __stats } = this._stage;
    const start = performance.now();
    _picture.begin();
    _movie.tidy();
    // The debug view of the renderer looks at a movie that stands still.
    const ran = debugFlags.renderDebug ? 0 : this._runFrames(frames, start);
    const afterPhases = performance.now();
    _picture.show();
    _picture.clearUnused();
    const end = performance.now();
    const phases = afterPhases - start;
    const { preparedAt } = _picture;
    __stats?.frame(ran, phases, preparedAt - afterPhases, end - preparedAt);
    if (this.catchesUp) this._oweFrames(phases, end - afterPhases);
  }

  /** Answers how many frames ran before the time was up. */
  private _runFrames(frames: number, start: number): number {
    for (let ran = 0; ran < frames; ) {
      this._stage._movie.runFrame();
      ran++;
      if (performance.now() - start > this._longestRun) return ran;
    }
    return frames;
  }

  // Catching up.

  private _takeOwedFrames(): number {
    if (!this.catchesUp) return 0;
    let frames = 0;
    while (this._owed >= this._frameTime) {
      frames++;
      this._owed = Math.trunc(this._owed - this._frameTime);
    }
    return frames;
  }

  /** When scripts take longer than drawing, running more of them would only make it worse. */
  private _oweFrames(phases: number, draw: number): void {
    let total = phases + draw;
    if (phases > draw) total *= draw / phases;
    if (total <= this._frameTime) return;
    const late = Math.min(total - this._frameTime, this._longestRun);
    this._owed = Math.trunc(this._owed + late);
  }

  // Settings.

  /** Frames and timers stand still, as they do while the page is hidden. */
  get isPaused(): boolean {
    return this._isPaused;
  }
  set isPaused(value: boolean) {
    this._isPaused = value;
    if (value) scheduler.pause();
    else scheduler.resume();
  }

  /** The movie and its time stand still, but it can still be seen, also in a page of another size. */
  get isResting(): boolean {
    return this._isResting;
  }
  set isResting(value: boolean) {
    this._isResting = value;
    if (this._isDriven) return;
    if (value) time.stop();
    else time.release();
    this._lastFrameAt = time.now();
  }

  get frameRate(): number {
    return this._frameRate;
  }
  /** Whole frames a second, from 1 to 60. */
  set frameRate(value: number) {
    let rate = Number(value);
    if (Number.isNaN(rate) || rate === Number.POSITIVE_INFINITY) rate = DEFAULT_FRAME_RATE;
    rate = Math.min(Math.max(rate, 1), BROWSER_FRAME_RATE);
    if (rate === this._frameRate) return;
    this._frameRate = Math.trunc(rate);
    this._frameTime = 1000 / this._frameRate;
    this._browserFrameTime = BROWSER_FRAME_TIME;
    const share = Math.max(this._frameRate, UNHURRIED_FRAME_RATE) / UNHURRIED_FRAME_RATE;
    this._longestRun = Math.trunc(this._frameTime * share);
    this._lastFrameAt = time.now();
    this._stage.__stats?.setFrameRate(this._frameRate);
  }

  /** For good: the page has to be loaded again. */
  stop(): void {
    this._isStopped = true;
    cancelAnimationFrame(this._request);
  }

  // Driven by hand.

  /** For tests: from now on timers and the movie stand still but for `advance`. */
  drive(): void {
    this._isDriven = true;
    cancelAnimationFrame(this._request);
    time.stop();
  }

  /** Runs so many movie frames at once; `draw` shows the last one. */
  advance(frames: number, draw: boolean): void {
    if (!this._isDriven) throw new globalThis.Error("Only a driven clock can be moved on.");
    const { _movie, _picture } = this._stage;
    this._stage._viewport.follow();
    for (let i = 0; i < frames && !this._isResting; i++) {
      time.advance(this._frameTime);
      _movie.tidy();
      _movie.runFrame();
    }
    if (!draw) return;
    _picture.show();
    _picture.clearUnused();
  }

  /** The movie goes on by itself. */
  release(): void {
    if (!this._isDriven) return;
    this._isDriven = false;
    time.release();
    this._lastFrameAt = time.now();
    this.start();
  }
}
