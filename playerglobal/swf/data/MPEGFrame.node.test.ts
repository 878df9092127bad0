/*
 * Feeds whole 32-bit headers into a frame byte by byte and checks the values decoded from them.
 */
import { expect, test } from "vitest";
import { MPEGFrame } from "./MPEGFrame";

test.each([
  ["128 kbit/s at 44.1 kHz", 0xfffb9064, { size: 413, samples: 1152, channelMode: 1 }],
  ["the same, padded", 0xfffb9264, { size: 414, samplingrate: 44100 }],
  ["with a checksum", 0xfffa90c4, { size: 411, hasCRC: true, channelMode: 3 }],
  ["version 2, 32 kbit/s at 22 kHz", 0xfff340c4, { size: 100, samples: 576, bitrate: 32000 }],
  ["layer I", 0xffff4000, { size: 100 + 32, samples: 384 }],
  ["a reserved sampling rate", 0xfffb9c64, { size: 0, samplingrate: 0 }],
])("%s", (_, header, fields) => {
  const frame = new MPEGFrame();
  // The highest byte goes first: 0xfffb9064 is set as ff, fb, 90, 64.
  for (let i = 0; i < 4; i++) frame.setHeaderByteAt(i, (header >>> (24 - 8 * i)) & 255);
  // Only the fields named in a row are compared; the cast merely satisfies the type checker.
  expect(Object.fromEntries(Object.keys(fields).map((key) => [key, frame[key as "size"]]))).toEqual(
    fields,
  );
});
