/** A program for tests of the page: a cube on a layer of its own, half behind a red square. */
import "../asc";
import "../stage";
import { Matrix3D } from "../../display/geometry/Matrix3D";
import { Vector3D } from "../../display/geometry/Vector3D";
import { Sprite } from "../../display/Sprite";
import {
  ATTRIBUTE,
  assemble,
  CONSTANT,
  OUTPUT,
  source,
  target,
  VARYING,
} from "../../display3D/agal/testing";
import type { Context3D } from "../../display3D/Context3D";
import type { Stage3D } from "../../display3D/Stage3D";
import "../../display3D/Stage3D";
import { register } from "../../kernel/register";
import { Vector$Number, Vector$uint } from "../../language/vector/typedVectors";

declare global {
  /** Draws the cube turned by so many degrees; there once the layer is. */
  var drawCube: ((degrees: number) => void) | undefined;
}

/**
 * The sides use six of the eight colours that have only full or empty channels. Red and blue are
 * left out, because the square in front and the cleared background have them, so a pixel tells
 * what it belongs to.
 */
const SIDES = [
  { axis: 0, sign: -1, color: [1, 1, 0] },
  { axis: 0, sign: 1, color: [0, 1, 1] },
  { axis: 1, sign: -1, color: [1, 0, 1] },
  { axis: 1, sign: 1, color: [0, 0, 0] },
  { axis: 2, sign: -1, color: [0, 1, 0] },
  { axis: 2, sign: 1, color: [1, 1, 1] },
];

/** Four corners of each side: place, then the side's colour. */
const corners = SIDES.flatMap(({ axis, sign, color }) =>
  [-1, 1].flatMap((u) =>
    [-1, 1].flatMap((v) => {
      // The side's own axis is fixed and the next two, counted round, take u and v. For axis 1,
      // sign -1, u 1 and v -1 the place is [-1, -1, 1].
      const place = [0, 0, 0];
      place[axis] = sign;
      place[(axis + 1) % 3] = u;
      place[(axis + 2) % 3] = v;
      return [...place, ...color];
    }),
  ),
);
/**
 * Two triangles for each side, which share the edge between its corners 1 and 2. Side 1 begins at
 * corner 4 and gives 4, 5, 6, 5, 7, 6.
 */
const triangles = SIDES.flatMap((_, side) => [0, 1, 2, 1, 3, 2].map((at) => 4 * side + at));

function openCube(context: Context3D): (degrees: number) => void {
  context.configureBackBuffer(650, 500);
  const program = context.createProgram();
  program.upload(
    assemble(
      0,
      [0x18, target(OUTPUT, 0), source(ATTRIBUTE, 0), source(CONSTANT, 0)],
      [0x00, target(VARYING, 0), source(ATTRIBUTE, 1)],
    ),
    assemble(1, [0x00, target(OUTPUT, 0), source(VARYING, 0)]),
  );
  // Six sides of four corners make 24 entries, each of three numbers for the place and three for
  // the colour; the colour therefore starts at offset 3 below.
  const vertices = context.createVertexBuffer(24, 6);
  vertices.uploadFromVector(Vector$Number.from(corners), 0, 24);
  const indices = context.createIndexBuffer(36);
  indices.uploadFromVector(Vector$uint.from(triangles), 0, 36);
  return (degrees) => {
    context.clear(0, 0, 1);
    context.setDepthTest(true, "less");
    context.setProgram(program);
    context.setVertexBufferAt(0, vertices, 0, "float3");
    context.setVertexBufferAt(1, vertices, 3, "float3");
    const matrix = new Matrix3D();
    matrix.appendRotation(degrees, new Vector3D(0, 1, 0));
    // Applied after the turn, so depth is flattened in the view's direction. A turned corner lies
    // at most 1.42 from the axis, which gives 0.28 here, and the shift to 0.5 keeps every depth
    // between 0 and 1.
    matrix.appendScale(0.4, 0.4, 0.2);
    matrix.appendTranslation(0, 0, 0.5);
    context.setProgramConstantsFromMatrix("vertex", 0, matrix, true);
    context.drawTriangles(indices);
    context.present();
  };
}

export class Main extends Sprite {
  static {
    register(Main, "Main");
  }

  constructor() {
    super();
    this.graphics.beginFill(0xff0000);
    this.graphics.drawRect(325, 0, 325, 500);
    const layer = this.stage!.stage3Ds[0] as Stage3D;
    // Added before the request, so the event cannot be missed; the layer's context is read only
    // once it has come.
    layer.addEventListener("context3DCreate", () => {
      globalThis.drawCube = openCube(layer.context3D!);
    });
    layer.requestContext3D();
  }
}
