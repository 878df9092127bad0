import { expect, test } from "vitest";
import { ByteArray } from "../../../language/ByteArray";
import { SoundRate, SoundSize, SoundType } from "../../consts/media";
import { TagDefineSound } from "./TagDefineSound";

function bytesOf(...parts: (string | readonly number[])[]): ByteArray {
  const bytes = new ByteArray();
  for (const part of parts) {
    if (typeof part === "string") bytes.writeUTFBytes(part);
    else bytes.__writeRaw(Uint8Array.from(part));
  }
  return bytes;
}

/** Frames of 32 kbit/s, and how long each is. */
const mono44 = [0xff, 0xfb, 0x10, 0xc0, ...new Array(100).fill(1)];
const joint22 = [0xff, 0xf3, 0x40, 0x40, ...new Array(100).fill(1)];
const noBitrate = [0xff, 0xfb, 0x00, 0xc0];

test("takes the sound out of an MP3 file", () => {
  const id3 = [3, 0, 0, 0, 0, 0, 5, 9, 9, 9, 9, 9];
  const frames = [...mono44, ...mono44, ...mono44];
  const tag = TagDefineSound.createWithMP3(7, bytesOf("ID3", id3, frames, "TAG", [1, 2, 3]));
  expect(tag).toMatchObject({
    characterId: 7,
    soundSampleCount: 3456,
    soundRate: SoundRate.KHZ_44,
    soundSize: SoundSize.BIT_16,
    soundType: SoundType.MONO,
  });
  expect([...tag.soundData!.__bytes()]).toEqual([0, 0, ...frames]);
});

test("passes over what only looks like a frame", () => {
  const tag = TagDefineSound.createWithMP3(7, bytesOf(noBitrate, joint22, noBitrate));
  expect(tag).toMatchObject({
    soundSampleCount: 576,
    soundRate: SoundRate.KHZ_22,
    soundType: SoundType.STEREO,
  });
});

test.each([
  ["No MP3 data.", bytesOf()],
  ["Unsupported sampling rate: 0 Hz", bytesOf("no sound at all")],
  ["Unsupported sampling rate: 48000 Hz", bytesOf([0xff, 0xfb, 0x14, 0xc0, ...mono44])],
])("refuses with: %s", (message, mp3) => {
  expect(() => TagDefineSound.createWithMP3(7, mp3)).toThrow(message);
});
