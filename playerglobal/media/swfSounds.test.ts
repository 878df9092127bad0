/*
 * Follows sounds from a SWF tag to the decoder's answer. One test writes an MP3 into a tag, parses
 * it back and waits for the sound; the other decodes text that is no sound and expects an error.
 * The bare import of `swfSounds` is needed, as it puts the decoder in place.
 */
import { expect, test } from "vitest";
import { scheduler } from "../kernel/async";
import { ByteArray } from "../language/ByteArray";
import { SoundCompression } from "../swf/consts/media";
import { SWFData } from "../swf/SWFData";
import { SWFTagFactory } from "../swf/tags/SWFTagFactory";
import { TagDefineSound } from "../swf/tags/sounds/TagDefineSound";
import "./swfSounds";
import toneAddress from "./titledTone.mp3?url";

// Nothing else in these tests drives the scheduler.
setInterval(() => scheduler.resolve(), 10);

test("a sound of a library plays as long as the file that it was made from", async () => {
  const mp3 = await (await fetch(toneAddress)).arrayBuffer();
  const data = new SWFData();
  TagDefineSound.createWithMP3(5, new ByteArray().__fromArrayBuffer(mp3)).publish(data, 9);
  // Writing has moved the position to the end, and reading has to begin at the header.
  data.position = 0;
  const { type, contentLength } = data.readTagHeader();
  const tag = new SWFTagFactory().create(type, contentLength) as TagDefineSound;
  tag.parse(data, contentLength);

  const sound = tag.getInstance()!;
  expect(sound._bufferReady).toBe(0);
  // Asking again while the sound still loads must not start a second one.
  expect(tag.getInstance()).toBe(sound);
  await new Promise((resolve) => sound.addEventListener("complete", resolve));
  // In milliseconds. Silence left in by the decoder would make it longer.
  expect(sound.length).toBe(500);
  expect(tag.soundData).toBeNull();
});

test.each([
  ["damaged data", SoundCompression.MP3],
  ["another format", SoundCompression.ADPCM],
])("%s is reported", async (_, format) => {
  const tag = TagDefineSound.create(5, format);
  tag.soundData = new ByteArray();
  tag.soundData.writeUTFBytes("no sound at all");
  // Both listeners settle the promise, so a wrong success shows up as "complete" and not as a
  // timeout.
  const end = await new Promise((resolve) =>
    tag.decode(
      () => resolve("complete"),
      ({ type }) => resolve(type),
    ),
  );
  expect(end).toBe("ioError");
});
