/*
 * Places canvases under the stage, each with its own Context3D, and keeps them in step with the
 * stage's offset and viewport. A stage gets its layers on first access through extras, but a
 * canvas comes only with requestContext3D, which also enters the layer in the stage's list and
 * announces the context later. Position and visibility may be set before that: they are
 * remembered, and applied once a canvas exists.
 */
import { extras } from "../display/extras";
import { Stage } from "../display/Stage";
import { Event } from "../events/Event";
import { EventDispatcher } from "../events/EventDispatcher";
import { setTimeout } from "../events/timing";
import type { CanvasLayer } from "../gpu/resources";
import { int } from "../kernel/numbers";
import { register } from "../kernel/register";
import { strict } from "../kernel/typeTests";
import { Vector$String } from "../language/vector/typedVectors";
import { Capabilities } from "../services/Capabilities";
import { Context3D } from "./Context3D";

const ATTRIBUTES = { alpha: false, premultipliedAlpha: true, depth: true, stencil: true };
/** As many as programs may count on. */
const LAYERS = 4;

/**
 * Counts on across all stages. The number is also the z-index, so layers made later lie above
 * earlier ones.
 */
let nextId = 0;

/** A layer under the display list, with a GPU device of its own. */
export class Stage3D extends EventDispatcher implements CanvasLayer {
  private _stage!: Stage;
  private _id!: int;
  private _canvas!: HTMLCanvasElement | null;
  private _context3D!: Context3D | null;
  private _x!: int;
  private _y!: int;
  private _visible!: boolean;

  static {
    // Defaults stand on the prototype, so they can be read before the constructor has assigned
    // anything.
    const fields = Stage3D.prototype;
    fields._id = 0;
    fields._canvas = null;
    fields._context3D = null;
    fields._x = 0;
    fields._y = 0;
    fields._visible = true;
    register(Stage3D, "zovir.display::Stage3D");
  }

  constructor(stage: Stage) {
    super();
    this._stage = strict(stage, Stage)!;
    this._id = nextId++;
  }

  /** Null until it was asked for. */
  get context3D(): Context3D | null {
    return this._context3D;
  }

  get x(): number {
    return this._x;
  }
  set x(value: number) {
    this._x = int(value);
    this.__updateTransform();
  }

  get y(): number {
    return this._y;
  }
  set y(value: number) {
    this._y = int(value);
    this.__updateTransform();
  }

  get visible(): boolean {
    return this._visible;
  }
  set visible(value: boolean) {
    this._visible = Boolean(value);
    if (this._canvas) this._canvas.style.visibility = this._visible ? "" : "hidden";
  }

  /** "context3DCreate" follows when the context can be used. */
  requestContext3D(_renderMode = "auto", _profile = "baseline"): void {
    const canvas = document.createElement("canvas");
    canvas.width = 0;
    canvas.height = 0;
    canvas.style.cssText = `position:absolute;left:0;top:0;transform-origin:0 0;z-index:${this._id}`;
    // Made before the old context is given up: if this throws, the layer keeps its former canvas
    // and context.
    const context = new Context3D(canvas, ATTRIBUTES, this);
    this._stage.__getBodyInternal()?.append(canvas);
    this._canvas?.remove();
    // Browsers keep a few contexts alone, and drop the oldest one: the stage's.
    this._context3D?.dispose();
    this._canvas = canvas;
    this._context3D = context;
    // From now on the stage lets the layers shine through.
    const layers = this._stage.__stage3Ds;
    // A repeated request finds the layer already listed and must not enter it twice.
    if (!layers.includes(this)) layers.push(this);
    // Assigned to itself for the setter's effect, which hides the new canvas if the layer was
    // hidden.
    this.visible = this._visible;
    // The delay lets the caller finish first, so a listener added right after the request still
    // hears the event.
    setTimeout(() => this.dispatchEvent(new Event(Event.CONTEXT3D_CREATE)), 1);
  }

  requestContext3DMatchingProfiles(profiles: Vector$String): void {
    // The profiles are checked for their type only and do not influence the request.
    strict(profiles, Vector$String);
    this.requestContext3D();
  }

  /** The device calls it when the canvas has got another size, the stage when it was moved. */
  __updateTransform(): void {
    const canvas = this._canvas;
    if (!canvas) return;
    const ratio = Capabilities.__getPixelAspectRatio();
    const { tx, ty } = this._stage.__internal.__matrix;
    const { width, height } = this._stage._viewport;
    const shrink = (length: number, available: number): number =>
      ratio === 1 ? 1 : Math.min(1, available / (length * ratio) || 1);
    // With a ratio of 2, a canvas 1000 wide and 1600 available, the scale is 1600 / 2000 = 0.8. It
    // does not exceed 1, and a result of 0 or NaN becomes 1.
    const scaleX = shrink(canvas.width, width);
    const scaleY = shrink(canvas.height, height);
    const left = this._x + tx / ratio;
    const top = this._y + ty / ratio;
    canvas.style.transform = `matrix(${scaleX}, 0, 0, ${scaleY}, ${left}, ${top})`;
  }
}

/**
 * Keeps one array for each stage, so repeated access gives the same layers, without the map itself
 * keeping a stage alive.
 */
const layersOf = new WeakMap<Stage, readonly Stage3D[]>();

extras.stage3Ds = (stage) => {
  let layers = layersOf.get(stage);
  if (!layers) {
    layers = Array.from({ length: LAYERS }, () => new Stage3D(stage));
    layersOf.set(stage, layers);
  }
  return layers;
};
