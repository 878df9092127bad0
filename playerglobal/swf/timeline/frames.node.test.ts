/*
 * Checks the frames, labels and layers that a timeline gets from its tags. Each test puts tags
 * into a sprite, writes a whole file and reads it back, so the results come from parsed bytes and
 * not from the objects made here. One test compares random changes with a simple model kept beside
 * them; the others use short lists of tags whose outcome can be followed by hand.
 */
import { expect, test } from "vitest";
import { ByteArray } from "../../language/ByteArray";
import { Place } from "../consts/placement";
import { SWFMatrix } from "../data/SWFMatrix";
import type { ITag } from "../ITag";
import { SWF } from "../SWF";
import { SWFTimelineContainer } from "../SWFTimelineContainer";
import { TagEnd, TagRemoveObject2, TagShowFrame } from "../tags/placing/displayList";
import "../tags/SWFTagFactory";
import { TagPlaceObject2 } from "../tags/placing/TagPlaceObject2";
import { TagDefineSprite } from "../tags/TagDefineSprite";
import { TagFrameLabel } from "../tags/timeline";

const FRAMES = 200;

function placement(depth: number, characterId: number, flags: number): TagPlaceObject2 {
  const tag = new TagPlaceObject2();
  // An id of 0 leaves the character flag out, which makes the tag a change to what is already on
  // the depth. The matrix, ratio and name below are filled in regardless; the flags tell which of
  // them count.
  tag.flags1 = flags | (characterId > 0 ? Place.CHARACTER : 0);
  tag.depth = depth;
  tag.characterId = characterId;
  tag.matrix = new SWFMatrix();
  tag.ratio = 5;
  tag.instanceName = "child";
  return tag;
}

function removal(depth: number): TagRemoveObject2 {
  const tag = new TagRemoveObject2();
  tag.depth = depth;
  return tag;
}

function label(name: string): TagFrameLabel {
  const tag = new TagFrameLabel();
  tag.frameName = name;
  return tag;
}

/** A file with one sprite, written and read again. */
function timelineOf(tags: readonly ITag[]): SWFTimelineContainer {
  const sprite = new TagDefineSprite();
  sprite.characterId = 1;
  // The given tags come first, so their indexes in the sprite equal those in the list, and the
  // tests can expect them as numbers.
  sprite._tags.push(...tags, new TagEnd());
  const swf = new SWF();
  swf.compressed = false;
  swf._tags.push(sprite, new TagShowFrame(), new TagEnd());
  const bytes = new ByteArray();
  swf.publish(bytes);
  return new SWF(bytes).getDefinitionTag(1) as SWFTimelineContainer;
}

/**
 * In the model below, each field but the character holds the index of the tag that last set it, or
 * -1 if none has.
 */
interface Placed {
  readonly characterId: number;
  readonly p: number;
  readonly m: number;
  readonly n: number;
  readonly r: number;
}

/** Random changes, with the state after each frame as a plain replay from the start has it. */
function randomTimeline(): { tags: ITag[]; states: [number, Placed][][] } {
  // A fixed seed repeats the same timeline in each run. The products stay below 2 ** 53 and so are
  // exact: the first step gives 7 * 48271 = 337897, and that modulo 4 is 1, so the first frame
  // changes one depth.
  let seed = 7;
  const random = (below: number) => {
    seed = (seed * 48271) % 0x7fffffff;
    return seed % below;
  };
  const tags: ITag[] = [];
  const states: [number, Placed][][] = [];
  const shown = new Map<number, Placed>();
  const change = (depth: number): void => {
    const old = shown.get(depth);
    const action = random(8);
    // Taken before the push, so it is the index that this change's tag will have.
    const index = tags.length;
    const flags = [Place.MATRIX, Place.RATIO, Place.MATRIX | Place.NAME][random(3)];
    // A clear flag gives 0, and spreading 0 adds no key, so the earlier value shows through.
    const set = {
      ...(flags & Place.MATRIX && { m: index }),
      ...(flags & Place.NAME && { n: index }),
      ...(flags & Place.RATIO && { r: index }),
    };
    if (old === undefined) {
      const characterId = 10 + random(5);
      tags.push(placement(depth, characterId, flags));
      shown.set(depth, { characterId, p: index, m: -1, n: -1, r: -1, ...set });
    } else if (action < 2) {
      tags.push(removal(depth));
      shown.delete(depth);
    } else if (action < 4) {
      // The index makes this id differ from any used before, so a replacement is a real change of
      // character. With the move flag it keeps what it does not set.
      const characterId = 20 + index;
      tags.push(placement(depth, characterId, flags | Place.MOVE));
      shown.set(depth, { ...old, characterId, p: index, ...set });
    } else {
      tags.push(placement(depth, 0, flags | Place.MOVE));
      shown.set(depth, { ...old, ...set });
    }
  };
  for (let frame = 0; frame < FRAMES; frame++) {
    // A set, so that a depth changes at most once in a frame. Leaving and returning within one
    // frame, which puts a mark in r, is left to a test of its own.
    const depths = new Set(Array.from({ length: random(4) }, () => 1 + random(12)));
    for (const depth of depths) change(depth);
    tags.push(new TagShowFrame());
    // Changes put new objects into the map and never alter old ones, so the states stored earlier
    // stay valid.
    states.push([...shown].sort(([a], [b]) => a - b));
  }
  return { tags, states };
}

