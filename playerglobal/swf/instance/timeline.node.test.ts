/*
 * Checks how movie clips follow their timelines: jumps, looping, frame scripts, objects that
 * return, children added by the program, and clips that are off the stage or whose file is gone.
 * The tests build a small file with `library`, make a clip from one of its characters and drive it
 * with `gotoAndStop` or with movie frames run by hand. Random timelines come from a seeded
 * generator, so a failure can be repeated from the seed in its message. `pictureOf` turns a clip
 * into plain values, which lets separate clips be compared.
 */
import { beforeEach, expect, test, vi } from "vitest";
import type { DisplayObject } from "../../display/DisplayObject";
import { DisplayObjectContainer } from "../../display/DisplayObjectContainer";
import type { SimpleButton } from "../../display/SimpleButton";
import { Sprite } from "../../display/Sprite";
import { Stage } from "../../display/Stage";
import { enterTimelines, exitTimelines, tidyTimelines } from "../../display/stage/registries";
import { BitmapFilter } from "../../filters/BitmapFilter";
import { frameClock } from "../../render/frameClock";
import { SWFColorTransformWithAlpha } from "../data/SWFColorTransformWithAlpha";
import type { ITag } from "../ITag";
import type { SWF } from "../SWF";
import { createButton } from "../tags/create/createButton";
import { TagFrameLabel } from "../tags/timeline";
import { swfUsage } from "../usage";
import { MovieClipSymbol } from "./MovieClipSymbol";
import { SpriteSymbol } from "./SpriteSymbol";
import { library, place, remove, sprite, symbolClass } from "./testing";

beforeEach(() => {
  // Restoring comes first: it takes off the spies of the test before, and done second it would
  // undo the silencing of the log.
  vi.restoreAllMocks();
  vi.spyOn(console, "log").mockImplementation(() => {});
});

const clipOf = (swf: SWF, id: number) => new MovieClipSymbol(swf.getDefinitionTag(id));

/** What the stage does in one movie frame. */
function runFrame(): void {
  tidyTimelines();
  enterTimelines();
  frameClock.frame++;
  exitTimelines(1);
}

