import { ColorTransform } from "../../display/geometry/ColorTransform";
import { Matrix } from "../../display/geometry/Matrix";
import { Rectangle } from "../../display/geometry/Rectangle";
import { register } from "../../kernel/register";
import type { BitmapData } from "../bitmap/BitmapData";
import type { CacheDisplayObject } from "../cache/CacheDisplayObject";
import type { CacheDisplayObjectPartFill } from "../cache/CacheDisplayObjectPartFill";
import { debugFlags } from "../debugFlags";
import { WebGLContext2D } from "../WebGLContext2D";
import type { CommandList } from "./CommandList";
import { ARGUMENTS_LENGTH, Command } from "./commands";

/** In entries of the list; others are left to the rasteriser. */
const SHORTEST = 12;
const LONGEST = 2048;
const NONE = -1;
/** How far a rectangle may be from the bitmap that fills it and still count as its outline. */
const TOLERANCE = 0.05;
const DEBUG_TINT = 122;

/** A line entry: position of its style, both ends. */
const ENTRY = 5;
/** A rectangle takes four lines. */
const SIDES = 4;
const SIDE_LENGTH = 1 + ARGUMENTS_LENGTH[Command.LINE_TO];

const identity = new Matrix();

/**
 * Turns drawings that consist of upright rectangles, in plain colours or filled with bitmaps, and of
 * straight lines into quads, which need no raster and are sharp at any scale.
 */
export class SimpleGraphics {
  private static readonly _shared = new SimpleGraphics();
  private _list!: CommandList;
  private _cache!: CacheDisplayObject;
  private _asMask = false;
  /** Position of the command that began the current fill. */
  private _fill = NONE;
  /** Position of the line style that holds. */
  private _style = NONE;
  private _penX = 0;
  private _penY = 0;
  /** The rectangles of the current fill. */
  private readonly _rectangles: Rectangle[] = [];
  private _rectangleCount = 0;
  /** Lines over the current fill, which are drawn after it. */
  private readonly _lines: number[] = [];
  private _linesSize = 0;

  static {
    register(this, "zovir.__native.display::SimpleGraphics", { plain: true });
  }

  /** Fills the cache with parts; answers false, with some parts made, when that cannot be done. */
  static simplifyGraphics(list: CommandList, cache: CacheDisplayObject, maskMode: number): boolean {
    if (list.length < SHORTEST || list.length > LONGEST) return false;
    return SimpleGraphics._shared._simplify(list, cache, maskMode !== 0);
  }

  private _simplify(list: CommandList, cache: CacheDisplayObject, asMask: boolean): boolean {
    this._list = list;
    this._cache = cache;
    this._asMask = asMask;
    this._fill = NONE;
    this._style = NONE;
    this._penX = 0;
    this._penY = 0;
    this._rectangleCount = 0;
    this._linesSize = 0;
    const commands = list.commands as number[];
    let at = 0;
    while (at < list.length) {
      const next = this._read(commands, at);
      if (next === NONE) return false;
      at = next;
    }
    this._drawLines();
    return cache.getSize() > 0;
  }

  /** Answers where to go on, or `NONE` when the list is not simple. */
  private _read(commands: readonly number[], at: number): number {
    const command = commands[at];
    const next = at + 1 + ARGUMENTS_LENGTH[command];
    switch (command) {
      case Command.MOVE_TO:
        this._penX = commands[at + 1];
        this._penY = commands[at + 2];
        return next;
      case Command.LINE_STYLE:
        return this._setStyle(commands, at) ? next : NONE;
      case Command.BEGIN_FILL:
      case Command.BEGIN_BITMAP_FILL:
        this._endFill();
        this._fill = at;
        return next;
      case Command.END_FILL:
        this._endFill();
        return next;
      case Command.LINE_TO:
        if (this._fill !== NONE) return this._readRectangle(commands, at);
        this._lineTo(commands[at + 1], commands[at + 2]);
        return next;
      case Command.CURVE_TO:
      case Command.CUBIC_CURVE_TO:
        if (this._fill !== NONE || this._style !== NONE) return NONE;
        this._penX = commands[next - 2];
        this._penY = commands[next - 1];
        return next;
    }
    // Gradients, and bitmaps as lines. A mask has no lines.
    return this._asMask && command > Command.LINE_STYLE ? next : NONE;
  }

  /** Caps of pale lines would show where they lie over each other. */
  private _setStyle(commands: readonly number[], at: number): boolean {
    const visible = !this._asMask && !Number.isNaN(commands[at + 1]);
    this._style = visible ? at : NONE;
    return !visible || commands[at + 3] === 1;
  }

  private _endFill(): void {
    this._drawLines();
    this._fill = NONE;
    this._rectangleCount = 0;
  }

  private _lineTo(x: number, y: number): void {
    if (this._style !== NONE) {
      const { _lines, _linesSize } = this;
      _lines[_linesSize] = this._style;
      _lines[_linesSize + 1] = this._penX;
      _lines[_linesSize + 2] = this._penY;
      _lines[_linesSize + 3] = x;
      _lines[_linesSize + 4] = y;
      this._linesSize = _linesSize + ENTRY;
    }
    this._penX = x;
    this._penY = y;
  }

  private _drawLines(): void {
    const { _lines } = this;
    const commands = this._list.commands as number[];
    for (let i = 0; i < this._linesSize; i += ENTRY) {
      const style = _lines[i];
      const part = this._cache.createStroke();
      part.thickness = commands[style + 1];
      part.color = commands[style + 2] & 0xffffff;
      part.point1.__setTo(_lines[i + 1], _lines[i + 2]);
      part.point2.__setTo(_lines[i + 3], _lines[i + 4]);
      part.hasAlpha = 1;
      part.colorTransform = debugFlags.simpleGraphicsDebug ? tinted(new ColorTransform()) : null;
    }
    this._linesSize = 0;
  }

