import { SystemBitmapData } from "../../render/bitmap/SystemBitmapData";
import { contextHook } from "../../render/contextHook";
import { debugFlags } from "../../render/debugFlags";
import { frameClock } from "../../render/frameClock";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import { sweepCaches } from "../engine/cachedObjects";
import { setPublicScope } from "../engine/dirty";
import { Drawable } from "../geometry/changes";
import type { Stage } from "../Stage";
import { releaseIdleImages } from "./registries";

const WHITE = 0xffffff;
const OPAQUE = 0xff000000;

/** What is to be seen of the stage: drawn when something has changed, and once more after that. */
export class Picture {
  /** When the display list was last made ready for drawing. */
  preparedAt = 0;

  private _color = WHITE;
  private _ctx: WebGLContext2D | null = null;
  /** Times to draw on after the last change. */
  private _redraws = 1;
  private _takesUpdates = false;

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
    const root = this._stage.__internal;
    root.__drawable = 0;
    return root.__predraw(this.ctx, 0, 0);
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