test("every frame holds what a replay of all tags up to it gives", () => {
  const { tags, states } = randomTimeline();
  const timeline = timelineOf(tags);
  const { _frames: frames, root } = timeline;
  const found = frames.map((frame) =>
    frame
      .getObjectsSortedByDepth()
      .map(({ depth, characterId, p, m, n, r }) => [depth, { characterId, p, m, n, r }]),
  );
  expect(found).toEqual(states);
  const again = new ByteArray();
  root!.publish(again);
  // Writing what was read has to give the same bytes again.
  expect(again.__bytes()).toEqual(root!.bytes.__bytes());
});

test("frames share what does not change", () => {
  const still = new TagShowFrame();
  const { _frames: frames } = timelineOf([
    placement(1, 5, Place.MATRIX),
    placement(2, 6, Place.MATRIX),
    still,
    still,
    placement(2, 0, Place.MOVE | Place.MATRIX),
    still,
    still,
    placement(1, 0, Place.MOVE | Place.RATIO),
    still,
  ]);
  const objects = frames.map((frame) => frame.getObjectsSortedByDepth());
  // These compare identity, not content: a frame without changes has the very list of the frame
  // before it.
  expect(objects[1]).toBe(objects[0]);
  expect(objects[3]).toBe(objects[2]);
  // Index 1 is depth 2, which keeps its object while depth 1 changes.
  expect(objects[4][1]).toBe(objects[2][1]);
  // Frame 1 shares the list of frame 0 and with it the ones. From frame 2 on both depths have 0,
  // though only depth 2 was changed there.
  expect(objects.map((list) => list.map(({ k }) => k).join(""))).toEqual([
    "11",
    "11",
    "00",
    "00",
    "00",
  ]);
});

test("a character that leaves and returns within one frame is marked, another one is not", () => {
  const { _frames: frames } = timelineOf([
    placement(1, 5, 0),
    placement(2, 6, 0),
    new TagShowFrame(),
    removal(1),
    removal(2),
    placement(1, 5, 0),
    placement(2, 7, 0),
    new TagShowFrame(),
  ]);
  // Depth 1 gets character 5 back and is marked; depth 2 gets 7 in place of 6 and is not.
  expect(frames[1].getObjectsSortedByDepth().map(({ r, k }) => [r, k])).toEqual([
    [1, 1],
    [-1, 1],
  ]);
});

test("without the move flag a change forgets what it does not set; on an empty depth it is none", () => {
  const { _frames: frames } = timelineOf([
    placement(1, 5, Place.MATRIX | Place.NAME),
    placement(1, 0, Place.RATIO),
    placement(2, 0, Place.MATRIX),
    new TagShowFrame(),
  ]);
  // The second tag, index 1, sets only the ratio, so matrix and name fall back to -1 while the
  // character stays with tag 0. Depth 2 never had a character and is missing.
  expect(frames[0].getObjectsSortedByDepth()).toMatchObject([
    { depth: 1, characterId: 5, p: 0, m: -1, n: -1, r: 1 },
  ]);
});

test("labels count frames from 1; a repeated one leads to its last frame", () => {
  const show = new TagShowFrame();
  const timeline = timelineOf([
    label("constructor"),
    show,
    show,
    label("a"),
    show,
    label("a"),
    label("b"),
    show,
  ]);
  // The second "a" moves it from 3 to 4.
  expect(timeline.getCurrentLabels().map(({ name, frame }) => [name, frame])).toEqual([
    ["constructor", 1],
    ["a", 4],
    ["b", 4],
  ]);
  const labels = timeline._frames.map((frame) => [frame.currentLabel, frame.currentFrameLabel]);
  expect(labels).toEqual([
    [["constructor"], ["constructor"]],
    [["constructor"], null],
    [["a"], ["a"]],
    [
      ["a", "b"],
      ["a", "b"],
    ],
  ]);
});

test("layers tell still from moving depths", () => {
  // The switch is static, so it is set before the timeline is read and set back for other tests.
  SWFTimelineContainer.sAutobuildLayers = true;
  const show = new TagShowFrame();
  const moved = placement(2, 0, Place.MOVE | Place.MATRIX);
  const tags = [placement(1, 5, 0), show, placement(2, 6, 0), show, moved, show];
  const layers = timelineOf(tags)._layers;
  SWFTimelineContainer.sAutobuildLayers = false;
  // Depth 2 starts in frame 1, hence the spacer; its matrix change in frame 2 turns the whole
  // strip into a tween, back to frame 1.
  expect(layers.map(String)).toEqual([
    "Depth: 1, Frames: 3\n  Strips:\n    [0] Frames: 0-2, Type: STATIC",
    "Depth: 2, Frames: 3\n  Strips:\n" +
      "    [0] Frame: 0, Type: SPACER\n    [1] Frames: 1-2, Type: MOTIONTWEEN",
  ]);
});
