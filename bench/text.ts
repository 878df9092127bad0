import { BitmapText, Container, WebGLRenderer } from "pixi.js";
import file from "../assets/fonts/OpenSans-Regular.ttf?url";
import { bareStage, drawFrame as drawStage } from "../playerglobal/display/testing";
import { openContext } from "../playerglobal/render/testing";
import { TextField } from "../playerglobal/text/field/TextField";
import { loadFont } from "../playerglobal/text/font/loadFont";
import { TextFormat } from "../playerglobal/text/TextFormat";
import { measure, report, type Side, waitFor } from "./measure";
import { startModule } from "./startModule";

/**
 * Labels that move, grow or say something else in every frame: script time of a frame, GL calls
 * included. The peer's text, too, is put together from pictures of its glyphs.
 */
const WIDTH = 640;
const HEIGHT = 480;
const LABELS = 100;
const FRAMES_PER_SAMPLE = 20;
const SIZE = 16;
const COLOR = 0x203060;

interface Label {
  x: number;
  y: number;
  text: string;
}
type Change = (label: Label, index: number, frame: number, grow: (scale: number) => void) => void;

const changes: Readonly<Record<string, Change>> = {
  move: (label, index, frame) => {
    label.x = (index * 37 + frame * 0.3) % WIDTH;
  },
  grow: (_label, index, frame, grow) => grow(1 + ((index + frame) % 50) / 50),
  "change their text": (label, index, frame) => {
    label.text = `Score ${index * 100 + (frame % 100)}`;
  },
};

function place<T extends Label>(label: T, index: number): T {
  label.x = (index * 37) % WIDTH;
  label.y = (index * 53) % HEIGHT;
  label.text = `Level ${index}: the jump`;
  return label;
}

const ctx = openContext(2, WIDTH, HEIGHT);
const finish = waitFor(ctx.__canvas.getContext("webgl2")!);

function ours(change: Change): Side {
  const stage = bareStage();
  const format = new TextFormat(null, SIZE, COLOR);
  const labels = Array.from({ length: LABELS }, (_, index) => {
    const label = new TextField();
    label.autoSize = "left";
    label.defaultTextFormat = format;
    stage.addChild(label);
    return place(label, index);
  });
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
  return { name: "text fields", drawFrame, finish };
}

const renderer = new WebGLRenderer();

function peer(change: Change): Side {
  const stage = new Container();
  const style = { fontFamily: "Open Sans", fontSize: SIZE, fill: COLOR };
  const labels = Array.from({ length: LABELS }, (_, index) =>
    place(new BitmapText({ text: "", style }), index),
  );
  stage.addChild(...labels);
  const drawFrame = (frame: number) => {
    labels.forEach((label, index) => {
      change(label, index, frame, (scale) => label.scale.set(scale));
    });
    renderer.render(stage);
  };
  return { name: "PixiJS, BitmapText", drawFrame, finish: waitFor(renderer.gl) };
}

async function run(): Promise<void> {
  const bytes = new Uint8Array(await (await fetch(file)).arrayBuffer());
  await startModule();
  loadFont("device|regular::Segoe UI Regular", bytes);
  document.fonts.add(await new FontFace("Open Sans", bytes).load());
  await renderer.init({ width: WIDTH, height: HEIGHT, antialias: true, backgroundColor: 0xffffff });
  for (const [name, change] of Object.entries(changes)) {
    const sides = [ours(change), peer(change)];
    report(`${LABELS} labels ${name}`, sides, measure(sides, FRAMES_PER_SAMPLE));
  }
}

export default run();