  /** Four sides, each at a right angle to the last, that lead back to the pen. */
  private _readRectangle(commands: readonly number[], at: number): number {
    const end = at + SIDES * SIDE_LENGTH;
    if (end > this._list.length) return NONE;
    for (let side = at; side < end; side += SIDE_LENGTH) {
      if (commands[side] !== Command.LINE_TO) return NONE;
    }
    const { _penX: x, _penY: y } = this;
    const oppositeX = commands[at + SIDE_LENGTH + 1];
    const oppositeY = commands[at + SIDE_LENGTH + 2];
    const closed = commands[end - 2] === x && commands[end - 1] === y;
    const across = isAt(commands, at, oppositeX, y) && isAt(commands, at + 6, x, oppositeY);
    const down = isAt(commands, at, x, oppositeY) && isAt(commands, at + 6, oppositeX, y);
    if (!closed || !(across || down)) return NONE;
    for (let side = at; side < end; side += SIDE_LENGTH) {
      this._lineTo(commands[side + 1], commands[side + 2]);
    }
    const left = Math.min(x, oppositeX);
    const top = Math.min(y, oppositeY);
    const width = Math.abs(oppositeX - x);
    const height = Math.abs(oppositeY - y);
    return this._addRectangle(left, top, width, height) ? end : NONE;
  }

  private _addRectangle(x: number, y: number, width: number, height: number): boolean {
    if (width === 0 || height === 0) return true;
    const { _rectangles, _rectangleCount } = this;
    _rectangles[_rectangleCount] ??= new Rectangle();
    const rectangle = _rectangles[_rectangleCount].__setTo(x, y, width, height);
    // Where rectangles of one fill lie over each other, there is a hole.
    for (let i = 0; i < _rectangleCount; i++) {
      if (_rectangles[i].__intersects(rectangle)) return false;
    }
    this._rectangleCount++;
    const commands = this._list.commands as number[];
    if (this._asMask) this._fillPlain(rectangle, 0, 1);
    else if (commands[this._fill] === Command.BEGIN_BITMAP_FILL) return this._fillBitmap(rectangle);
    else this._fillPlain(rectangle, commands[this._fill + 1], commands[this._fill + 2]);
    return true;
  }

  private _fillPlain(rectangle: Rectangle, color: number, alpha: number): void {
    const { x, y, width, height } = rectangle;
    const white = WebGLContext2D.simpleWhiteBitmapDrawRegion();
    const part = this._addFill(white._bitmapData, identity, rectangle);
    part.getCacheTransform().__setTo(width, 0, 0, height, x, y);
    part.getRegion().__copyFrom(white._region);
    part.smoothing = false;
    part.hasAlpha = alpha;
    const paint = new ColorTransform();
    paint.color = color;
    paint.alphaMultiplier = Math.min(alpha, 1);
    part.colorTransform = debugFlags.simpleGraphicsDebug ? tinted(paint) : paint;
  }

  private _fillBitmap(rectangle: Rectangle): boolean {
    const { commands } = this._list;
    const at = this._fill + 1;
    const bitmap = commands[at] as BitmapData;
    const matrix = (commands[at + 1] as Matrix | null) ?? identity;
    const repeat = commands[at + 2] as boolean;
    const { a, b, c, d } = matrix;
    const upright = (b === 0 && c === 0) || (a === 0 && d === 0);
    footprint.__setTo(0, 0, bitmap._width, bitmap._height).__transform(footprint, matrix);
    const whole = upright && footprint.__equalsWithRange(rectangle, TOLERANCE);
    if (!whole && !repeat && (b !== 0 || c !== 0)) return false;
    if (!whole && !repeat && !footprint.__intersects(rectangle)) return true;
    const part = this._addFill(bitmap, matrix, rectangle);
    part.getCacheTransform().__copyFrom(matrix);
    part.smoothing = commands[at + 3] as boolean;
    if (debugFlags.simpleGraphicsDebug) part.colorTransform = tinted(new ColorTransform());
    if (!whole && repeat) part.repeated = true;
    else if (!whole) crop(part, matrix, footprint.__intersectInPlace(rectangle));
    this._list.updateBitmapVersion(bitmap);
    return true;
  }

  private _addFill(
    texture: BitmapData,
    matrix: Matrix,
    bounds: Rectangle,
  ): CacheDisplayObjectPartFill {
    const part = this._cache.createFill();
    part.setCache(texture, matrix);
    part.setSystemTexture(false);
    part.getCacheBounds().__copyFrom(bounds);
    return part;
  }
}

const footprint = new Rectangle();

/** Draws only the part of the texture that lies in the area. */
function crop(part: CacheDisplayObjectPartFill, matrix: Matrix, area: Rectangle): void {
  const { a, d, tx, ty } = matrix;
  const x = Math.min((area.x - tx) / a, (area.x + area.width - tx) / a);
  const y = Math.min((area.y - ty) / d, (area.y + area.height - ty) / d);
  part.getRegion().__setTo(x, y, area.width / Math.abs(a), area.height / Math.abs(d));
  part.getCacheTransform().__translateTransformed(x, y);
}

function isAt(commands: readonly number[], at: number, x: number, y: number): boolean {
  return commands[at + 1] === x && commands[at + 2] === y;
}

function tinted(color: ColorTransform): ColorTransform {
  color.redOffset += DEBUG_TINT;
  color.greenOffset += DEBUG_TINT;
  return color;
}
