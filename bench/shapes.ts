/*
 * Draws the same animated vector clips with the playerglobal display list and with PixiJS, and
 * reports the times of both. The creature is painted through a small pen that each side lays over
 * its own graphics, and place computes every position from index and frame, so both show the same
 * scene. Each side builds its stage once, then moves all clips and renders in every frame. The
 * shared PixiJS renderer must be initialised before a peer is built, because the peer reads its
 * gl. The default export is the promise that settles when all counts are done.
 */
import { Container, GraphicsContext, Graphics as PixiGraphics, WebGLRenderer } from "pixi.js";
import { Graphics } from "../playerglobal/display/graphics/Graphics";
import { Shape } from "../playerglobal/display/Shape";
import { bareStage, drawFrame } from "../playerglobal/display/testing";
import { openContext } from "../playerglobal/render/testing";
import { measure, report, type Side, waitFor } from "./measure";

/** Vector clips of ten shapes that move, turn and grow: script time of a frame, GL calls included. */

const WIDTH = 650;
const HEIGHT = 500;
const COUNTS = [200, 1000, 3000];
/** In a sample; the peer's triangles take the software GPU long. */
const OBJECTS = 3000;
const KINDS = 10;

interface Placed {
  x: number;
  y: number;
  rotation: number;
  scaleX: number;
  scaleY: number;
}

/** What both drawing interfaces have in common. */
interface Pen {
  /**
   * A fill is begin, then one outline, then end. Each outline drawn below returns to its first
   * point, so neither side has to close it.
   */
  begin(color: number): void;
  moveTo(x: number, y: number): void;
  lineTo(x: number, y: number): void;
  curveTo(controlX: number, controlY: number, x: number, y: number): void;
  end(): void;
}

/** A body with two legs and an eye: four fills, with curves. */
function drawCreature(pen: Pen, kind: number): void {
  // Each kind gets its own colour. With ten kinds no channel overflows into the next: kind 9 gives
  // 0xe6d26e. The mask starts to matter from kind 11 on.
  const hue = (kind + 1) * 0x17150b;
  pen.begin(hue & 0xffffff);
  pen.moveTo(0, -20);
  pen.curveTo(20 + kind, -20, 20, 0);
  pen.curveTo(20, 20, 0, 20 - kind);
  pen.curveTo(-20, 20, -20, 0);
  pen.curveTo(-20 - kind, -20, 0, -20);
  pen.end();
  for (const x of [-12, 6]) {
    pen.begin(0x402010);
    pen.moveTo(x, 15);
    pen.lineTo(x + 6, 15);
    pen.lineTo(x + 8, 28);
    pen.lineTo(x - 2, 28);
    pen.lineTo(x, 15);
    pen.end();
  }
  pen.begin(0xffffff);
  pen.moveTo(5, -10);
  pen.curveTo(12, -10, 12, -4);
  pen.curveTo(12, 2, 5, 2);
  pen.curveTo(-2, 2, -2, -4);
  pen.curveTo(-2, -10, 5, -10);
  pen.end();
}

/**
 * A pure function of index and frame, with time growing by 1 in 40 frames. x stays between 13 and
 * 637, y between 10 and 490, and the scale between 0.4 and 1.1. The turn is given in the unit of
 * the side: 90 degrees for one, Math.PI / 2 radians for the other, which is the same angle.
 */
function place(target: Placed, index: number, frame: number, turn: number): void {
  const time = frame / 40 + index;
  target.x = WIDTH * (0.5 + 0.48 * Math.sin(time * 0.31 + index));
  target.y = HEIGHT * (0.5 + 0.48 * Math.cos(time * 0.27 + index * 1.7));
  target.rotation = time * turn;
  const scale = 0.75 + 0.35 * Math.sin(time);
  target.scaleX = scale;
  target.scaleY = scale;
}

const ctx = openContext(2, WIDTH, HEIGHT);

function runtime(count: number): Side {
  const stage = bareStage();
  const shapes = Array.from({ length: KINDS }, (_, kind) => {
    const graphics = new Graphics();
    drawCreature(
      {
        begin: (color) => graphics.beginFill(color),
        moveTo: graphics.moveTo,
        lineTo: graphics.lineTo,
        curveTo: graphics.curveTo,
        end: () => graphics.endFill(),
      },
      kind,
    );
    return graphics;
  });
  const clips = Array.from({ length: count }, (_, i) => {
    const shape = new Shape();
    Graphics.__clone__lazy(shapes[i % KINDS], shape.graphics);
    stage.addChild(shape);
    return shape;
  });
  const draw = (frame: number) => {
    ctx.frameNumber(frame);
    for (let i = 0; i < count; i++) place(clips[i], i, frame, 90);
    drawFrame(stage, ctx);
    ctx.present();
  };
  const gl = ctx.__canvas.getContext("webgl2")!;
  return { name: "runtime", drawFrame: draw, finish: waitFor(gl) };
}

const renderer = new WebGLRenderer();

function peer(count: number): Side {
  const stage = new Container();
  const shapes = Array.from({ length: KINDS }, (_, kind) => {
    const context = new GraphicsContext();
    // PixiJS takes the colour at the fill, the pen at the beginning, so it is kept here until end.
    let color = 0;
    drawCreature(
      {
        begin: (next) => {
          color = next;
          context.beginPath();
        },
        moveTo: (x, y) => context.moveTo(x, y),
        lineTo: (x, y) => context.lineTo(x, y),
        curveTo: (controlX, controlY, x, y) => context.quadraticCurveTo(controlX, controlY, x, y),
        end: () => context.fill(color),
      },
      kind,
    );
    return context;
  });
  const clips = Array.from({ length: count }, (_, i) =>
    stage.addChild(new PixiGraphics(shapes[i % KINDS])),
  );
  // One object serves all clips. Its numbers are handed on before the next call of place
  // overwrites them.
  const placed: Placed = { x: 0, y: 0, rotation: 0, scaleX: 1, scaleY: 1 };
  const draw = (frame: number) => {
    for (let i = 0; i < count; i++) {
      place(placed, i, frame, Math.PI / 2);
      const clip = clips[i];
      clip.position.set(placed.x, placed.y);
      clip.rotation = placed.rotation;
      clip.scale.set(placed.scaleX, placed.scaleY);
    }
    renderer.render(stage);
  };
  return { name: "PixiJS", drawFrame: draw, finish: waitFor(renderer.gl) };
}

async function compare(): Promise<void> {
  await renderer.init({ width: WIDTH, height: HEIGHT, antialias: true, background: 0xffffff });
  for (const count of COUNTS) {
    const sides = [runtime(count), peer(count)];
    // Frames in a sample go down as clips go up: 3000 / 200 = 15, then 3, then 1. So a sample
    // always places 3000 clips on a side.
    report(`${count} clips`, sides, measure(sides, Math.ceil(OBJECTS / count)));
  }
}

export default compare();
