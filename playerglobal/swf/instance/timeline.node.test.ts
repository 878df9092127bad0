import { beforeEach, expect, test, vi } from "vitest";
import type { DisplayObject } from "../../display/DisplayObject";
import { DisplayObjectContainer } from "../../display/DisplayObjectContainer";
import { Sprite as PublicSprite } from "../../display/Sprite";
import { Stage } from "../../display/Stage";
import { enterTimelines, exitTimelines, tidyTimelines } from "../../display/stage/registries";
import { frameClock } from "../../render/frameClock";
import { SWFColorTransformWithAlpha } from "../data/SWFColorTransformWithAlpha";
import type { ITag } from "../ITag";
import type { SWF } from "../SWF";
import type { SWFTimelineContainer } from "../SWFTimelineContainer";
import { TagFrameLabel } from "../tags/timeline";
import { MovieClip } from "./MovieClip";
import { Sprite } from "./Sprite";
import { library, place, remove, sprite, symbolClass } from "./testing";

beforeEach(() => {
  vi.restoreAllMocks();
  vi.spyOn(console, "log").mockImplementation(() => {});
});

const clipOf = (swf: SWF, id: number) => new MovieClip(swf.getDefinitionTag(id));

/** What the stage does in one movie frame. */
function runFrame(): void {
  tidyTimelines();
  enterTimelines(true);
  frameClock.frame++;
  exitTimelines(1);
}

function randomNumbers(seed: number): (below: number) => number {
  let state = seed;
  return (below) => {
    state = (state * 48271) % 0x7fffffff;
    return state % below;
  };
}

const FRAMES = 60;
const NAMES = ["a", "b", "c", "mask", "stop"];

/** Places, changes and removes clips, some of them as masks. */
function randomFrames(random: (below: number) => number): ITag[][] {
  const standing = new Map<number, number>();
  const look = () => ({
    ...(random(2) && { x: random(50) }),
    ...(random(3) === 0 && { instanceName: NAMES[random(NAMES.length)] }),
    ...(random(4) === 0 && { visible: random(2) }),
    ...(random(4) === 0 && { blendMode: 1 + random(8) }),
    ...(random(4) === 0 && { colorTransform: faded(random(4) / 4) }),
  });
  return Array.from({ length: FRAMES }, () =>
    Array.from({ length: random(4) }, () => {
      const depth = 1 + random(8);
      const clip = random(4) === 0 && { clipDepth: depth + random(3) };
      if (!standing.has(depth) || random(4) === 0) {
        const tags = standing.has(depth) ? [remove(depth)] : [];
        standing.set(depth, 1);
        return [...tags, place(depth, { characterId: 1 + random(3), ...look(), ...clip })];
      }
      if (random(4) > 0) return [place(depth, { moves: true, ...look() })];
      standing.delete(depth);
      return [remove(depth)];
    }).flat(),
  );
}

function faded(alpha: number): SWFColorTransformWithAlpha {
  const color = new SWFColorTransformWithAlpha();
  color.hasMultTerms = true;
  color.alphaMultiplier = alpha;
  return color;
}

/** All that can be seen of a clip. */
function pictureOf(clip: DisplayObject): unknown {
  const twin = clip.__internal;
  const children =
    clip instanceof DisplayObjectContainer
      ? Array.from({ length: clip.numChildren }, (_, i) => clip.getChildAt(i))
      : [];
  const fields = NAMES.filter((name) => Object.hasOwn(clip, name)).map(
    (name) => `${name}: ${children.indexOf(Reflect.get(clip, name) as DisplayObject)}`,
  );
  return {
    id: twin.__swfTagUID,
    name: clip.name,
    matrix: `${clip.transform.matrix}`,
    look: [clip.alpha, clip.visible, clip.blendMode, twin.__disableDraw > 0, twin.__maskingLayer],
    masks: children.map((child) => child.mask && children.indexOf(child.mask)),
    fields: fields.sort(),
    children: children.map(pictureOf),
  };
}

test("after any jumps a clip shows what a new one shows in that frame", () => {
  for (let seed = 1; seed <= 20; seed++) {
    const random = randomNumbers(seed);
    const swf = library([
      sprite(1, []),
      sprite(2, [place(1, { characterId: 1, x: 3, instanceName: "a" })], [remove(1)]),
      sprite(3, [place(2, { characterId: 2, x: 5 }), place(1, { characterId: 1 })]),
      sprite(9, ...randomFrames(random)),
    ]);
    const clip = clipOf(swf, 9);
    for (let jump = 0; jump < 40; jump++) {
      const frame = 1 + random(FRAMES);
      clip.gotoAndStop(frame);
      const fresh = clipOf(swf, 9);
      fresh.gotoAndStop(frame);
      expect(pictureOf(clip), `seed ${seed}, jump ${jump} to ${frame}`).toEqual(pictureOf(fresh));
    }
  }
});
