/*
 * Runs the same stage by turns without and with a sprite full of stopped clips, and prints the
 * difference between the two medians. Each sample first spends a few untimed frames, so that
 * adding or removing the sprite is not part of its time. The two states alternate, so a slow spell
 * of the machine weighs on both lists.
 */
import { Sprite } from "../playerglobal/display/Sprite";
import { Stage } from "../playerglobal/display/Stage";
import { openContext } from "../playerglobal/render/testing";
import { MovieClipSymbol } from "../playerglobal/swf/instance/MovieClipSymbol";
import { library, place, sprite } from "../playerglobal/swf/instance/testing";
import { createShape } from "../playerglobal/swf/tags/create/createShape";
import { solidFill } from "../playerglobal/swf/tags/create/styles";

/** What a thousand clips that stand still add to the frames of a movie: the time of its scripts. */
const CLIPS = 1000;
const FRAMES_PER_SAMPLE = 100;
const SAMPLES = 21;
/** Until all is drawn and at rest. */
const FRAMES_TO_REST = 5;

const ctx = openContext(2, 640, 480);
const stage = new Stage();
Stage.sCurrent = stage;
stage._picture.ctx = ctx;
stage.frameRate = 60;

function runFrame(): void {
  stage._picture.begin();
  stage._movie.tidy();
  stage._movie.runFrame();
  stage._picture.show();
  stage._picture.clearUnused();
}

const box = createShape(1, [
  {
    fill: solidFill(0xff3366cc),
    path: [["move", 0, 0], ["line", 12, 0], ["line", 12, 12], ["line", 0, 12], ["close"]],
  },
]);
const swf = library([box, sprite(2, [place(1, { characterId: 1 })], [])]);
const clips = new Sprite();
for (let i = 0; i < CLIPS; i++) {
  const clip = new MovieClipSymbol(swf.getDefinitionTag(2));
  clip.stop();
  // Clips stand 13 pixels apart and wrap into a new row at 630: clip 49 comes to 637, so its x is
  // 7 and its y is 13.
  clip.x = (i * 13) % 630;
  clip.y = Math.floor((i * 13) / 630) * 13;
  clips.addChild(clip);
}

function timeOfFrame(): number {
  for (let i = 0; i < FRAMES_TO_REST; i++) runFrame();
  const start = performance.now();
  for (let i = 0; i < FRAMES_PER_SAMPLE; i++) runFrame();
  return (performance.now() - start) / FRAMES_PER_SAMPLE;
}

/**
 * Sorts the list in place, so a second call on it gives the same value; of 21 samples the middle
 * one is at index 10.
 */
const median = (values: number[]): number => values.sort((a, b) => a - b)[values.length >> 1];
const without: number[] = [];
const withClips: number[] = [];
for (let sample = 0; sample < SAMPLES; sample++) {
  without.push(timeOfFrame());
  stage.addChild(clips);
  withClips.push(timeOfFrame());
  stage.removeChild(clips);
}
const added = median(withClips) - median(without);
console.log(
  `${CLIPS} stopped clips add ${added.toFixed(3)} ms to a frame of ${median(without).toFixed(3)} ms`,
);
