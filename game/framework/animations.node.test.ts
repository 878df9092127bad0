/*
 * Runs the two animation players on small clips built from timeline tags, without a drawn file.
 * The first tests use one clip whose labels span several frames; the later ones use a clip with
 * one frame a label, where an inner clip does the moving. Frames pass only when run is called, so
 * positions can be checked exactly.
 */
import { expect, test, vi } from "vitest";
import type { MovieClip as Clip } from "zovir/display";
import { Stage } from "../../playerglobal/display/Stage";
import {
  enterTimelines,
  exitTimelines,
  tidyTimelines,
} from "../../playerglobal/display/stage/registries";
import { MovieClipSymbol } from "../../playerglobal/swf/instance/MovieClipSymbol";
import { library, place, remove, sprite } from "../../playerglobal/swf/instance/testing";
import { TagFrameLabel } from "../../playerglobal/swf/tags/timeline";
import { BaseAnimation } from "./BaseAnimation";
import { BaseAnimation1f } from "./BaseAnimation1f";

vi.spyOn(console, "log").mockImplementation(() => {});
const errors = vi.spyOn(console, "error").mockImplementation(() => {});

const label = (frameName: string) => Object.assign(new TagFrameLabel(), { frameName });

/**
 * Advances all timelines by whole frames; each frame needs the three steps in this order.
 */
function run(frames: number): void {
  for (let i = 0; i < frames; i++) {
    tidyTimelines();
    enterTimelines();
    exitTimelines(1);
  }
}

/** "stand" has frames 1 to 3, "walk" 4 to 7, "jump" 8 to 9. */
function walker(): Clip {
  const labels: Record<number, string> = { 1: "stand", 4: "walk", 8: "jump" };
  const frames = Array.from({ length: 9 }, (_, i) => (labels[i + 1] ? [label(labels[i + 1])] : []));
  return new MovieClipSymbol(library([sprite(1, ...frames)]).getDefinitionTag(1)) as Clip;
}

test("a part plays to the frame before the next label, then the clip rests", () => {
  const clip = walker();
  const player = new BaseAnimation(null, clip, "stand");
  run(9);
  expect([player.anim, clip.currentFrame]).toEqual(["stand", 3]);

  player.showAnimation("walk");
  // "walk" starts on frame 4, so the first run already shows 5. Frame 7 never appears in the list:
  // the clip is back on frame 1 of "stand" by then, and rests on 3.
  const seen = Array.from({ length: 8 }, () => {
    run(1);
    return clip.currentFrame;
  });
  // Its last frame is left at once.
  expect(seen).toEqual([5, 6, 1, 2, 3, 3, 3, 3]);

  // With these arguments the clip does not return to "stand" but rests on the last frame of
  // "jump".
  player.showAnimation("jump", false, true);
  run(9);
  expect([player.anim, clip.currentFrame]).toEqual(["jump", 9]);
});

test("a label that the clip lacks is reported and changes nothing", () => {
  const clip = walker();
  const player = new BaseAnimation(null, clip, "stand");
  player.showAnimation("fly");
  expect(player.anim).toBe("stand");
  expect(errors).toHaveBeenCalledOnce();
});

/** Can stay at an animation's end. */
class Player extends BaseAnimation1f {
  stays = false;

  /**
   * Skipping the inherited step keeps the player in the animation that has ended.
   */
  override handleAction(): void {
    if (!this.stays) super.handleAction();
  }
}

/** Each label has one frame; inside, "stand" has 2 frames, "wave" 4, "blink" 1, "gone" no clip. */
function hero() {
  const inner = { stand: 2, wave: 4, blink: 1, gone: 0 };
  // Sprites get the ids 1 to 4 in the order of the names. The one for "gone" has no frames and is
  // never placed.
  const clips = Object.values(inner).map((length, i) =>
    sprite(i + 1, ...Array.from({ length }, () => [])),
  );
  // From the second label on, the former inner clip is removed before the next takes its depth.
  // "gone" only removes.
  const frames = Object.keys(inner).map((name, i) => [
    label(name),
    ...(i > 0 ? [remove(1)] : []),
    ...(name === "gone" ? [] : [place(1, { characterId: i + 1, instanceName: "in_mc" })]),
  ]);
  const swf = library([...clips, sprite(9, ...frames)]);
  const clip = new MovieClipSymbol(swf.getDefinitionTag(9)) as Clip;
  new Stage().addChild(clip);
  const player = new Player(null, clip, "stand");
  const ended: (string | null)[] = [];
  // Notes the animation's name at the moment of its end, which is still the ended one and not yet
  // "stand".
  player.endHandler = () => ended.push(player.anim);
  return { clip, player, ended };
}

// "wave" needs all 4 frames to end, while "blink" with its single frame ends at once. "gone" has
// no inner clip, so it returns to "stand" without reporting an end.
test.each([
  ["wave", 1, []],
  ["wave", 4, ["wave"]],
  ["blink", 0, ["blink"]],
  ["gone", 0, []],
])("%s, %i frames later: ended %j", (name, frames, expected) => {
  const { player, ended } = hero();
  player.showAnimation(name, false);
  run(frames);
  expect(ended).toEqual(expected);
  expect(player.anim).toBe(frames === 1 ? "wave" : "stand");
});

test("what was interrupted has no end, and what was stopped at its end starts again", () => {
  const { player, ended, clip } = hero();
  player.showAnimation("wave", false);
  run(1);
  player.showAnimation("stand");
  run(9);
  expect(ended).toEqual([]);

  player.stays = true;
  player.showAnimation("wave", false);
  run(9);
  // Asking again for the same name must rewind the inner clip to frame 1, and its end is then
  // reported a second time.
  player.showAnimation("wave", false);
  expect(player.get_inner_mc(clip)?.currentFrame).toBe(1);
  run(9);
  expect(ended).toEqual(["wave", "wave"]);
});
