/*
 * Tests decoding at two levels. The first test gives a `NetStream` a decoder that merely notes
 * frame numbers, to see which frames a seek decodes. The second runs the native decoder on small
 * files built in memory and compares the heap's use before and after. The native core and then the
 * video module are started once for both.
 */
import { beforeAll, expect, test } from "vitest";
import { ASM } from "../../kernel/native/ASM";
import { startNative } from "../../kernel/native/startNative";
import { ByteArray } from "../../language/ByteArray";
import { TagVideoFrame } from "../../swf/tags/video";
import { NetStream } from "./NetStream";
import { startVideo } from "./startVideo";
import { HEIGHT, noiseVideo, WIDTH } from "./testing/noiseVideo";
import { VideoDecoder } from "./VideoDecoder";
import { VideoManager } from "./VideoManager";

beforeAll(async () => {
  await startNative();
  await startVideo();
});

/** Notes the frames that it is given. */
class Recorder extends VideoDecoder {
  frames: number[] = [];

  override pushFrameFromData(_frame: ByteArray): boolean {
    // The base class answers false, which would count as a failed push.
    return true;
  }

  override decodeFrame(frame: number): boolean {
    this.frames.push(frame);
    // Of the 90 frames, 0, 30 and 60 are key frames, and this shows only once they are decoded.
    this.__keyFrame = frame % 30 === 0;
    return true;
  }
}

test("a seek decodes what the frame builds on, and nothing else", () => {
  const frames = Array.from({ length: 90 }, () => new TagVideoFrame());
  for (const { videoData } of frames) videoData.writeByte(0);
  const decoder = new Recorder();
  const stream = new NetStream();
  stream._videoDecoder = decoder;
  const range = (from: number, to: number) =>
    Array.from({ length: to - from + 1 }, (_, i) => from + i);
  const seek = (frame: number) => {
    decoder.frames = [];
    return [stream.__setFrameWithTag(frames, frame), decoder.frames];
  };
  // The first seek starts at 0, as no key frame is known yet. Going back to 10 starts at 0 again,
  // while 12 simply goes on from 10.
  expect(seek(35)).toEqual([true, range(0, 35)]);
  expect(seek(10)).toEqual([true, range(0, 10)]);
  expect(seek(12)).toEqual([true, [11, 12]]);
  // Frame 30 is known as a key frame from the first seek, so 13 to 29 are left out.
  expect(seek(33)).toEqual([true, range(30, 33)]);
  expect(seek(33)).toEqual([false, []]);
  expect(seek(34)).toEqual([true, [34]]);
  // Frame 60 has not been decoded before, so the way to 70 passes through every frame from 35. The
  // seek back to 64 can then start at 60.
  expect(seek(70)).toEqual([true, range(35, 70)]);
  expect(seek(64)).toEqual([true, range(60, 64)]);
  expect(seek(0)).toEqual([true, [0]]);
});

/** A file with a frame each 40 ms, of whose picture two columns and a row are hidden. */
function videoFile(codecId: number, frames: readonly Uint8Array[]): ByteArray {
  const tags = frames.flatMap((frame, i) => {
    const size = frame.length + 2;
    // The size has two bytes and the time one, so a frame may have at most 65533 bytes and a file
    // at most 7 frames, the last at 240 ms.
    const head = [9, 0, size >> 8, size & 255, 0, 0, 40 * i, 0, 0, 0, 0];
    // The low four bits of the first byte hold the codec. 0x21 hides 2 columns and 1 row.
    return [0, 0, 0, 0, ...head, (i === 0 ? 0x10 : 0x20) | codecId, 0x21, ...frame];
  });
  const bytes = new Uint8Array([0x46, 0x4c, 0x56, 1, 1, 0, 0, 0, 9, ...tags, 0, 0, 0, 0]);
  return new ByteArray().__fromArrayBuffer(bytes.buffer);
}

test("whole video files are decoded frame by frame; others are refused and leave nothing behind", () => {
  const before = ASM.heapUsageSize();
  const decoder = VideoManager.initDecoderWithFile(videoFile(4, noiseVideo(3, false)))!;
  // Four rounds for three frames: the last one has nothing left to decode.
  const seen = Array.from({ length: 4 }, () => {
    decoder.pushFrameFromFile();
    const isDecoded = decoder.decodeFrame(0);
    decoder.popFrame();
    return [isDecoded, decoder.keyFrame];
  });
  expect(seen.slice(0, 3)).toEqual([
    [true, true],
    [true, false],
    [true, false],
  ]);
  // Only the decoding is checked, since a failed push does not reset `keyFrame`.
  expect(seen[3][0]).toBe(false);
  // The last of three frames comes at 80 ms, and 1000 * 2 / 80 gives 25.
  expect([decoder.width, decoder.height, decoder.fps]).toEqual([WIDTH - 2, HEIGHT - 1, 25]);
  decoder.dispose();

  const text = new ByteArray();
  text.writeUTFBytes("No video at all.");
  expect(VideoManager.initDecoderWithFile(text)).toBeNull();
  expect(VideoManager.initDecoderWithFile(videoFile(2, noiseVideo(1, false)))).toBeNull();
  // Covers the disposed decoder as well as both refused files.
  expect(ASM.heapUsageSize()).toBe(before);
});
