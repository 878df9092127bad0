/*
 * Builds a small library in memory, with a button of three coloured squares and four sounds, puts
 * it on a stage and moves the browser's own pointer over it. The setup runs once and leaves the
 * stage, the button and a map from sound buffer to name. For each step, point sends one pointer
 * event, then result reads one pixel and the sounds in the mixer. The steps build on each other,
 * because pointer and button keep their state from one to the next.
 */
import { beforeAll, expect, test } from "vitest";
import { cdp } from "vitest/browser";
import type { DisplayObject } from "../../display/DisplayObject";
import { Matrix } from "../../display/geometry/Matrix";
import { Sprite } from "../../display/Sprite";
import type { Stage } from "../../display/Stage";
import { drawFrame } from "../../display/testing";
import { Event } from "../../events/Event";
import { register } from "../../kernel/register";
import { ByteArray } from "../../language/ByteArray";
import { SoundMixer } from "../../media/SoundMixer";
import "../../media/swfSounds";
import toneAddress from "../../media/titledTone.mp3?url";
import { readPicture } from "../../render/testing";
import { createStage } from "../../startup/createStage";
import "../../startup/stage";
import { SWFSoundInfo } from "../data/SWFSoundInfo";
import { TagDefineButtonSound } from "../tags/buttons/buttonExtras";
import { createButton } from "../tags/create/createButton";
import { createShape } from "../tags/create/createShape";
import { solidFill } from "../tags/create/styles";
import { TagDefineSound } from "../tags/sounds/TagDefineSound";
import { library, place, sprite } from "./testing";

const SIDE = 100;
const COLORS = { up: 0xffcc0000, over: 0xff00cc00, down: 0xff0000cc };
const SOUNDS = { up: 21, over: 22, down: 23, released: 24 };
const BUTTON = 10;

class Main extends Sprite {
  static {
    register(Main, "Main");
  }
}

const square = (characterId: number, color: number) =>
  createShape(characterId, [
    {
      fill: solidFill(color),
      path: [["move", 0, 0], ["line", SIDE, 0], ["line", SIDE, SIDE], ["line", 0, SIDE], ["close"]],
    },
  ]);

let stage: Stage;
let button: DisplayObject;
let soundsOf: Map<unknown, string>;

beforeAll(async () => {
  const mp3 = new ByteArray().__fromArrayBuffer(await (await fetch(toneAddress)).arrayBuffer());
  const sounds = Object.values(SOUNDS).map((id) => TagDefineSound.createWithMP3(id, mp3));
  const transitions = Object.assign(new TagDefineButtonSound(), {
    buttonId: BUTTON,
    buttonSoundChar0: SOUNDS.up,
    buttonSoundChar1: SOUNDS.over,
    buttonSoundChar2: SOUNDS.down,
    buttonSoundChar3: SOUNDS.released,
  });
  // Long enough to be still playing on a busy machine.
  const long = Object.assign(new SWFSoundInfo(), { hasLoops: true, loopCount: 99 });
  for (const i of [0, 1, 2, 3] as const) transitions[`buttonSoundInfo${i}`] = long;
  const swf = library([
    square(1, COLORS.up),
    square(2, COLORS.over),
    square(3, COLORS.down),
    ...sounds,
    createButton(BUTTON, [
      { states: ["up", "hit"], characterId: 1 },
      { states: ["over"], characterId: 2, matrix: new Matrix(1, 0, 0, 1, 10, 0) },
      { states: ["down"], characterId: 3 },
    ]),
    transitions,
    sprite(11, [place(1, { characterId: BUTTON, x: 50 })]),
  ]);
  // The stage fills the frame from its top left corner, so that x 100 is the same place for the
  // pointer and in the picture.
  document.body.innerHTML = '<div id="game" style="position:absolute;inset:0"></div>';
  stage = await new Promise((resolve) =>
    createStage({ parent: "game" }, null, null, (made: unknown) => resolve(made as Stage)),
  );
  const clip = swf.newDisplayObject(11) as Sprite;
  (stage.getChildAt(0) as Main).addChild(clip);
  button = clip.getChildAt(0);
  soundsOf = new Map();
  for (const [name, id] of Object.entries(SOUNDS)) {
    const sound = (swf.getDefinitionTag(id) as TagDefineSound).getInstance()!;
    // The listener is added in the same turn in which the sound is asked for. If all four were
    // asked for first and then awaited in turn, a later one could complete before anyone listens,
    // and the setup would hang.
    await new Promise((resolve) => sound.addEventListener(Event.COMPLETE, resolve));
    // All four sounds are made from the same bytes, so the identity of the buffer is what tells
    // them apart.
    soundsOf.set(sound._buffer, name);
  }
});

/** The browser's own pointer, in pixels of this frame. */
async function point(type: string, x: number, isDown: boolean): Promise<void> {
  // The protocol counts from the corner of the whole page, but the test may run in a frame within
  // it, so the frame's offset is added. Outside a frame it is 0.
  const frame = window.frameElement?.getBoundingClientRect();
  await (cdp() as { send(method: string, params: object): Promise<unknown> }).send(
    "Input.dispatchMouseEvent",
    {
      type,
      x: x + (frame?.x ?? 0),
      y: 50 + (frame?.y ?? 0),
      button: type === "mouseMoved" && !isDown ? "none" : "left",
      buttons: isDown ? 1 : 0,
      clickCount: 1,
    },
  );
}

/** The colour in the middle of the button, and the sounds that have started. */
async function result(): Promise<[color: number, sounds: unknown[]]> {
  await new Promise(requestAnimationFrame);
  // The browser takes each picture away as soon as it has shown it.
  const { ctx } = stage._picture;
  drawFrame(stage, ctx);
  const { width, height } = stage._viewport;
  const { data } = readPicture(ctx, width, height);
  // Four bytes a pixel, row 50, column 100. The button stands at x 50, so its up and down squares
  // cover 50 to 150 and its over square 60 to 160; column 100 lies in all three.
  const at = 4 * (50 * width + 100);
  const color = ((0xff << 24) | (data[at] << 16) | (data[at + 1] << 8) | data[at + 2]) >>> 0;
  const sounds = SoundMixer.__channels.map(({ _buffer }) => soundsOf.get(_buffer));
  // The next call is to list just the sounds that start after this one.
  SoundMixer.stopAll();
  return [color, sounds];
}

test("a button of a file shows its states under the pointer, each with its sound", async () => {
  expect(await result()).toEqual([COLORS.up, []]);
  await point("mouseMoved", 100, false);
  expect(await result()).toEqual([COLORS.over, ["over"]]);
  await point("mousePressed", 100, true);
  expect(await result()).toEqual([COLORS.down, ["down"]]);
  await point("mouseReleased", 100, false);
  expect(await result()).toEqual([COLORS.over, ["released"]]);
  await point("mouseMoved", 300, false);
  expect(await result()).toEqual([COLORS.up, ["up"]]);
  // The over square is shifted by 10, so a width taken over all states would be 110.
  expect(button.width).toBe(SIDE);
});
