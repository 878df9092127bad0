import type { ColorTransform } from "../display/geometry/ColorTransform";
import type { WIndexBuffer3D } from "../gpu/buffers/WIndexBuffer3D";
import type { WVertexBuffer3D } from "../gpu/buffers/WVertexBuffer3D";
import { WContext3DBufferUsage, WContext3DVertexBufferFormat } from "../gpu/constants";
import type { WContext3D } from "../gpu/WContext3D";
import { CORNER, QUAD, QuadColors } from "./QuadColors";

/** Twice as many at once take browsers longer to send, and more memory. */
const CAPACITY = 2048;
const INDICES = 6;
const INDEX_BYTES = 2;

/** Content counts on it: from here on a factor hides its channel. */
const FACTOR_LIMIT = 64;

/**
 * The quads of a batch, written in place. Factors and offsets of colours lie in arrays of their own,
 * which are sent only for batches that need them. In front lies the unit square, for single draws.
 */
export class QuadBuffer {
  count = 0;
  readonly capacity = CAPACITY;
  private readonly _places = new Float32Array(QUAD * (CAPACITY + 1));
  private readonly _placeBuffer: WVertexBuffer3D;
  private readonly _factors: QuadColors;
  private readonly _offsets: QuadColors;
  private readonly _indexBuffer: WIndexBuffer3D;

  constructor(private readonly _device: WContext3D) {
    const vertices = 4 * (CAPACITY + 1);
    const { DYNAMIC_DRAW } = WContext3DBufferUsage;
    this._placeBuffer = _device.createVertexBuffer(vertices, CORNER, DYNAMIC_DRAW);
    const factors = _device.createVertexBuffer(vertices, CORNER, DYNAMIC_DRAW);
    const offsets = _device.createVertexBuffer(vertices, CORNER, DYNAMIC_DRAW);
    this._factors = new QuadColors(factors, CAPACITY + 1, 1);
    this._offsets = new QuadColors(offsets, CAPACITY + 1, 0);
    this._places.set([0, 0, 0, 0, 1, 0, 1, 0, 1, 1, 1, 1, 0, 1, 0, 1]);
    this._placeBuffer.uploadFromTypedArray(this._places);
    this._indexBuffer = _device.createIndexBuffer(INDICES * (CAPACITY + 1));
    this._indexBuffer.uploadFromTypedArray(quadIndices(CAPACITY + 1));
    const { FLOAT_2, FLOAT_4 } = WContext3DVertexBufferFormat;
    _device.setVertexBufferAt(0, this._placeBuffer, 0, FLOAT_2);
    _device.setVertexBufferAt(1, this._placeBuffer, 2, FLOAT_2);
    _device.setVertexBufferAt(2, this._factors.buffer, 0, FLOAT_4);
    _device.setVertexBufferAt(3, this._offsets.buffer, 0, FLOAT_4);
  }

  /** Adds a quad by its first corner, its two sides, and the part of the page that it shows. */
  add(
    x: number,
    y: number,
    rightX: number,
    rightY: number,
    downX: number,
    downY: number,
    left: number,
    top: number,
    right: number,
    bottom: number,
  ): void {
    const { _places: places } = this;
    const at = QUAD * ++this.count;
    places[at] = x;
    places[at + 1] = y;
    places[at + 2] = left;
    places[at + 3] = top;
    places[at + 4] = x + rightX;
    places[at + 5] = y + rightY;
    places[at + 6] = right;
    places[at + 7] = top;
    places[at + 8] = x + rightX + downX;
    places[at + 9] = y + rightY + downY;
    places[at + 10] = right;
    places[at + 11] = bottom;
    places[at + 12] = x + downX;
    places[at + 13] = y + downY;
    places[at + 14] = left;
    places[at + 15] = bottom;
  }

  /** Gives a colour to the quads that come next. */
  setColor(color: ColorTransform): void {
    const next = this.count + 1;
    this._factors.set(
      next,
      factor(color.redMultiplier),
      factor(color.greenMultiplier),
      factor(color.blueMultiplier),
      factor(color.alphaMultiplier),
    );
    const { redOffset, greenOffset, blueOffset, alphaOffset } = color;
    this._offsets.set(
      next,
      redOffset / 255,
      greenOffset / 255,
      blueOffset / 255,
      alphaOffset / 255,
    );
  }

  /** Draws the batch with the device's current program, which reads so much, and empties it. */
  draw(withFactors: boolean, withOffsets: boolean): void {
    const { count } = this;
    const length = QUAD * (count + 1);
    if (withFactors) this._factors.send(count);
    if (withOffsets) this._offsets.send(count);
    this._placeBuffer.uploadFromTypedArray(this._places, length);
    this._device.drawTriangles(this._indexBuffer, INDICES * INDEX_BYTES, 2 * count);
    this.clear();
  }

  clear(): void {
    this.count = 0;
    this._factors.clear();
    this._offsets.clear();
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
