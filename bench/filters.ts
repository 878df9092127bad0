/*
 * Walks the same heroes in three scenes, with filters, without them and in PixiJS, and compares
 * the script time of a frame. walk moves a Side through the few properties that both libraries
 * share, and scriptTime has it rendered after each move. One round of each side goes unrecorded;
 * then the sides take turns, and the middle sample of each is printed.
 */
import { BlurFilter, Container, Graphics, WebGLRenderer } from "pixi.js";
import { MovieClip } from "../playerglobal/display/MovieClip";
import { Shape } from "../playerglobal/display/Shape";
import { bareStage, drawFrame } from "../playerglobal/display/testing";
import { DropShadowFilter } from "../playerglobal/filters/DropShadowFilter";
import "../playerglobal/filters/fillSlots";
import { GlowFilter } from "../playerglobal/filters/GlowFilter";
import { BitmapData } from "../playerglobal/render/bitmap/BitmapData";
import { openContext } from "../playerglobal/render/testing";

/**
 * Three heroes that walk, each with a glow and a shadow: script time of a frame, GL calls included.
 * Their pictures change in every frame, so all is filtered anew. The peer has no shadows of its own
 * and blurs the heroes twice, which takes as many passes.
 */

const WIDTH = 1300;
const HEIGHT = 1000;
const RATIO = 2;
const HEROES = 3;
const LIMBS = 8;
const FRAMES = 200;
const SAMPLES = 15;

interface Placed {
  x: number;
  y: number;
}
interface Hero extends Placed {
  getChildAt(index: number): Placed & { rotation: number };
}
interface Side {
  readonly name: string;
  readonly heroes: readonly Hero[];
  /** Of half a turn, in the side's unit. */
  readonly halfTurn: number;
  readonly gl: WebGL2RenderingContext;
  render(frame: number): void;
}

/**
 * Limbs swing by up to a sixth of a half turn each way, 30 degrees or pi / 6 by the side's unit. A
 * hero's x stays within 80 of its place: for the first one between 20 and 180.
 */
function walk({ heroes, halfTurn }: Side, frame: number): void {
  for (const [index, hero] of heroes.entries()) {
    hero.x = 100 + 150 * index + 80 * Math.sin(frame / 40);
    hero.y = 200 + 30 * Math.sin(frame / 25 + index);
    for (let i = 0; i < LIMBS; i++) {
      hero.getChildAt(i).rotation = (halfTurn / 6) * Math.sin(frame / 6 + i);
    }
  }
}

const limbPlace = (i: number): Placed => ({ x: 10 * (i % 3), y: 15 * Math.floor(i / 3) });
/**
 * The sums stay within 24 bits: the last limb of the last hero gets 0x60c120 + 0x707038 =
 * 0xd13158.
 */
const colorOf = (hero: number, limb: number): number => 0x204060 * (hero + 1) + 0x101008 * limb;
const perHero = <T>(make: (index: number) => T): T[] =>
  Array.from({ length: HEROES }, (_, i) => make(i));

const ctx = openContext(2, WIDTH, HEIGHT);

function runtime(name: string, withFilters: boolean): Side {
  const stage = bareStage();
  // The matrix is written directly, so the world transform has to be marked as invalid afterwards.
  stage.__internal.__createTransform()._matrix.__setTo(RATIO, 0, 0, RATIO, 0, 0);
  stage.__internal.__setWorldTransformInvalid();
  const heroes = perHero((index) => {
    const clip = new MovieClip();
    for (let i = 0; i < LIMBS; i++) {
      const limb = new Shape();
      limb.graphics.beginFill(colorOf(index, i));
      limb.graphics.drawEllipse(-8, -5, 16, 40);
      limb.graphics.endFill();
      clip.addChild(Object.assign(limb, limbPlace(i)));
    }
    if (withFilters) {
      clip.filters = [new GlowFilter(0xffffff), new DropShadowFilter(5, 90, 0, 0.3, 7, 7)];
    }
    stage.addChild(clip);
    return clip;
  });
  const render = (frame: number) => {
    ctx.frameNumber(frame);
    drawFrame(stage, ctx);
    ctx.present();
  };
  // A canvas that has a WebGL 2 context returns the same one when asked again, so readPixels waits
  // for what was drawn through ctx.
  return { name, heroes, halfTurn: 180, gl: ctx.__canvas.getContext("webgl2")!, render };
}

async function peer(): Promise<Side> {
  const renderer = new WebGLRenderer();
  await renderer.init({ width: WIDTH, height: HEIGHT, background: 0xffffff });
  const stage = new Container();
  stage.scale.set(RATIO);
  const heroes = perHero((index) => {
    const clip = new Container();
    for (let i = 0; i < LIMBS; i++) {
      // The centre at (0, 15) with radii 8 and 20 covers -8 to 8 and -5 to 35, the same area as
      // drawEllipse on the runtime's side.
      const limb = new Graphics().ellipse(0, 15, 8, 20).fill(colorOf(index, i));
      clip.addChild(Object.assign(limb, limbPlace(i)));
    }
    clip.filters = [6, 7].map((strength) => new BlurFilter({ strength, quality: 1 }));
    return stage.addChild(clip);
  });
  const render = () => renderer.render(stage);
  return { name: "PixiJS", heroes, halfTurn: Math.PI, gl: renderer.gl, render };
}

const pixel = new Uint8Array(4);
/**
 * Goes on through all sides and samples, so that no frame repeats an earlier number.
 */
let frame = 0;

/** The GPU, which is the processor here, has its time after each frame. */
function scriptTime(side: Side): number {
  let time = 0;
  for (let i = 0; i < FRAMES; i++) {
    const start = performance.now();
    walk(side, ++frame);
    side.render(frame);
    time += performance.now() - start;
    // Reading a pixel blocks until the GPU has drawn. Outside the timed span, this keeps one
    // frame's drawing from delaying the next.
    side.gl.readPixels(0, 0, 1, 1, side.gl.RGBA, side.gl.UNSIGNED_BYTE, pixel);
  }
  return time / FRAMES;
}

const bitmapsSoFar = (): number => new BitmapData(1, 1, true, 0)._uid;

async function run(): Promise<void> {
  // The report relies on this order: times[0] is the runtime with filters, times[2] is PixiJS.
  const sides = [runtime("runtime", true), runtime("without filters", false), await peer()];
  for (const side of sides) scriptTime(side);
  const before = bitmapsSoFar();
  const samples = sides.map((): number[] => []);
  for (let i = 0; i < SAMPLES; i++) {
    for (const [index, side] of sides.entries()) samples[index].push(scriptTime(side));
  }
  // Each reading makes a bitmap itself, hence the 1. With ids that grow by one, a reading of 10
  // and then of 11 means that none was made in between.
  const made = bitmapsSoFar() - before - 1;
  const times = samples.map((list) => list.sort((a, b) => a - b)[SAMPLES >> 1]);
  const parts = sides.map(({ name }, i) => `${name} ${times[i].toFixed(2)} ms`);
  console.log(`${HEROES} heroes with two filters each: ${parts.join(", ")}`);
  console.log(`PixiJS takes ${(times[2] / times[0]).toFixed(1)} times as long`);
  console.log(`Bitmaps made in ${SAMPLES * FRAMES} frames: ${made}`);
}

export default run();
