/*
 * Checks which changes a Transform passes on to the display object it belongs to, and which it
 * keeps to itself. Target plays both that object and its own internal, and writes the calls it
 * gets into log, so that a test can compare their kind as well as their order. Assigning a matrix
 * or a different colour leaves marks there, whereas a null matrix, an equal colour and a 3D matrix
 * leave none. Joined colours follow the parent given to the constructor.
 */
import { expect, test } from "vitest";
import { ColorTransform } from "./ColorTransform";
import { Dirty, Edited } from "./changes";
import { Matrix } from "./Matrix";
import { Matrix3D } from "./Matrix3D";
import { Rectangle } from "./Rectangle";
import { Transform } from "./Transform";
import type { TransformInternal, TransformTarget } from "./TransformTarget";

/** A display object that notes what its transform tells it. */
class Target implements TransformTarget, TransformInternal {
  readonly __internal = this;
  readonly transform = new Transform(this);
  readonly _stage = null;
  readonly __renderParent = null;
  __edited = 0;
  log: string[] = [];

  constructor(readonly __parent: Target | null = null) {}

  getBounds(): Rectangle {
    return new Rectangle();
  }
  __createTransform(): Transform {
    return this.transform;
  }
  __getWorldTransform(): Matrix {
    return this.transform._matrix;
  }
  __applyTransform(): void {
    this.log.push("apply");
  }
  __setDirty(bits: number): void {
    this.log.push(`dirty ${bits}`);
  }
  /**
   * Reads alpha back from the transform at the moment of the call, which shows that the new colour
   * is in place before the object is told.
   */
  __colorChanged(): void {
    this.log.push(`alpha ${this.transform._colorTransform.alphaMultiplier}`);
  }
}

test("a move leaves the content as it is, a change of scale does not", () => {
  const object = new Target();
  const { transform } = object;
  // The four scale and skew entries equal those of the identity held before, so CONTENT is not
  // marked.
  transform.matrix = new Matrix(1, 0, 0, 1, 7);
  // 10.123 × 20 is 202.46, cut to 202, which reads back as 10.1; NaN becomes 0.
  transform.matrix = new Matrix(2, 0, 0, 2, 10.123, Number.NaN);
  expect(object.log).toEqual([
    "apply",
    `dirty ${Dirty.TRANSFORM | Dirty.MOVED}`,
    "apply",
    `dirty ${Dirty.TRANSFORM | Dirty.MOVED | Dirty.CONTENT}`,
  ]);
  expect(object.__edited).toBe(Edited.MATRIX);
  expect(transform.matrix).toEqual(new Matrix(2, 0, 0, 2, 10.1, 0));
});

test("without a matrix the object stays where it is", () => {
  const object = new Target();
  object.transform.matrix = new Matrix(1, 0, 0, 1, 7);
  object.transform.matrix = null;
  expect([object.transform.matrix, object.transform.concatenatedMatrix]).toEqual([null, null]);
  // Null returns before the matrix is touched: tx keeps its 7, and log the two entries of the
  // first assignment.
  expect([object.transform._matrix.tx, object.log.length]).toEqual([7, 2]);
  object.transform.matrix = new Matrix();
  expect(object.transform.concatenatedMatrix).toEqual(new Matrix());
});

test("the object is told of a colour that differs from the last, and is drawn anew", () => {
  const object = new Target();
  // The first 1 equals the initial alpha and the last 0.5 the one before it, so only the middle
  // assignment gets through.
  for (const alpha of [1, 0.5, 0.5]) {
    object.transform.colorTransform = new ColorTransform(1, 1, 1, alpha);
  }
  expect(object.log).toEqual(["alpha 0.5", `dirty ${Dirty.LOOK}`]);
  expect(() => {
    object.transform.colorTransform = null as never;
  }).toThrow("Parameter colorTransform must be non-null.");
  expect(() => new Transform(null as never)).toThrow("Parameter displayObject must be non-null.");
});

test("colours are joined with those of the parents", () => {
  const parent = new Target();
  parent.transform.colorTransform = new ColorTransform(0.5, 0.5, 0.5);
  const child = new Target(parent);
  child.transform.colorTransform = new ColorTransform(0.5, 0.5, 0.5, 1, 10);
  const joined = child.transform.concatenatedColorTransform;
  // Red is 0.5 × 0.5 = 0.25; the child's offset of 10 stays, as the parent has none to add.
  expect(joined).toMatchObject({ redMultiplier: 0.25, redOffset: 10 });
  expect(child.transform.concatenatedColorTransform).toBe(joined);
});

test("a matrix in space comes and goes without a mark", () => {
  const object = new Target();
  const { transform } = object;
  transform.matrix3D = null;
  expect(transform.getRelativeMatrix3D(object)).toBeNull();
  const matrix = new Matrix3D();
  matrix.appendTranslation(1, 2, 3);
  transform.matrix3D = matrix;
  // Resetting the source afterwards proves that the setter took a copy.
  matrix.identity();
  expect(transform.matrix3D?.position.z).toBe(3);
  transform.matrix3D = null;
  expect([transform.matrix3D, object.log]).toEqual([null, []]);
});
