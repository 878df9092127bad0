/** Display lists made by dice, to find out whether what is kept between frames ever shows. */
import { Bitmap } from "../display/Bitmap";
import { currentStage } from "../display/currentStage";
import type { DisplayObject } from "../display/DisplayObject";
import { DisplayObjectContainer } from "../display/DisplayObjectContainer";
import { sweepCaches } from "../display/engine/cachedObjects";
import type { DisplayObjectContainerInternal } from "../display/engine/DisplayObjectContainerInternal";
import type { DisplayObjectInternal } from "../display/engine/DisplayObjectInternal";
import { setPublicScope } from "../display/engine/dirty";
import type { StateOwnerInternal } from "../display/engine/StateOwnerInternal";
import { ColorTransform } from "../display/geometry/ColorTransform";
import { Dirty } from "../display/geometry/changes";
import { Matrix } from "../display/geometry/Matrix";
import { Rectangle } from "../display/geometry/Rectangle";
import type { Graphics } from "../display/graphics/Graphics";
import { Shape } from "../display/Shape";
import { SimpleButton } from "../display/SimpleButton";
import { Sprite } from "../display/Sprite";
import type { Stage } from "../display/Stage";
import { bareStage } from "../display/testing";
import type { BitmapFilter } from "../filters/BitmapFilter";
import { BlurFilter } from "../filters/BlurFilter";
import { DropShadowFilter } from "../filters/DropShadowFilter";
import "../filters/fillSlots";
import { GlowFilter } from "../filters/GlowFilter";
import type { WContext3D } from "../gpu/WContext3D";
import { BitmapData } from "../render/bitmap/BitmapData";
import { frameClock } from "../render/frameClock";
import { openContext } from "../render/testing";
import type { WebGLContext2D } from "../render/WebGLContext2D";
import { SWF } from "../swf/SWF";
import { registeredSWFs } from "../swf/usage";
import { TextField } from "../text/field/TextField";
import { TextFormat } from "../text/TextFormat";

/**
 * Pixels of a picture. The context that compareList() opens, the background and the bytes that
 * Film reads back all go by these two, so play() needs a context of just this size.
 */
export const WIDTH = 200;
export const HEIGHT = 150;
/**
 * Also sets the length of the buffer in Film and the latest start of a rest in _animate(). Frames
 * count from 0 to 19, so a rest that starts at 20 never begins.
 */
const FRAMES = 20;
/** Frames without a change, at most. */
const LONGEST_REST = 5;
/** The file that the symbols are from. */
const FILE = 77;
/**
 * Picked by place, like the lists below: adding or reordering entries gives the seeds other
 * display lists, and the seeds listed in the test no longer stand for the same cases.
 */
const PALETTE = [0xc02040, 0x20a040, 0x2040c0, 0xc0a020, 0xffffff, 0x101010];
const BLEND_MODES = [
  "normal",
  "layer",
  "multiply",
  "screen",
  "add",
  "difference",
  "alpha",
  "erase",
];

/** The same numbers for the same seed. */
class Dice {
  constructor(private _state: number) {
    // Multiplying by an odd factor and the exclusive or can both be undone within 32 bits, so two
    // different 32-bit seeds never start from the same state.
    this._state = (Math.imul(_state, 0x9e3779b1) ^ 0x5bd1e995) >>> 0;
  }

