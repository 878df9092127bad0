import { Container, Rectangle, Sprite, Texture, WebGLRenderer } from "pixi.js";
import { Bitmap } from "../playerglobal/display/Bitmap";
import { Matrix } from "../playerglobal/display/geometry/Matrix";
import { bareStage, drawFrame as drawStage } from "../playerglobal/display/testing";
import { BitmapData } from "../playerglobal/render/bitmap/BitmapData";
import { openContext } from "../playerglobal/render/testing";
import type { WebGLContext2D } from "../playerglobal/render/WebGLContext2D";
import { contest, type Start, type Work, waitFor } from "./measure";

/**
 * Moving, rotating sprites of 50 pictures: script time of a frame, GL calls included. The peer draws
 * them once from 50 textures and once from one sheet, which is its best case.
 *
 * The aim is half of the peer's time. Of 20,000 sprites we take 0.45 times its processor time with 50
 * textures, 0.7 times with one sheet. More than half of ours is the program's own: to compute places and
 * set them. A trial with flat arrays, whose walks touch no objects, took two thirds of ours. It was left
 * out, since only bitmaps without masks, filters and colours can be drawn so.
 */
const WIDTH = 640;
const HEIGHT = 480;
const PICTURES = 50;
const SIDE = 32;
const COUNTS = [1000, 5000, 20_000];
/** Frames in a row: the first one after the other sides' turns finds none of its objects in the caches. */
const SPRITES_PER_SAMPLE = 100_000;
/** Drawn small, so that the GPU, here software, does not hold the script up. */
const SCALE = 0.1;

const picture = (index: number): HTMLCanvasElement => {
  const canvas = document.createElement("canvas");
  canvas.width = SIDE;
  canvas.height = SIDE;
  const pen = canvas.getContext("2d")!;
  pen.fillStyle = `hsl(${(360 * index) / PICTURES} 80% 50%)`;
  pen.arc(SIDE / 2, SIDE / 2, SIDE / 2 - 1, 0, 7);
  pen.fill();
  pen.clearRect(SIDE / 2 - 2, 0, 4, SIDE / 2);
  return canvas;
};
const pictures = Array.from({ length: PICTURES }, (_, index) => picture(index));

const xOf = (index: number, frame: number): number => (index * 37 + frame) % WIDTH;
const yOf = (index: number, frame: number): number => (index * 53 + frame / 2) % HEIGHT;
/** Within half a turn, as games have them: sines of large angles take far longer. */
const angleOf = (index: number, frame: number): number =>
  ((index + frame / 20) % (2 * Math.PI)) - Math.PI;

function startContext(): { ctx: WebGLContext2D; finish: () => void } {
  const ctx = openContext(2, WIDTH, HEIGHT);
  return { ctx, finish: waitFor(ctx.__canvas.getContext("webgl2")!) };
}

const makeBitmaps = (): BitmapData[] =>
  pictures.map((canvas) => new BitmapData(SIDE, SIDE, true, 0).__fromElement(canvas));

/** As content does it: objects on the display list. */
async function startDisplayList(): Promise<(which: number) => Work> {
  const { ctx, finish } = startContext();
  const bitmaps = makeBitmaps();
  return (which) => {
    const stage = bareStage();
    const sprites = Array.from({ length: COUNTS[which] }, (_, i) => {
      const sprite = new Bitmap(bitmaps[i % PICTURES], "auto", true);
      sprite.scaleX = SCALE;
      sprite.scaleY = SCALE;
      stage.addChild(sprite);
      return sprite;
    });
    const drawFrame = (frame: number) => {
      ctx.frameNumber(frame);
      for (let i = 0; i < sprites.length; i++) {
        const sprite = sprites[i];
        sprite.x = xOf(i, frame);
        sprite.y = yOf(i, frame);
        sprite.rotation = (180 / Math.PI) * angleOf(i, frame);
      }
      drawStage(stage, ctx);
      ctx.present();
    };
    return { drawFrame, finish };
  };
}

/** The drawing context by itself, which is the floor for the display list. */
async function startDrawingContext(): Promise<(which: number) => Work> {
  const { ctx, finish } = startContext();
  const bitmaps = makeBitmaps();
  const matrix = new Matrix();
  return (which) => {
    const drawFrame = (frame: number) => {
      ctx.frameNumber(frame);
      ctx.batchStart();
      ctx.enter(false);
      ctx.fill(0xff000000);
      for (let i = 0; i < COUNTS[which]; i++) {
        const angle = angleOf(i, frame);
        const cos = SCALE * Math.cos(angle);
        const sin = SCALE * Math.sin(angle);
        matrix.__setTo(cos, sin, -sin, cos, xOf(i, frame), yOf(i, frame));
        ctx.save();
        ctx.modelTransform(matrix);
        ctx.drawImage(bitmaps[i % PICTURES], false, true, false, null);
        ctx.restore();
      }
      ctx.batchStop();
      ctx.present();
    };
    return { drawFrame, finish };
  };
}

function startPeer(makeTextures: () => readonly Texture[]): Start {
  return async () => {
    const renderer = new WebGLRenderer();
    await renderer.init({ width: WIDTH, height: HEIGHT, antialias: true, backgroundColor: 0 });
    const textures = makeTextures();
    return (which) => {
      const stage = new Container();
      const sprites = Array.from(
        { length: COUNTS[which] },
        (_, i) => new Sprite(textures[i % PICTURES]),
      );
      for (const sprite of sprites) sprite.scale.set(SCALE);
      stage.addChild(...sprites);
      const drawFrame = (frame: number) => {
        for (let i = 0; i < sprites.length; i++) {
          const sprite = sprites[i];
          sprite.x = xOf(i, frame);
          sprite.y = yOf(i, frame);
          sprite.rotation = angleOf(i, frame);
        }
        renderer.render(stage);
      };
      return { drawFrame, finish: waitFor(renderer.gl) };
    };
  };
}

function sheetTextures(): Texture[] {
  const sheet = document.createElement("canvas");
  sheet.width = PICTURES * (SIDE + 2);
  sheet.height = SIDE;
  const pen = sheet.getContext("2d")!;
  const frames = pictures.map((canvas, index) => {
    pen.drawImage(canvas, index * (SIDE + 2), 0);
    return new Rectangle(index * (SIDE + 2), 0, SIDE, SIDE);
  });
  const { source } = Texture.from(sheet);
  return frames.map((frame) => new Texture({ source, frame }));
}

export default contest(
  COUNTS.map((count) => `${count} sprites`),
  (which) => Math.ceil(SPRITES_PER_SAMPLE / COUNTS[which]),
  {
    "display list": startDisplayList,
    "context alone": startDrawingContext,
    "PixiJS, 50 textures": startPeer(() => pictures.map((canvas) => Texture.from(canvas))),
    "PixiJS, one sheet": startPeer(sheetTextures),
  },
);
