/*
 * Compares text fields of playerglobal with BitmapText of PixiJS while 100 labels change in every
 * frame. Each start function prepares its renderer and font once and returns a function that
 * builds fresh labels for the case with a given number. Both sides use the same place and changes,
 * so positions, texts and scales agree. The contest gets the names of the cases and the frames of
 * a sample, and runs the sides.
 */
import { BitmapText, Container, WebGLRenderer } from "pixi.js";
import file from "../assets/fonts/OpenSans-Regular.ttf?url";
import { bareStage, drawFrame as drawStage } from "../playerglobal/display/testing";
import { openContext } from "../playerglobal/render/testing";
import { TextField } from "../playerglobal/text/field/TextField";
import { loadFont } from "../playerglobal/text/font/loadFont";
import { TextFormat } from "../playerglobal/text/TextFormat";
import { contest, type Work, waitFor } from "./measure";
import { startModule } from "./startModule";

/**
 * Labels that move, grow or say something else in every frame: script time of a frame, GL calls
 * included. The peer's text, too, is put together from pictures of its glyphs. Labels that move shall
 * take no longer than the peer's.
 */
const WIDTH = 640;
const HEIGHT = 480;
const LABELS = 100;
const FRAMES_PER_SAMPLE = 20;
const SIZE = 16;
const COLOR = 0x203060;

/**
 * What the labels of both sides have in common. Scaling is set differently on each, so a change
 * gets it as the callback grow.
 */
interface Label {
  x: number;
  y: number;
  text: string;
}
type Change = (label: Label, index: number, frame: number, grow: (scale: number) => void) => void;

/**
 * The order of the keys numbers the cases: the names at the end come from the keys, and both sides
 * pick the change by the same index. A key also ends the printed name, as in "100 labels move".
 */
const changes: Readonly<Record<string, Change>> = {
  move: (label, index, frame) => {
    // Label 17 starts at 629; at frame 40 it would be at 641 and reappears at 1.
    label.x = (index * 37 + frame * 0.3) % WIDTH;
  },
  // The scale climbs from 1 to 1.98 in steps of 0.02, then starts again. Label 10 at frame 45 has
  // 55 % 50 = 5, hence 1.1.
  grow: (_label, index, frame, grow) => grow(1 + ((index + frame) % 50) / 50),
  "change their text": (label, index, frame) => {
    // The text differs from that of the frame before and repeats after 100 frames. Label 3 at
    // frame 107 says "Score 307".
    label.text = `Score ${index * 100 + (frame % 100)}`;
  },
};

function place<T extends Label>(label: T, index: number): T {
  label.x = (index * 37) % WIDTH;
  label.y = (index * 53) % HEIGHT;
  label.text = `Level ${index}: the jump`;
  return label;
}

/**
 * Each side fetches the file for itself, so they share no buffer.
 */
const loadFile = async (): Promise<Uint8Array<ArrayBuffer>> =>
  new Uint8Array(await (await fetch(file)).arrayBuffer());

async function startOurs(): Promise<(which: number) => Work> {
  const ctx = openContext(2, WIDTH, HEIGHT);
  const finish = waitFor(ctx.__canvas.getContext("webgl2")!);
  await startModule();
  loadFont("device|regular::Segoe UI Regular", await loadFile());
  return (which) => {
    const stage = bareStage();
    const format = new TextFormat(null, SIZE, COLOR);
    const labels = Array.from({ length: LABELS }, (_, index) => {
      const label = new TextField();
      label.autoSize = "left";
      label.defaultTextFormat = format;
      stage.addChild(label);
      // The text is set last, since in Flash a default format applies to text that is put in after
      // it.
      return place(label, index);
    });
    const change = Object.values(changes)[which];
    const drawFrame = (frame: number) => {
      ctx.frameNumber(frame);
      labels.forEach((label, index) => {
        change(label, index, frame, (scale) => {
          label.scaleX = scale;
          label.scaleY = scale;
        });
      });
      drawStage(stage, ctx);
      ctx.present();
    };
    return { drawFrame, finish };
  };
}

async function startPeer(): Promise<(which: number) => Work> {
  const renderer = new WebGLRenderer();
  await renderer.init({ width: WIDTH, height: HEIGHT, antialias: true, backgroundColor: 0xffffff });
  // The font has to be loaded before any label is drawn; otherwise the browser would paint the
  // glyphs in a fallback font.
  document.fonts.add(await new FontFace("Open Sans", await loadFile()).load());
  return (which) => {
    const stage = new Container();
    const style = { fontFamily: "Open Sans", fontSize: SIZE, fill: COLOR };
    const labels = Array.from({ length: LABELS }, (_, index) =>
      place(new BitmapText({ text: "", style }), index),
    );
    stage.addChild(...labels);
    const change = Object.values(changes)[which];
    const drawFrame = (frame: number) => {
      labels.forEach((label, index) => {
        change(label, index, frame, (scale) => label.scale.set(scale));
      });
      renderer.render(stage);
    };
    return { drawFrame, finish: waitFor(renderer.gl) };
  };
}

export default contest(
  Object.keys(changes).map((name) => `${LABELS} labels ${name}`),
  () => FRAMES_PER_SAMPLE,
  { "text fields": startOurs, "PixiJS, BitmapText": startPeer },
);