  /** From 0 to below 1. */
  next(): number {
    // An odd step that wraps at 32 bits passes through all 2 ** 32 states before one comes again.
    this._state = (this._state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(this._state ^ (this._state >>> 15), 1 | this._state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    // The last shift by 0 makes the number unsigned. A negative one would let from() fall below
    // its least.
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  }
  chance(share: number): boolean {
    return this.next() < share;
  }
  /** Whole, both ends included. */
  from(least: number, most: number): number {
    // As next() stays below 1, the upper end is reached but not passed: from(4, 12) gives 4 +
    // floor(4.5) = 8 for 0.5, and 4 + floor(8.91) = 12 for 0.99.
    return least + Math.floor(this.next() * (most - least + 1));
  }
  of<T>(choice: readonly T[]): T {
    // Repeated entries weigh more: of([1, 1, 2]) gives 1 in two cases out of three. An empty list
    // still uses up a number and gives undefined.
    return choice[this.from(0, choice.length - 1)];
  }
}

/**
 * A display list and what happens to it. Each step can be left out without changing the others, which
 * finds those that matter.
 */
export class RandomList {
  readonly stage: Stage;
  /**
   * The log of what was done. simplify() reads the number at the start of an entry, so that form
   * has to stay.
   */
  readonly steps: string[] = [];
  private readonly _dice: Dice;
  /**
   * An object's place here is the number in its name. Nothing is taken out, so an object that has
   * left the stage can still be changed, serve as a mask or join again.
   */
  private readonly _objects: DisplayObject[] = [];
  /**
   * Possible parents: the stage and the sprites. Symbols stay out though they are containers, so
   * their ten parts keep the places that alter() looks up.
   */
  private readonly _containers: DisplayObjectContainer[] = [];
  /** What goes on from frame to frame. */
  private readonly _motions: ((frame: number) => void)[] = [];
  private _count = 0;
  private _rest = 0;

  constructor(
    seed: number,
    private readonly _skipped: ReadonlySet<number> = new Set(),
  ) {
    this._dice = new Dice(seed);
    this.stage = bareStage();
    const ratio = this._dice.of([1, 1, 2]);
    // The matrix is written directly, so the world transform has to be marked invalid right after.
    // A ratio of 2 shows everything twice as large in a picture of the same size.
    this.stage.__internal.__createTransform()._matrix.__setTo(ratio, 0, 0, ratio, 0, 0);
    this.stage.__internal.__setWorldTransformInvalid();
    this._containers.push(this.stage);
    this._addBackground();
    const count = this._dice.from(4, 12);
    // Objects come before changes and motions, which both choose from _objects and would get
    // undefined from an empty list.
    for (let i = 0; i < count; i++) this._addObject();
    for (let i = 0; i < count; i++) this._change();
    for (let i = this._dice.from(0, 3); i > 0; i--) this._animate();
  }

  /** What a program does before the frame is drawn. */
  next(frame: number): void {
    for (const move of this._motions) move(frame);
    // Motions have already run, so only new steps wait. With _rest at 2, two calls end here and
    // the third makes changes. At 0 it drops to -1, but is set anew below.
    if (this._rest-- > 0) return;
    // Starts with spaces, so simplify() finds no step number in it.
    this.steps.push(`  frame ${frame}:`);
    const changes = this._dice.from(1, 3);
    for (let i = 0; i < changes; i++) this._change();
    this._rest = this._dice.chance(0.5) ? 0 : this._dice.from(1, LONGEST_REST);
  }

  /**
   * A left-out step uses up its number but is neither run nor logged. Callers draw from the dice
   * before they call this: a draw inside the work would be missing when the step is skipped, and
   * would shift the choices after it.
   */
  private _do(what: string, work: () => void): void {
    const step = this._count++;
    if (this._skipped.has(step)) return;
    this.steps.push(`${step}: ${what}`);
    work();
  }

  /** Blend modes show on colours only. */
  private _addBackground(): void {
    // Neither a step nor one of _objects, so it cannot be left out and no change picks it. Other
    // objects can still join beneath it, at index 0.
    const background = this.stage.addChild(new Shape());
    background.graphics.beginFill(0xa0c8e0);
    background.graphics.drawRect(0, 0, WIDTH, HEIGHT / 2);
    background.graphics.beginFill(0xe8b890);
    background.graphics.drawRect(0, HEIGHT / 2, WIDTH, HEIGHT / 2);
  }

  private _addObject(): void {
    const dice = this._dice;
    // Chosen before the new object is added to _containers, so a sprite cannot be put into itself.
    const parent = dice.chance(0.3) ? this.stage : dice.of(this._containers);
    const object = this._make();
    const id = this._objects.push(object) - 1;
    const into = this._nameOf(parent);
    if (object instanceof Sprite) this._containers.push(object);
    const isInner = parent !== this.stage;
    const x = isInner ? dice.from(-10, 30) : dice.from(0, 80);
    const y = isInner ? dice.from(-10, 30) : dice.from(0, 50);
    const name = `${object.constructor.name}${id}`;
    // Without this step the object has no parent and is not moved to its place, but it keeps its
    // number and can still come in through _join().
    this._do(`${name} into ${into} at ${x}, ${y}`, () => {
      Object.assign(object, { x, y });
      parent.addChild(object);
    });
  }

  private _nameOf(object: DisplayObject): string {
    const id = this._objects.indexOf(object);
    return id < 0 ? "stage" : `${object.constructor.name}${id}`;
  }

  private _make(): DisplayObject {
    // Twelve equal chances: three for a shape, three for a drawn sprite, one for an empty sprite,
    // two for a bitmap, and one each for text, symbol and button.
    const kind = this._dice.from(0, 11);
    if (kind < 3) return this._drawing(new Shape());
    if (kind < 6) return this._drawing(new Sprite());
    if (kind < 7) return new Sprite();
    if (kind < 9) return new Bitmap(this._image(), "auto", this._dice.chance(0.7));
    if (kind < 10) return this._text();
    if (kind < 11) return this._symbol();
    return new SimpleButton(this._drawing(new Sprite()), this._drawing(new Sprite()));
  }

  private _drawing<T extends Shape | Sprite>(object: T): T {
    this._draw(object.graphics);
    return object;
  }

  private _draw(graphics: Graphics): void {
    const dice = this._dice;
    const size = dice.from(10, 50);
    const color = dice.of(PALETTE);
    const alpha = dice.of([1, 1, 0.5]);
    if (dice.chance(0.2)) graphics.lineStyle(dice.from(1, 4), dice.of(PALETTE));
    graphics.beginFill(color, alpha);
    const kind = dice.from(0, 3);
    if (kind === 0) graphics.drawCircle(size / 2, size / 2, size / 2);
    else if (kind === 1) graphics.drawRect(0, 0, size, size * 0.8);
    else if (kind === 2) graphics.drawRoundRect(0, 0, size, size, 12, 12);
    else {
      graphics.moveTo(0, 0);
      graphics.lineTo(size, 0);
      graphics.lineTo(0, size);
    }
    graphics.endFill();
  }

  private _image(): BitmapData {
    const dice = this._dice;
    const side = dice.from(10, 40);
    const data = new BitmapData(side, side, true, 0);
    // Leaves a clear border two pixels wide: a side of 10 gives an opaque square of 6 by 6. The
    // palette has no alpha, so it is added here.
    data.fillRect(new Rectangle(2, 2, side - 4, side - 4), 0xff000000 | dice.of(PALETTE));
    data.fillRect(new Rectangle(4, 4, side / 3, side / 4), 0x80ffffff);
    return data;
  }

  private _text(): TextField {
    const field = new TextField();
    // Has to come before the text, as the default format applies to text that is set afterwards.
    field.defaultTextFormat = new TextFormat(null, this._dice.from(10, 24), this._dice.of(PALETTE));
    field.text = String(this._dice.from(100, 9999));
    return field;
  }

  /** An instance of a symbol with many parts, which all its instances show as one picture. */
  private _symbol(): DisplayObjectContainer {
    // The scope from before is handed back at the end. A way out in between would leave it at 0.
    const scope = setPublicScope(0);
    const symbol = new DisplayObjectContainer();
    // Instances with the same tag count as one symbol and must look alike, so colours and places
    // below come from the tag and the index, not from the dice.
    const tag = this._dice.from(1, 2);
    for (let i = 0; i < 10; i++) {
      const part = new Shape();
      part.graphics.__beginFill(PALETTE[(i + tag) % PALETTE.length]);
      part.graphics.drawCircle(5, 5, 5);
      // 5 and 3 have no common factor, so the ten parts all lie at different places: part 7 is at
      // 18, 8.
      Object.assign(part, { x: 9 * (i % 5), y: 8 * (i % 3) });
      symbol.addChild(part);
    }
    Object.assign(symbol.__internal, { __staticContent: 1, __swfUID: FILE, __swfTagUID: tag });
    setPublicScope(scope);
    return symbol;
  }

  private _change(): void {
    const object = this._dice.of(this._objects);
    const change = this._dice.of(CHANGES);
    this[change](object, this._nameOf(object));
  }

  /** Moves, turns or changes an object in each frame but for a rest. */
  private _animate(): void {
    const dice = this._dice;
    const object = dice.of(this._objects);
    const kind = dice.of(["x", "y", "rotation", "scaleX", "alpha", "content"] as const);
    const rest = dice.from(4, FRAMES);
    const end = rest + dice.from(1, 8);
    const step = dice.of([1, 3, -2]);
    const around = object.parent ?? object;
    if (around !== this.stage && dice.chance(0.6)) this._filter(around, this._nameOf(around));
    this._do(
      `${this._nameOf(object)} changes its ${kind} by ${step}, but from ${rest} to ${end}`,
      () => {
        this._motions.push((frame) => {
          // With a rest of 6 and an end of 9, frames 6, 7 and 8 stand still and the motion goes on
          // in frame 9.
          if (frame >= rest && frame < end) return;
          if (kind === "content") alter(object, (frame % 7) + 1, 0x203010 * frame);
          else object[kind] += kind === "scaleX" || kind === "alpha" ? step / 20 : step;
        });
      },
    );
  }

  private _set(object: DisplayObject, name: string, values: Partial<DisplayObject>): void {
    this._do(`${name} ${JSON.stringify(values)}`, () => Object.assign(object, values));
  }

  _move(object: DisplayObject, name: string): void {
    this._set(object, name, { x: this._dice.from(-20, 90), y: this._dice.from(-20, 60) });
  }
  _turn(object: DisplayObject, name: string): void {
    this._set(object, name, { rotation: this._dice.of([0, 0, 90, 30, -45, 10]) });
  }
  _scale(object: DisplayObject, name: string): void {
    const choice = [1, 1, 1.1, 0.6, 1.5, 2, -1];
    this._set(object, name, { scaleX: this._dice.of(choice), scaleY: this._dice.of(choice) });
  }
  _fade(object: DisplayObject, name: string): void {
    this._set(object, name, { alpha: this._dice.of([1, 1, 1, 0.5, 0.8, 0.7, 0]) });
  }
  _hide(object: DisplayObject, name: string): void {
    this._set(object, name, { visible: this._dice.chance(0.8) });
  }
  _blend(object: DisplayObject, name: string): void {
    this._set(object, name, { blendMode: this._dice.of(BLEND_MODES) });
  }
  _cache(object: DisplayObject, name: string): void {
    this._set(object, name, { cacheAsBitmap: this._dice.chance(0.7) });
  }
  _tint(object: DisplayObject, name: string): void {
    // All three are drawn even when the tint is taken away. The last is added to red; blue and
    // alpha keep their values.
    const [red, green, more] = [this._dice.next(), this._dice.next(), this._dice.from(-80, 80)];
    const isPlain = this._dice.chance(0.4);
    this._do(`${name} tinted ${isPlain ? "no more" : [red, green, more]}`, () => {
      object.transform.colorTransform = isPlain
        ? new ColorTransform()
        : new ColorTransform(red, green, 1, 1, more, 0, 0);
    });
  }
  _filter(object: DisplayObject, name: string): void {
    const dice = this._dice;
    // When none of the three is picked, in about 39 cases out of 100, the empty array takes away
    // the filters the object had.
    const filters: BitmapFilter[] = [];
    const color = dice.of(PALETTE);
    const size = dice.from(2, 8);
    if (dice.chance(0.3)) filters.push(new GlowFilter(color, 1, size, size, 3));
    if (dice.chance(0.3))
      filters.push(new DropShadowFilter(dice.from(0, 12), 45, color, 0.8, size));
    if (dice.chance(0.2)) filters.push(new BlurFilter(size, size));
    const names = filters.map((filter) => filter.constructor.name);
    this._do(`${name} filtered by ${names} ${size}`, () => {
      object.filters = filters;
    });
  }
  _mask(object: DisplayObject, name: string): void {
    // The mask may be an object without a parent, which the walk through the children in forget()
    // does not meet.
    const mask = this._dice.chance(0.3) ? null : this._dice.of(this._objects);
    this._do(`${name} masked by ${mask && this._nameOf(mask)}`, () => {
      object.mask = mask;
    });
  }
  _scroll(object: DisplayObject, name: string): void {
    const dice = this._dice;
    const window = [dice.from(-5, 10), dice.from(-5, 10), dice.from(10, 60), dice.from(10, 60)];
    const isOpen = dice.chance(0.5);
    this._do(`${name} scrolled to ${isOpen ? null : window}`, () => {
      object.scrollRect = isOpen ? null : new Rectangle(...window);
    });
  }
  _slice(object: DisplayObject, name: string): void {
    const isPlain = this._dice.chance(0.4);
    this._do(`${name} sliced ${!isPlain}`, () => {
      // Reaches from 4 to 8 across and from 4 to 7 down, which lies inside even the smallest
      // rectangle of _draw(), 10 by 8.
      object.scale9Grid = isPlain ? null : new Rectangle(4, 4, 4, 3);
    });
  }
  _leave(object: DisplayObject, name: string): void {
    const stays = this._dice.chance(0.5);
    this._do(`${name} ${stays ? "comes to the front" : "leaves"}`, () => {
      // Read before the removal, which clears it. For an object without a parent the step does
      // nothing.
      const { parent } = object;
      parent?.removeChild(object);
      if (stays) parent?.addChild(object);
    });
  }
  _join(object: DisplayObject, name: string): void {
    const parent = this._dice.of(this._containers);
    // A share instead of an index, because the number of children depends on the steps before. 0.9
    // of 4 children gives index 3; without children it is 0.
    const at = this._dice.next();
    this._do(`${name} joins ${this._nameOf(parent)} at ${at.toFixed(2)}`, () => {
      // Goes from the new parent up to the top. Meeting the object there means that it would end
      // up inside itself, so the step then does nothing.
      for (let above: DisplayObject | null = parent; above !== null; above = above.parent) {
        if (above === object) return;
      }
      parent.addChildAt(object, Math.floor(at * parent.numChildren));
    });
  }
  /** Draws something else, or says it. */
  _alter(object: DisplayObject, name: string): void {
    // At most 8, because alter() takes it as the index of a symbol's part, and there are ten.
    const side = this._dice.from(1, 8);
    const color = this._dice.of(PALETTE);
    this._do(`${name} altered ${side} ${color}`, () => alter(object, side, color));
  }
  _redraw(object: DisplayObject, name: string): void {
    const shape = new Shape();
    // Drawn on a spare shape outside the step, so the same numbers are used up whether or not the
    // object can take the drawing.
    this._draw(shape.graphics);
    this._do(`${name} drawn anew`, () => {
      if (object instanceof Shape || object instanceof Sprite) {
        object.graphics.copyFrom(shape.graphics);
      }
    });
  }
  /** Shows what another object looks like now. */
  _photograph(object: DisplayObject, name: string): void {
    const bitmap = this._objects.find((one) => one instanceof Bitmap);
    if (!(bitmap instanceof Bitmap)) return;
    this._do(`${name} photographed by ${this._nameOf(bitmap)}`, () => {
      // Keeps the bitmap from being drawn into itself, be it directly or as part of a container.
      if (object instanceof DisplayObjectContainer ? object.contains(bitmap) : object === bitmap)
        return;
      // At 5, an edge could meet the middle of a pixel, which belongs to either side.
      bitmap.bitmapData!.draw(object, new Matrix(0.5, 0, 0, 0.5, 5.2, 5.2));
    });
  }
}

function alter(object: DisplayObject, side: number, color: number): void {
  // The order of the tests matters: a Sprite is a container too, and in the last branch it may
  // have no child at that index. Text keeps four characters of the product: 3 times 0x101010 is
  // 3158064, shown as 3158.
  if (object instanceof TextField) object.text = String(side * color).slice(0, 4);
  else if (object instanceof Bitmap) {
    object.bitmapData!.fillRect(new Rectangle(6, 6, side, side), 0xff000000 | color);
  } else if (object instanceof Shape || object instanceof Sprite) {
    object.graphics.beginFill(color);
    // Nothing is cleared, so this adds to the earlier drawing. A side of 4 gives a rectangle at
    // 12, 20 that is 20 wide and 12 high.
    object.graphics.drawRect(3 * side, 20, 20, 3 * side);
  } else if (object instanceof SimpleButton) {
    object.__setCurrentState(side > 4 ? object.upState : object.overState);
  } else if (object instanceof DisplayObjectContainer) object.getChildAt(side).x += side;
}

/**
 * Methods that _change() calls by name. How often one stands here is its weight: _move has 3
 * chances in 22.
 */
const CHANGES = [
  "_move",
  "_move",
  "_move",
  "_turn",
  "_scale",
  "_fade",
  "_hide",
  "_blend",
  "_cache",
  "_tint",
  "_filter",
  "_filter",
  "_mask",
  "_mask",
  "_scroll",
  "_slice",
  "_leave",
  "_join",
  "_alter",
  "_alter",
  "_redraw",
  "_photograph",
] as const;

const ALL = Dirty.LOOK | Dirty.TRANSFORM | Dirty.CONTENT | Dirty.CACHE;

/** Throws away all that is kept of an object and of what it shows. */
function forget(internal: DisplayObjectInternal): void {
  internal.__disposeCache();
  internal.__disposeContentCache();
  internal._graphics?.__disposeCache(false);
  internal._cacheMaskTransform = null;
  internal.__plainImage = null;
  internal.__setDirty(ALL);
  internal.__setWorldTransformInvalid();
  if (internal.__mask !== null) forgetLoose(internal.__mask.__internal);
  // A button's state is not among its children and needs a way of its own. Objects without the
  // field give undefined and are passed over.
  const { __state } = internal as StateOwnerInternal;
  if (__state) forget(__state);
  // For objects without children of their own the length is undefined, and the loop below does not
  // run.
  const { _children, _childrenLength } = internal as DisplayObjectContainerInternal;
  for (let i = 0; i < _childrenLength; i++) forget(_children![i]);
}

/** Others are met on the way through the list. */
function forgetLoose(mask: DisplayObjectInternal): void {
  if (mask.__parent === null) forget(mask);
}

export type Pictures = Uint8Array[];

/** Draws the list frame by frame; `anew` throws away before each of them what was kept. */
export function play(list: RandomList, ctx: WebGLContext2D, anew: boolean): Pictures {
  const { stage } = list;
  const picture = stage._picture;
  picture.ctx = ctx;
  const film = new Film(ctx);
  for (let frame = 0; frame < FRAMES; frame++) {
    // The clock is shared and is not set back, so a second play goes on counting where the first
    // one ended.
    ctx.frameNumber(++frameClock.frame);
    list.next(frame);
    if (anew) {
      const scope = setPublicScope(0);
      // Comes after next(), so that what the changes themselves left behind is dropped too.
      forget(stage.__internal);
      setPublicScope(scope);
      picture.redraw();
    }
    picture.begin();
    picture.show();
    sweepCaches();
    film.endFrame();
  }
  currentStage.current = null;
  return film.develop();
}

const SIZE = 4 * WIDTH * HEIGHT;

/** Keeps what is shown without waiting for it, which would take most of the time. */
class Film {
  private readonly _gl: WebGL2RenderingContext;
  private readonly _buffer: WebGLBuffer;
  private readonly _device: WContext3D;
  private readonly _present: () => void;
  private _taken = 0;
  /** Which picture was to be seen at the end of each frame. */
  private readonly _frames: number[] = [];

  constructor(ctx: WebGLContext2D) {
    this._device = ctx.context();
    // Asking again for the same kind returns the context that the canvas already has.
    this._gl = ctx.__canvas.getContext("webgl2")!;
    this._buffer = this._gl.createBuffer();
    // Room for 20 pictures of 120000 bytes, one for each frame.
    const size = FRAMES * SIZE;
    this._use((gl) => gl.bufferData(gl.PIXEL_PACK_BUFFER, size, gl.STREAM_READ));
    this._present = this._device.present;
    // Stands in for the device's own method until develop() puts that back, so two films on one
    // device must not overlap.
    this._device.present = () => {
      this._present.call(this._device);
      const at = SIZE * this._taken++;
      this._use((gl) => {
        // What was drawn last may be a copy into the atlas.
        const target = gl.getParameter(gl.READ_FRAMEBUFFER_BINDING);
        gl.bindFramebuffer(gl.READ_FRAMEBUFFER, null);
        // While a pack buffer is bound, the last argument is an offset into it: 0, then 120000,
        // then 240000. The copy is queued and the call need not wait.
        gl.readPixels(0, 0, WIDTH, HEIGHT, gl.RGBA, gl.UNSIGNED_BYTE, at);
        gl.bindFramebuffer(gl.READ_FRAMEBUFFER, target);
      });
    };
  }

  private _use(work: (gl: WebGL2RenderingContext) => void): void {
    const { _gl: gl } = this;
    gl.bindBuffer(gl.PIXEL_PACK_BUFFER, this._buffer);
    work(gl);
    // The binding belongs to the whole context, and reading pixels into an array fails while a
    // pack buffer is bound.
    gl.bindBuffer(gl.PIXEL_PACK_BUFFER, null);
  }

  endFrame(): void {
    // A frame that presented nothing repeats the number before it, as the earlier picture is still
    // the one to be seen.
    this._frames.push(this._taken - 1);
  }

  /** The lowest row first. */
  develop(): Pictures {
    this._device.present = this._present;
    const all = new Uint8Array(FRAMES * SIZE);
    // The one place that waits for the graphics card, after all frames have been queued.
    this._use((gl) => gl.getBufferSubData(gl.PIXEL_PACK_BUFFER, 0, all));
    this._gl.deleteBuffer(this._buffer);
    // These are views, not copies: keeping one picture keeps the whole film in memory.
    return this._frames.map((at) => all.subarray(at * SIZE, (at + 1) * SIZE));
  }
}

/** Of the brightness, 255 being the most. */
const TOLERANCE = 20;
const ROW = 4 * WIDTH;

/** The mean of each value and its neighbours. */
function soften(picture: Uint8Array): Uint8Array {
  // Three bytes add up to as much as 765, which needs 16 bits. Neighbours are 4 bytes apart, so a
  // colour is only mixed with its own kind.
  const across = new Uint16Array(picture.length);
  const soft = new Uint8Array(picture.length);
  for (let at = 4; at < picture.length - 4; at++) {
    across[at] = picture[at - 4] + picture[at] + picture[at + 4];
  }
  for (let at = ROW; at < picture.length - ROW; at++) {
    // Sums of three rows make nine values, so a lone 90 becomes 10 in nine places. The first and
    // last row stay 0.
    soft[at] = (across[at - ROW] + across[at] + across[at + ROW]) / 9;
  }
  return soft;
}

/** Whether a neighbour in the other picture, or what lies between them, has the same value. */
function isNear(value: number, other: Uint8Array, at: number): boolean {
  // Only a shortcut: whatever passes here would pass the range below as well.
  if (Math.abs(value - other[at]) <= TOLERANCE) return true;
  let least = 255;
  let most = 0;
  for (let row = at - ROW; row <= at + ROW; row += ROW) {
    for (let near = row - 4; near <= row + 4; near += 4) {
      least = Math.min(least, other[near]);
      most = Math.max(most, other[near]);
    }
  }
  // With neighbours from 40 to 200, values from 20 to 220 pass.
  return value >= least - TOLERANCE && value <= most + TOLERANCE;
}

/**
 * Counts the values that differ. What has been turned is still drawn from the raster made before: it may be
 * softer, and lie half a pixel beside.
 */
export function countFaults(found: Uint8Array, wanted: Uint8Array): number {
  if (found.every((value, at) => value === wanted[at])) return 0;
  const [one, other] = [soften(found), soften(wanted)];
  let faults = 0;
  // soften() leaves the outermost rows at 0 and isNear() reads one row and one pixel further, so
  // two of each are left out at both ends.
  for (let at = 2 * ROW + 8; at < one.length - 2 * ROW - 8; at++) {
    if (one[at] === other[at]) continue;
    // Asked both ways, since a thin line in one picture only is missed from one side: 0 lies
    // within 0 to 200, but 200 is far from a surrounding of 0. Each colour value counts by itself.
    if (!isNear(one[at], other, at) || !isNear(other[at], one, at)) faults++;
  }
  return faults;
}

export interface Finding {
  frame: number;
  faults: number;
  steps: readonly string[];
  found: Uint8Array;
  wanted: Uint8Array;
}

/** Rounded places and soft edges come to a few dozens. */
const MOST_FAULTS = 100;

/** The first frame that shows something else than when all is drawn anew; null where there is none. */
export function compareList(seed: number, skipped?: ReadonlySet<number>): Finding | null {
  const ctx = openContext(2, WIDTH, HEIGHT);
  registeredSWFs.set(FILE, new SWF());
  // Playing changes a list for good, so the second run gets a new one from the same seed and the
  // same skipped steps.
  const list = new RandomList(seed, skipped);
  const found = play(list, ctx, false);
  const wanted = play(new RandomList(seed, skipped), ctx, true);
  registeredSWFs.delete(FILE);
  for (const [frame, picture] of found.entries()) {
    const faults = countFaults(picture, wanted[frame]);
    if (faults > MOST_FAULTS) {
      // Both films are complete by now, so the steps include those of later frames.
      return { frame, faults, steps: list.steps, found: picture, wanted: wanted[frame] };
    }
  }
  return null;
}

/** Leaves out, one after the other, all steps without which the pictures differ as well. */
export function simplify(seed: number): Finding | null {
  const skipped = new Set<number>();
  let finding = compareList(seed);
  if (finding === null) return null;
  // Leaving out one step can make another needless, so passes repeat until one removes nothing.
  // Each further pass needs at least one more skipped step, so this comes to an end.
  for (let again = true; again; ) {
    again = false;
    // "12: Shape3 drawn anew" gives 12; the headings of frames give nothing.
    const steps = finding.steps.flatMap((step) => /^\d+/.exec(step) ?? []).map(Number);
    // Backwards, so that later steps are tried before the earlier ones they may build on.
    for (const step of steps.reverse()) {
      skipped.add(step);
      const simpler = compareList(seed, skipped);
      // The pictures agree without this step, so it is needed and comes back. Any difference
      // counts, even in another frame than at first.
      if (simpler === null) skipped.delete(step);
      else {
        finding = simpler;
        again = true;
      }
    }
  }
  return finding;
}
