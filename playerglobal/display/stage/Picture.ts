import { SystemBitmapData } from "../../render/bitmap/SystemBitmapData";
import { contextHook } from "../../render/contextHook";
import { debugFlags } from "../../render/debugFlags";
import { frameClock } from "../../render/frameClock";
import { pictureChanges } from "../../render/pictureChanges";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import { sweepCaches } from "../engine/cachedObjects";
import { setPublicScope } from "../engine/dirty";
import { Drawable } from "../geometry/changes";
import type { Stage } from "../Stage";
import { releaseIdleImages } from "./registries";

const WHITE = 0xffffff;
const OPAQUE = 0xff000000;

/** Objects count as moving, and are drawn so, for a few walks more. */
const WALKS_TO_REST = 8;
/** At rest the walk is still made after so many frames, or a third of a second: caches live by it. */
const FRAMES_AT_REST = 8;
const RESTS_PER_SECOND = 3;

/** What is to be seen of the stage: drawn when something has changed, and once more after that. */
export class Picture {
  /** When the display list was last made ready for drawing. */
  preparedAt = 0;

  private _color = WHITE;
  private _ctx: WebGLContext2D | null = null;
  /** Times to draw on after the last change. */
  private _redraws = 1;
  private _takesUpdates = false;
  /** What had changed by the end of the last walk, its own changes included. */
  private _seenChanges = -1;
  /** Walks in a row that found nothing changed. */
  private _quietWalks = 0;
  private _walkedInFrame = 0;

  constructor(private readonly _stage: Stage) {}

  /** Until `allowUpdate`, no event draws on its own: a drawing is to follow. */
  begin(): void {
    this._takesUpdates = false;
    this.ctx.batchStart();
  }

  /** Answers whether anything has changed since the last time. */
  show(): boolean {
    const scope = setPublicScope(0);
    try {
      const hasChanged = this._prepare() || this.ctx.dirty() || debugFlags.renderDebug;
      this.preparedAt = performance.now();
      if (hasChanged) this._redraws = 2;
      if (this._redraws > 0) {
        this._draw();
        this._redraws--;
      } else {
        this.ctx.batchStop();
      }
      return hasChanged;
    } finally {
      setPublicScope(scope);
    }
  }

  /** Renews what is drawn of the objects. Answers whether anything visible has changed. */
  private _prepare(): boolean {
    if (this._isAtRest()) return false;
    const root = this._stage.__internal;
    const isTouched = this._seenChanges !== pictureChanges.count;
    root.__drawable = 0;
    pictureChanges.mustAsk = false;
    const hasChanged = root.__predraw(this.ctx, 0, 0);
    this._quietWalks = hasChanged || isTouched ? 0 : this._quietWalks + 1;
    this._seenChanges = pictureChanges.count;
    this._walkedInFrame = frameClock.frame;
    return hasChanged;
  }

  /** Whether a walk through the display list would find it as the last one left it. */
  private _isAtRest(): boolean {
    if (this._seenChanges !== pictureChanges.count || this._quietWalks < WALKS_TO_REST)
      return false;
    // Whatever is drawn must have been prepared.
    if (pictureChanges.mustAsk || this._redraws > 0 || this.ctx.dirty() || debugFlags.renderDebug)
      return false;
    const frames = frameClock.frame - this._walkedInFrame;
    return frames < Math.min(FRAMES_AT_REST, frameClock.frameRate / RESTS_PER_SECOND);
  }

  private _draw(): void {
    const { ctx, _stage: stage } = this;
    const root = stage.__internal;
    ctx.enter((root.__drawable & Drawable.SHADER_BLEND) !== 0);
    ctx.save();
    try {
      if (stage.__stage3Ds.length > 0) ctx.clear();
      else ctx.fill((OPAQUE | this._color) >>> 0);
      root.__draw(ctx, false);
      root.__setDirty0();
    } finally {
      ctx.restore();
    }
    ctx.batchStop();
    ctx.present();
  }

  /** After the drawing, when what it used counts as used. */
  clearUnused(): void {
    sweepCaches();
    releaseIdleImages();
    SystemBitmapData.__clearUnused();
  }

  /** Draws the next time even if nothing has changed. */
  redraw(): void {
    this._redraws = Math.max(this._redraws, 1);
  }

  allowUpdate(): void {
    this._takesUpdates = true;
  }

  /** Draws at once for an event that asks for it, but only once between two frames. */
  update(): void {
    if (this._stage._clock.isPaused || !this._takesUpdates) return;
    this.begin();
    this.show();
  }

  /** Tells the renderer, which counts the age of its textures in movie frames. */
  countFrame(): void {
    this.ctx.frameNumber(frameClock.frame);
    this.ctx.frameRate(frameClock.frameRate);
  }

  get ctx(): WebGLContext2D {
    this._ctx ??= contextHook.current!.getCtx(this._stage.mId);
    return this._ctx;
  }
  set ctx(value: WebGLContext2D) {
    this._ctx = value;
  }

  /** Behind all objects. */
  get color(): number {
    return this._color;
  }
  set color(value: number) {
    this._color = value & WHITE;
    this.redraw();
  }
}