function randomNumbers(seed: number): (below: number) => number {
  // A multiplicative generator whose products stay far below 2^53 and so are exact. Seed 1 first
  // gives 48271, and `random(4)` makes 3 of it. A seed of 0 would stay 0 for ever.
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
  // Depths taken so far; only the keys matter. The frames are made in order, so the map always
  // tells what stands there when the next tag comes, and moves and removals never hit an empty
  // depth.
  const standing = new Map<number, number>();
  // A `0` or `false` spread into an object adds nothing, so each property is either given or left
  // out of the tag altogether.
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
      // The clip depth lies between the object's own depth and two above it, so some masks have no
      // depth above their own to cover. It is used for new placements only, not for moves.
      const clip = random(4) === 0 && { clipDepth: depth + random(3) };
      // An empty depth always gets an object. On a taken one, about 1/4 of the cases replace it,
      // 9/16 change it and 3/16 remove it.
      if (!standing.has(depth) || random(4) === 0) {
        // A replaced object is taken away first, so that the new placement finds its depth empty.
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
  const internal = clip.__internal;
  const children =
    clip instanceof DisplayObjectContainer
      ? Array.from({ length: clip.numChildren }, (_, i) => clip.getChildAt(i))
      : [];
  // Children are written as their index, since two clips hold different objects for the same
  // placement. A field that points to something other than a child shows as -1.
  const fields = NAMES.filter((name) => Object.hasOwn(clip, name)).map(
    (name) => `${name}: ${children.indexOf(Reflect.get(clip, name) as DisplayObject)}`,
  );
  // Masks too are given by index, and the children are pictured in turn, so that a difference at
  // any level makes the comparison fail.
  return {
    id: internal.__swfTagUID,
    name: clip.name,
    matrix: `${clip.transform.matrix}`,
    look: [
      clip.alpha,
      clip.visible,
      clip.blendMode,
      internal.__disableDraw > 0,
      internal.__maskingLayer,
    ],
    masks: children.map((child) => child.mask && children.indexOf(child.mask)),
    fields: fields.sort(),
    children: children.map(pictureOf),
  };
}

test("after any jumps a clip shows what a new one shows in that frame", () => {
  for (let seed = 1; seed <= 20; seed++) {
    const random = randomNumbers(seed);
    // Characters 1 to 3 are those that `randomFrames` places: an empty clip, one whose named child
    // goes in its second frame, and one that places depth 2 before depth 1.
    const swf = library([
      sprite(1, []),
      sprite(2, [place(1, { characterId: 1, x: 3, instanceName: "a" })], [remove(1)]),
      sprite(3, [place(2, { characterId: 2, x: 5 }), place(1, { characterId: 1 })]),
      sprite(9, ...randomFrames(random)),
    ]);
    const clip = clipOf(swf, 9);
    // The same clip makes all 40 jumps, so anything wrongly left behind stays to be found, while
    // the fresh clip has just one jump behind it.
    for (let jump = 0; jump < 40; jump++) {
      const frame = 1 + random(FRAMES);
      clip.gotoAndStop(frame);
      const fresh = clipOf(swf, 9);
      fresh.gotoAndStop(frame);
      expect(pictureOf(clip), `seed ${seed}, jump ${jump} to ${frame}`).toEqual(pictureOf(fresh));
    }
  }
});

test("what a change takes back is as the object was placed", () => {
  const placed = place(1, { characterId: 1, x: 5, instanceName: "a" });
  // The last two tags carry neither a character nor the move flag.
  const changes = [place(1, { moves: true, x: 9 }), place(1, { visible: 1 }), place(1, { x: 7 })];
  const clip = clipOf(
    library([sprite(1, []), sprite(2, [placed], ...changes.map((tag) => [tag]))]),
    2,
  );
  clip.gotoAndStop(4);
  // Frame 4 puts the object at 7. Frame 3 gives no position, and going back to it must yield 5
  // from the placement, neither the 7 just shown nor the 9 of frame 2.
  clip.gotoAndStop(3);
  expect([clip.getChildAt(0).x, clip.getChildAt(0).name]).toEqual([5, "a"]);
});

/** Runs 1 for the first frame, and so on; `null` for a frame without a script. */
function scripted(
  clip: MovieClipSymbol,
  log: unknown[],
  scripts: Record<number, () => void> = {},
): void {
  for (let frame = 1; frame <= clip.totalFrames; frame++) {
    // Frame numbers start at 1, but `addFrameScript` counts from 0.
    clip.addFrameScript(frame - 1, () => {
      log.push(frame);
      scripts[frame]?.();
    });
  }
}

test("a clip plays round and round, and its scripts run once at each arrival", () => {
  const clip = clipOf(library([sprite(1, [], [], [], [])]), 1);
  new Stage().addChild(clip);
  const log: unknown[] = [];
  scripted(clip, log);
  for (let i = 0; i < 5; i++) runFrame();
  // Frame 1, where the clip already stands, and five arrivals make six entries. `splice(0)` also
  // empties the log, so each check sees only what ran since the one before.
  expect(log.splice(0)).toEqual([1, 2, 3, 4, 1, 2]);
  // The arguments are pairs of index and script: frame 3 now jumps back to 2, and `null` takes the
  // script from frame 4.
  clip.addFrameScript(2, () => clip.gotoAndPlay(2), 3, null);
  for (let i = 0; i < 4; i++) runFrame();
  expect([clip.currentFrame, log.splice(0)]).toEqual([2, [2, 2, 2]]);
  clip.gotoAndStop(4);
  clip.stopAllMovieClips();
  runFrame();
  clip.gotoAndStop(1);
  runFrame();
  runFrame();
  // Frame 4 has lost its script and logs nothing, and frame 1 logs once although two movie frames
  // pass while the clip stands there.
  expect([clip.currentFrame, clip.isPlaying, log]).toEqual([1, false, [1]]);
});

test("a script of the first frame runs before the clip goes on, whenever it was made", () => {
  const swf = library([sprite(1, [], [], []), sprite(2, [], [])]);
  const outer = clipOf(swf, 2);
  let inner: MovieClipSymbol | undefined;
  outer.addFrameScript(1, () => {
    // The inner clip is made while the frame scripts of the outer one run. It is made once, even
    // if the outer clip comes round to this frame again.
    inner ??= clipOf(swf, 1);
    inner.addFrameScript(0, () => inner!.stop());
  });
  enterTimelines();
  exitTimelines(1);
  enterTimelines();
  exitTimelines(1);
  // The inner clip has three frames, so it would have left the first one if its script had come
  // too late to stop it.
  expect(inner?.currentFrame).toBe(1);
});

// Whole numbers are held within the four frames, also when written as strings. "constructor" must
// not be found as a label merely because plain objects inherit that name.
test.each([
  [3, 3],
  ["2", 2],
  [-4, 1],
  [99, 4],
  ["end", 4],
  ["constructor", null],
  [1.5, null],
  [null, null],
])("going to %s leads to frame %s", (target, expected) => {
  const label = Object.assign(new TagFrameLabel(), { frameName: "end" });
  const clip = clipOf(library([sprite(1, [], [], [], [label])]), 1);
  clip.gotoAndStop(2);
  if (expected === null) {
    expect(() => clip.gotoAndPlay(target as string)).toThrow(`Frame label ${target} not found.`);
  } else clip.gotoAndPlay(target as string);
  // A target that is not found leaves the clip in frame 2, where it stood before the call.
  expect(clip.currentFrame).toBe(expected ?? 2);
  expect(clip.currentLabel).toBe(clip.currentFrame === 4 ? "end" : null);
});

/** Changes nothing that is drawn here; display objects keep copies of it. */
class Blur extends BitmapFilter {
  override clone(): Blur {
    return new Blur();
  }
}

type Lamp = MovieClipSymbol & { readonly bulb: MovieClipSymbol };

/** Leaves nothing of the lamp as the timeline made it. */
function changeAll(lamp: Lamp, listener: () => void): void {
  lamp.addEventListener("addedToStage", listener);
  lamp.addEventListener("enterFrame", listener);
  lamp.addFrameScript(0, listener);
  // Own fields of the program, one of them pointing to a child; the caller later compares the keys
  // of the lamp to see that they are gone.
  Object.assign(lamp, { power: 3, hidden: lamp.bulb });
  lamp.addChildAt(new Sprite(), 0);
  lamp.filters = [new Blur()];
  lamp.graphics.beginFill(0);
  lamp.mouseEnabled = false;
  lamp.mouseChildren = false;
  lamp.buttonMode = true;
  lamp.cacheAsBitmap = true;
  lamp.mask = lamp.bulb;
  lamp.alpha = 0;
  lamp.scaleX = 3;
  lamp.bulb.visible = false;
  lamp.bulb.name = "other";
  lamp.gotoAndStop(2);
  // The topmost child is the one placed at depth 3 in the first frame. The program turns it and
  // then takes it out, so the timeline has to bring it back as well as reset it.
  const shade = lamp.getChildAt(lamp.numChildren - 1);
  shade.rotation = 30;
  lamp.removeChild(shade);
}

test("an object that comes back is a new one to the program", () => {
  const constructed = vi.fn();
  symbolClass(
    "Lamp",
    class extends MovieClipSymbol {
      constructor() {
        super();
        // Notes that the name, the parent and the named child are there as soon as `super()` has
        // returned.
        constructed(this.name, this.parent !== null, Reflect.get(this, "bulb") !== undefined);
        this.addFrameScript(1, () => this.stop());
      }
    },
  );
  const swf = library(
    [
      sprite(1, []),
      sprite(
        2,
        [place(1, { characterId: 1, instanceName: "bulb" }), place(3, { characterId: 1 })],
        [place(2, { characterId: 1 })],
      ),
      sprite(3, [place(1, { characterId: 2, instanceName: "lamp", x: 5 })], [remove(1)]),
    ],
    { Lamp: 2 },
  );
  const stage = new Stage();
  const clip = clipOf(swf, 3);
  const lampOf = () => Reflect.get(clip, "lamp") as Lamp;
  const lamp = lampOf();
  // Keys and picture are taken before the program touches the lamp; its state after the return is
  // measured against them.
  const keys = Object.keys(lamp);
  const picture = pictureOf(lamp);
  stage.addChild(clip);

  const heard = vi.fn();
  changeAll(lamp, heard);
  clip.gotoAndStop(2);
  expect(lampOf()).toBeUndefined();
  expect([lamp.parent, lamp.stage]).toEqual([null, null]);
  clip.gotoAndStop(1);
  // The very same object comes back, yet nothing that the program did to it may be left.
  expect(lampOf()).toBe(lamp);
  expect(pictureOf(lamp)).toEqual(picture);
  expect(Object.keys(lamp).sort()).toEqual(keys.sort());
  const { filters, mouseEnabled, mouseChildren, buttonMode } = lamp;
  expect({ filters, mouseEnabled, mouseChildren, buttonMode }).toEqual({
    filters: [],
    mouseEnabled: true,
    mouseChildren: true,
    buttonMode: false,
  });
  expect(lamp.__internal._graphics?.__hasCommands()).toBe(false);
  expect(lamp.__internal._cacheNeed).toBe(false);
  expect(lamp.stage).toBe(stage);
  for (let i = 0; i < 3; i++) runFrame();
  expect(lamp.currentFrame).toBe(2);
  // The lamp came on the stage again and three movie frames ran, so any listener or script still
  // attached would have been heard.
  expect(heard).not.toHaveBeenCalled();
  // One call stems from making the clip, the other from the return to frame 1: the constructor
  // runs again on the same object.
  expect(constructed.mock.calls).toEqual([
    ["lamp", true, true],
    ["lamp", true, true],
  ]);
});

test("constructors may throw, or send their timeline on", () => {
  const logged = vi.spyOn(console, "error").mockImplementation(() => {});
  const frames: number[] = [];
  symbolClass(
    "Bomb",
    class extends MovieClipSymbol {
      constructor() {
        super();
        throw new globalThis.Error("boom");
      }
    },
  );
  symbolClass(
    "Usher",
    class extends SpriteSymbol {
      constructor() {
        super();
        const timeline = this.parent as MovieClipSymbol;
        frames.push(timeline.currentFrame);
        // Jumps on while the parent is still busy placing the objects of its frame.
        timeline.gotoAndStop(3);
      }
    },
  );
  const swf = library(
    [
      sprite(1, []),
      sprite(2, []),
      sprite(
        3,
        [place(1, { characterId: 1 }), place(2, { characterId: 1 })],
        [place(1, { characterId: 2 })],
        [place(3, { characterId: 3 }), place(4, { characterId: 2 })],
      ),
    ],
    { Bomb: 1, Usher: 2 },
  );
  const clip = clipOf(swf, 3);
  // Both objects stay in place although their constructors threw; the error is only logged.
  expect(clip.numChildren).toBe(2);
  expect(logged.mock.calls.join()).toContain("boom");
  clip.gotoAndStop(2);
  // The first `Usher` finds frame 2 and sends the timeline to 3, where the second one finds frame
  // 3 and its jump leads nowhere new. Character 3 is the clip itself and adds no child, which
  // leaves depths 1, 2 and 4.
  expect([clip.currentFrame, clip.numChildren, frames]).toEqual([3, 3, [2, 3]]);
});

test("names of a file become fields, but take nothing that the runtime uses", () => {
  // Only `arm` is free. The others would hide a method, a property, the player or the link to the
  // class, so these objects are placed without becoming fields.
  const names = ["arm", "stop", "mask", "__proto__", "__player", "constructor"];
  const placed = names.map((instanceName, i) => place(i + 1, { characterId: 1, instanceName }));
  const clip = clipOf(library([sprite(1, []), sprite(2, placed, [])]), 2);
  expect(Reflect.get(clip, "arm")).toBe(clip.getChildByName("arm"));
  expect(clip).toBeInstanceOf(MovieClipSymbol);
  expect(clip.numChildren).toBe(names.length);
  // Still the method, not the child of that name; otherwise this call would throw.
  clip.stop();
  runFrame();
  expect(clip.currentFrame).toBe(1);
});

test("what the program adds, removes and changes outlasts the timeline's changes", () => {
  const swf = library([
    sprite(1, []),
    sprite(
      2,
      [place(1, { characterId: 1, x: 1 }), place(3, { characterId: 1, x: 1 })],
      [place(1, { moves: true, x: 2 }), place(3, { moves: true, x: 2 })],
      [remove(1), place(2, { characterId: 1 }), place(5, { characterId: 1 })],
    ),
  ]);
  const clip = clipOf(swf, 2);
  const [low, high] = [clip.getChildAt(0), clip.getChildAt(1)];
  const own = clip.addChildAt(new Sprite(), 1);
  const top = clip.addChild(new Sprite());
  low.x = 40;
  clip.removeChild(high);
  clip.gotoAndStop(2);
  // The position set by the program holds against the move to x 2. The object that the program
  // took out is put back by the timeline, moved as the frame says.
  expect([0, 1, 2, 3].map((i) => clip.getChildAt(i))).toEqual([low, own, high, top]);
  expect([low.x, high.x]).toEqual([40, 2]);
  clip.gotoAndStop(3);
  // The program's children keep the indexes 1 and 3, and those of the timeline fill the rest by
  // depth: depth 2, own, depth 3, top, depth 5.
  expect([clip.numChildren, clip.getChildIndex(own), clip.getChildIndex(top)]).toEqual([5, 1, 3]);
  clip.removeChild(own);
  clip.gotoAndStop(1);
  // Without `own`, the place of `top` became 2. The two objects of frame 1 fill 0 and 1 before it.
  expect(clip.getChildIndex(top)).toBe(2);
});

test("a clip that nobody sees stops after one loop and catches up when it is needed", () => {
  const swf = library([sprite(1, ...Array.from({ length: 10 }, () => []))]);
  const clip = clipOf(swf, 1) as MovieClipSymbol & { speed: number };
  const log: unknown[] = [];
  clip.speed = 4;
  scripted(clip, log);
  for (let i = 0; i < 27; i++) runFrame();
  expect(log.splice(0)).toEqual([1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 1]);
  expect(clip.speed).toBe(4);
  // Reading the frame makes the clip catch up: 27 steps from frame 1 in a loop of ten end at frame
  // 8. Only the script of that frame runs, not those of the frames passed over, and the log is
  // read after it.
  expect([clip.currentFrame, log.splice(0)]).toEqual([8, [8]]);
  clip.speed = 5;
  runFrame();
  expect([clip.currentFrame, clip.speed, log]).toEqual([9, 5, [9]]);
});

test("a clip within itself ends", () => {
  const inner = [place(1, { characterId: 2 }), place(2, { characterId: 2 })];
  const clip = clipOf(library([sprite(1, inner), sprite(2, [place(1, { characterId: 1 })])]), 1);
  expect(clip.numChildren).toBe(2);
  // Character 1 is already around this clip, so it is not placed in it again. Two children of the
  // same character side by side are no such loop.
  expect((clip.getChildAt(0) as MovieClipSymbol).numChildren).toBe(0);
});

test("when its file goes, a clip shows nothing any more and gives it free", () => {
  const swf = library([sprite(1, []), sprite(2, [place(1, { characterId: 1 })], [])]);
  const clip = clipOf(swf, 2);
  const uid = swf.uid!;
  // The clip and the child placed in it count one each.
  expect(swfUsage.get(uid)).toBe(2);
  swf.unregister();
  runFrame();
  expect(swfUsage.get(uid)).toBe(0);
  expect(() => clip.gotoAndPlay(2)).not.toThrow();
});

test("what the program draws into a clip or its parts counts for its size", () => {
  const clip = clipOf(library([sprite(1, []), sprite(2, [place(1, { characterId: 1 })])]), 2);
  expect(clip.width).toBe(0);
  [clip.getChildAt(0) as Sprite, clip].forEach(({ graphics }, i) => {
    const width = 50 + i;
    graphics.beginFill(0);
    graphics.drawRect(0, 0, width, 20);
    // The child is 50 wide, then the clip itself draws 51, so each drawing must widen the whole.
    // The width was read before, and a size remembered from then would fail here.
    expect(clip.width).toBe(width);
  });
});

test("a clip has the size of what its button shows, whoever changes that", () => {
  const button = createButton(3, [{ states: ["up"], characterId: 2 }]);
  const swf = library([sprite(2, []), button, sprite(4, [place(1, { characterId: 3 })])]);
  const clip = clipOf(swf, 4);
  expect(clip.width).toBe(0);
  const state = (clip.getChildAt(0) as SimpleButton).upState as Sprite;
  // The drawing goes into the character within the up state, below the button, so the change has
  // to reach the clip through all these levels.
  const { graphics } = state.getChildAt(0) as Sprite;
  graphics.beginFill(0);
  graphics.drawRect(0, 0, 50, 20);
  expect(clip.width).toBe(50);
});
