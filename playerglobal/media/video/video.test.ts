/*
 * Plays short films of noise through the display list and compares the decoded frames with sums
 * made by another decoder, and the drawn pixels with colours worked out here. A film's symbol
 * becomes a clip on a bare stage, the clip's first child is the video, and the video's stream
 * holds the decoder whose pixels are read. The tests step with `next`, which runs the timelines
 * and then draws. They also cover damaged frames, the release of decoders, hit tests and the
 * default sizes.
 */
import { afterEach, beforeAll, describe, expect, test } from "vitest";
import { currentStage } from "../../display/currentStage";
import { videoObjects } from "../../display/engine/cachedObjects";
import { Rectangle } from "../../display/geometry/Rectangle";
import type { Stage } from "../../display/Stage";
import { enterTimelines, exitTimelines, tidyTimelines } from "../../display/stage/registries";
import { bareStage, drawFrame } from "../../display/testing";
import { ASM } from "../../kernel/native/ASM";
import { startNative } from "../../kernel/native/startNative";
import "../../filters/fillSlots";
import { frameClock } from "../../render/frameClock";
import { openContext, readPicture } from "../../render/testing";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import { VideoCodecID } from "../../swf/consts/media";
import { MovieClipSymbol } from "../../swf/instance/MovieClipSymbol";
import type { VideoSymbol } from "../../swf/instance/video/VideoSymbol";
import "../../swf/instance/video/VideoSymbol";
import { NetStream } from "./NetStream";
import { StageVideo } from "./StageVideo";
import { startVideo } from "./startVideo";
import { film } from "./testing/film";
import { checksum, HEIGHT, noiseVideo, WIDTH } from "./testing/noiseVideo";
import { Video } from "./Video";

/** As `testing/reference.ts` prints them. */
const SUMS = {
  [VideoCodecID.VP6]:
    "fe221155 e7e9b5c2 4b23c225 8718b1aa 458bc20c 479ad894 e96ac8e3 89d8cc74 909bc388 566fbd88 7610d8dc cee8e49c",
  [VideoCodecID.VP6ALPHA]:
    "7b4e1707 ec4f15fa 14bb0f9b 1ab69b3f 6c589db9 7844f6ca 8fc02a6c a49238d7 def3364e e9e1ef97 448e022c 1a238693",
};
const FRAMES = 12;

// Awaited in this order before any test, since the tests create clips and decode at once, without
// waiting for anything themselves.
beforeAll(async () => {
  await startNative();
  await startVideo();
});

// The tests of this module share the current stage, so none may leave its own to the next.
afterEach(() => {
  currentStage.current = null;
});

/**
 * One whole turn of the player. The timelines move before the drawing, so the picture belongs to
 * the frame just entered, and the context hears the new frame number before it draws.
 */
function next(stage: Stage, ctx: WebGLContext2D): void {
  tidyTimelines();
  enterTimelines();
  frameClock.frame++;
  ctx.frameNumber(frameClock.frame);
  exitTimelines(1);
  drawFrame(stage, ctx);
}

describe.each([VideoCodecID.VP6, VideoCodecID.VP6ALPHA] as const)("codec %i", (codec) => {
  const hasAlpha = codec === VideoCodecID.VP6ALPHA;
  const sums = SUMS[codec].split(" ");

  test("plays, seeks back and forth and loops, each frame as another decoder has it", () => {
    const ctx = openContext(2, WIDTH, HEIGHT);
    const stage = bareStage();
    const clip = new MovieClipSymbol(film(codec, noiseVideo(FRAMES, hasAlpha)).getDefinitionTag(2));
    stage.addChild(clip);
    const { _videoDecoder } = (clip.getChildAt(0) as VideoSymbol).__netStream!;
    const shown = () => checksum(_videoDecoder!.__frameBD!.__getPixels(), hasAlpha);

    // Fifteen steps over twelve frames pass the end of the clip: the sums at index 1 to 11 come
    // first, then those at 0 to 3 after the loop.
    const played = Array.from({ length: FRAMES + 3 }, () => {
      next(stage, ctx);
      return shown();
    });
    // The clip stands on its first frame when it is made.
    expect(played).toEqual([...sums, ...sums].slice(1, FRAMES + 4));

    // Frames count from 1 here, with key frames at 1, 6 and 11. Going from 11 back to 10 therefore
    // needs 6 to 9 decoded again, while the second 12 must not apply its changes twice.
    const places = [8, 2, 11, 10, 1, 12, 12, 4];
    const sought = places.map((frame) => {
      clip.gotoAndStop(frame);
      next(stage, ctx);
      return shown();
    });
    expect(sought).toEqual(places.map((frame) => sums[frame - 1]));
  });

  test("shows the colours of its pixels", () => {
    const ctx = openContext(1, WIDTH, HEIGHT);
    const stage = bareStage();
    const clip = new MovieClipSymbol(film(codec, noiseVideo(2, hasAlpha)).getDefinitionTag(2));
    stage.addChild(clip);
    next(stage, ctx);
    const { _videoDecoder } = (clip.getChildAt(0) as VideoSymbol).__netStream!;
    const pixels = _videoDecoder!.__frameBD!.__getPixels();
    // The largest difference of any byte from the expected picture, laid over white with the given
    // opacity: a colour of 55 at 0.4 gives 255 + 0.4 × (55 − 255) = 175.
    const worst = (opacity: number) => {
      const { data } = readPicture(ctx, WIDTH, HEIGHT);
      const expected = (i: number) => 255 + opacity * (colourOf(pixels, i, hasAlpha) - 255);
      return Math.max(...data.map((value, i) => Math.abs(value - expected(i))));
    };
    expect(worst(1)).toBeLessThanOrEqual(2);
    // Drawn without `next`, so the clip stays on its frame and `pixels` still holds the picture to
    // compare with.
    clip.alpha = 0.4;
    drawFrame(stage, ctx);
    expect(worst(0.4)).toBeLessThanOrEqual(2);
  });
});

