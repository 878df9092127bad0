import type { ColorTransform } from "../display/geometry/ColorTransform";
import type { WIndexBuffer3D } from "../gpu/buffers/WIndexBuffer3D";
import type { WVertexBuffer3D } from "../gpu/buffers/WVertexBuffer3D";
import { WContext3DBufferUsage, WContext3DVertexBufferFormat } from "../gpu/constants";
import type { WContext3D } from "../gpu/WContext3D";

/**
 * Indices of 16 bits reach 65,536 vertices. The first quad is not for batches, and the last one has
 * an index that means something else to WebGL 2: to start anew.
 */
const CAPACITY = 16382;
const INDICES = 6;
const INDEX_BYTES = 2;
/** Floats of a quad: x, y, u, v at each corner; in the other array four factors and four offsets. */
const PLACE = 16;
const COLOR = 32;
const PLACE_STRIDE = PLACE / 4;
const COLOR_STRIDE = COLOR / 4;

/** Content counts on it: from here on a factor hides its channel. */
const FACTOR_LIMIT = 64;

/**
 * The quads of a batch, written in place. Colours lie in an array of their own, which is filled and
 * sent only for batches that need it. In front lies the unit square, for single draws.
 */
export class QuadBuffer {
  count = 0;
  readonly capacity = CAPACITY;
  readonly places = new Float32Array(PLACE * (CAPACITY + 1));
  private readonly _colors = new Float32Array(COLOR * (CAPACITY + 1));
  /** Quads whose colours are written. */
  private _colored = 0;
  private readonly _placeBuffer: WVertexBuffer3D;
  private readonly _colorBuffer: WVertexBuffer3D;
  private readonly _indexBuffer: WIndexBuffer3D;

  constructor(private readonly _device: WContext3D) {
    const vertices = 4 * (CAPACITY + 1);
    const { DYNAMIC_DRAW } = WContext3DBufferUsage;
    this._placeBuffer = _device.createVertexBuffer(vertices, PLACE_STRIDE, DYNAMIC_DRAW);
    this._colorBuffer = _device.createVertexBuffer(vertices, COLOR_STRIDE, DYNAMIC_DRAW);
    this.places.set([0, 0, 0, 0, 1, 0, 1, 0, 1, 1, 1, 1, 0, 1, 0, 1]);
    this._placeBuffer.uploadFromTypedArray(this.places);
    this._colorBuffer.uploadFromTypedArray(this._colors);
    this._indexBuffer = _device.createIndexBuffer(INDICES * (CAPACITY + 1));
    this._indexBuffer.uploadFromTypedArray(quadIndices(CAPACITY + 1));
    const { FLOAT_2, FLOAT_4 } = WContext3DVertexBufferFormat;
    _device.setVertexBufferAt(0, this._placeBuffer, 0, FLOAT_2);
    _device.setVertexBufferAt(1, this._placeBuffer, 2, FLOAT_2);
    _device.setVertexBufferAt(2, this._colorBuffer, 0, FLOAT_4);
    _device.setVertexBufferAt(3, this._colorBuffer, 4, FLOAT_4);
  }

  /** Where the next quad's floats begin in `places`. */
  nextPlace(): number {
    return PLACE * ++this.count;
  }

  /** Gives the last quads their colours. */
  colorLast(color: ColorTransform, quads = 1): void {
    const first = this.count - quads + 1;
    this._fillColors(first - 1);
    this._colored = this.count;
    const colors = this._colors;
    const red = factor(color.redMultiplier);
    const green = factor(color.greenMultiplier);
    const blue = factor(color.blueMultiplier);
    const alpha = factor(color.alphaMultiplier);
    const redOffset = color.redOffset / 255;
    const greenOffset = color.greenOffset / 255;
    const blueOffset = color.blueOffset / 255;
    const alphaOffset = color.alphaOffset / 255;
    const end = COLOR * (this.count + 1);
    for (let at = COLOR * first; at < end; at += COLOR_STRIDE) {
      colors[at] = red;
      colors[at + 1] = green;
      colors[at + 2] = blue;
      colors[at + 3] = alpha;
      colors[at + 4] = redOffset;
      colors[at + 5] = greenOffset;
      colors[at + 6] = blueOffset;
      colors[at + 7] = alphaOffset;
    }
  }

  /** Gives quads without colours their own ones, up to that count. */
  private _fillColors(count: number): void {
    const colors = this._colors;
    const end = COLOR * (count + 1);
    for (let at = COLOR * (this._colored + 1); at < end; at += COLOR_STRIDE) {
      colors.fill(1, at, at + 4);
      colors.fill(0, at + 4, at + COLOR_STRIDE);
    }
  }

  /** Draws the batch with the device's current program and empties it. */
  draw(withColors: boolean): void {
    const { count } = this;
    if (withColors) {
      this._fillColors(count);
      this._colorBuffer.uploadFromTypedArray(this._colors, COLOR * (count + 1));
    }
    this._placeBuffer.uploadFromTypedArray(this.places, PLACE * (count + 1));
    this._device.drawTriangles(this._indexBuffer, INDICES * INDEX_BYTES, 2 * count);
    this.clear();
  }

  clear(): void {
    this.count = 0;
    this._colored = 0;
  }

  /** Draws the square from (0, 0) to (1, 1), which the program's matrices put in place. */
  drawUnitSquare(): void {
    this._device.drawTriangles(this._indexBuffer, 0, 2);
  }
}

function factor(multiplier: number): number {
  return multiplier < FACTOR_LIMIT ? multiplier : 0;
}

function quadIndices(quads: number): Uint16Array {
  const indices = new Uint16Array(INDICES * quads);
  for (let quad = 0; quad < quads; quad++) {
    const first = 4 * quad;
    const corners = [first, first + 2, first + 1, first, first + 3, first + 2];
    indices.set(corners, INDICES * quad);
  }
  return indices;
}