/** On white. */
function colourOf(pixels: Uint8Array, i: number, hasAlpha: boolean): number {
  // Clearing the two low bits finds the pixel that a byte belongs to: byte 6 lies in the pixel of
  // bytes 4 to 7, and its low bits, 2, choose the third colour below.
  const [luma, blue, red, alpha] = pixels.subarray(i & ~3, (i & ~3) + 4);
  const light = 1.164 * (luma - 16);
  const u = blue - 127.5;
  const v = red - 127.5;
  const colour = [light + 1.596 * v, light - 0.813 * v - 0.391 * u, light + 2.018 * u, 255][i & 3];
  const most = hasAlpha ? alpha : 255;
  // The colour counts as already multiplied by alpha, so it can't exceed it. With alpha 100, a
  // colour of 140 becomes 100, and the white behind adds 155.
  const own = Math.max(0, Math.min(most, colour));
  return (i & 3) === 3 ? 255 : own + 255 - most;
}

test("a damaged frame leaves the last picture, and a file that goes takes its decoder along", () => {
  const ctx = openContext(2, WIDTH, HEIGHT);
  const stage = bareStage();
  // Measured before the film exists, so that whatever the film and its decoder take from the heap
  // must be given back by the end.
  const before = ASM.heapUsageSize();
  const frames = noiseVideo(3, false);
  // Only the first frame stays whole: one is cut off after three bytes and one is empty. As the
  // clip starts on the first, the two steps below land on the damaged ones.
  frames[1] = frames[1].slice(0, 3);
  frames[2] = new Uint8Array();
  const swf = film(VideoCodecID.VP6, frames);
  const clip = new MovieClipSymbol(swf.getDefinitionTag(2));
  stage.addChild(clip);
  const video = clip.getChildAt(0) as VideoSymbol;
  const stream = video.__netStream!;
  const shown = () => {
    next(stage, ctx);
    return checksum(stream._videoDecoder!.__frameBD!.__getPixels(), false);
  };
  const first = SUMS[VideoCodecID.VP6].split(" ")[0];
  expect([shown(), shown()]).toEqual([first, first]);
  swf.unregister();
  stage._picture.clearUnused();
  expect(stream._disposed).toBe(true);
  expect(video.__netStream).toBeNull();
  expect(ASM.heapUsageSize()).toBe(before);
});

test("off the stage a video holds nothing, and comes back as it was", () => {
  const ctx = openContext(2, WIDTH, HEIGHT);
  const stage = bareStage();
  const swf = film(VideoCodecID.VP6, noiseVideo(FRAMES, false));
  const clip = new MovieClipSymbol(swf.getDefinitionTag(2));
  const video = clip.getChildAt(0) as VideoSymbol;
  stage.addChild(clip);
  // Frame 9 only changes what 6 to 8 left. Its decoder is gone once the clip is off the stage, so
  // the same pixels can come back only if decoding starts again from a key frame.
  clip.gotoAndStop(9);
  next(stage, ctx);
  const { data } = readPicture(ctx, WIDTH, HEIGHT);
  stage.removeChild(clip);
  stage._picture.clearUnused();
  expect(videoObjects.has(video)).toBe(false);
  expect(video.__netStream!._videoDecoder).toBeNull();
  stage.addChild(clip);
  next(stage, ctx);
  expect(readPicture(ctx, WIDTH, HEIGHT).data).toEqual(data);
});

test("the plane behind the stage takes every source and shows none", () => {
  const plane = new StageVideo();
  plane.attachNetStream(new NetStream());
  plane.viewPort = new Rectangle(0, 0, 10, 10);
  plane.depth = 3;
  expect([plane.viewPort, plane.depth, plane.videoWidth]).toEqual([null, 0, 0]);
  // The cast gets the wrong kind of object past the type checker, so that the check at run time is
  // what refuses it.
  expect(() => plane.attachNetStream(new Video() as never)).toThrow("NetStream");
});

test("is hit where its pictures are", () => {
  const ctx = openContext(2, WIDTH, HEIGHT);
  const stage = bareStage();
  const clip = new MovieClipSymbol(
    film(VideoCodecID.VP6, noiseVideo(1, false)).getDefinitionTag(2),
  );
  stage.addChild(clip);
  next(stage, ctx);
  // The left and top edges lie outside and the right and bottom ones inside: (48, 32) is hit, (0,
  // 0) and (49, 5) are not.
  const places = [
    [0, 0],
    [1, 1],
    [WIDTH, HEIGHT],
    [WIDTH + 1, 5],
  ];
  expect(places.map(([x, y]) => clip.hitTestPoint(x, y, true))).toEqual([false, true, true, false]);
  // A size of zero counts as none given, so the defaults of 320 and 240 apply.
  expect([new Video().videoWidth, new Video(0, 0).videoHeight, new Video(640).videoWidth]).toEqual([
    320, 240, 640,
  ]);
});
