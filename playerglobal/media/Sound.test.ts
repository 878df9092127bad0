import { afterEach, beforeAll, expect, test } from "vitest";
import { Event } from "../events/Event";
import { scheduler } from "../kernel/async";
import { ByteArray } from "../language/ByteArray";
import { Capabilities } from "../services/Capabilities";
import { URLRequest } from "../services/URLRequest";
import { withoutPadding } from "./mp3Padding";
import { Sound } from "./Sound";
import { SoundMixer } from "./SoundMixer";
import { SoundTransform } from "./SoundTransform";
import { level, record, tapSpeakers, wait } from "./testing";
import toneAddress from "./tone.mp3?url";

/** A 440 Hz tone on both sides; each half second ends where the next begins. */
const TONE_MILLISECONDS = 500;
const SEEK_BYTES = [7, 9];

let tone: Sound;

beforeAll(async () => {
  setInterval(() => scheduler.resolve(), 10);
  await tapSpeakers();
  expect(Capabilities.hasAudio).toBe(true);
  tone = await load();
});

afterEach(() => SoundMixer.stopAll());

const next = (sound: Sound, type: string) =>
  new Promise<Event>((resolve) => sound.addEventListener(type, resolve));

async function load(): Promise<Sound> {
  const mp3 = new Uint8Array(await (await fetch(toneAddress)).arrayBuffer());
  const bytes = new ByteArray();
  bytes.__writeRaw(Uint8Array.from([...SEEK_BYTES, ...mp3, 1, 2, 3]));
  const sound = new Sound();
  sound.loadCompressedDataFromByteArray(bytes, bytes.length - 3);
  await next(sound, Event.COMPLETE);
  return sound;
}

test("leaves out the encoder's silence behind seek bytes", () => {
  expect(tone.length).toBe(TONE_MILLISECONDS);
});

test("cuts the silence where the decoder leaves it in", async () => {
  const data = await (await fetch(toneAddress)).arrayBuffer();
  const withoutNote = new Uint8Array(data.slice(0));
  withoutNote.fill(0, 36, 40);
  const padded = await Sound.__getCtx()!.decodeAudioData(withoutNote.buffer);
  expect(padded.duration).toBeGreaterThan(0.54);
  const cut = withoutPadding(padded, data);
  expect(cut.duration).toBeCloseTo(TONE_MILLISECONDS / 1000, 4);
  const samples = cut.getChannelData(0);
  expect([Math.abs(samples[0]), Math.abs(samples.at(-1)!)].every((value) => value < 0.1)).toBe(
    true,
  );
  expect(level([...samples.slice(0, 1000)])).toBeGreaterThan(0.4);
  expect(level([...samples.slice(-1000)])).toBeGreaterThan(0.4);
});

test("repeats without a gap, and still tells its position and its end", async () => {
  const endless = tone.play(0, 9999);
  await wait(100);
  const { left } = await record(1200);
  let silence = 0;
  let longest = 0;
  for (const value of left) {
    silence = Math.abs(value) < 0.02 ? silence + 1 : 0;
    longest = Math.max(longest, silence);
  }
  const millisecond = Sound.__getCtxSampleRate() / 1000;
  expect(left.length).toBeGreaterThan(1000 * millisecond);
  expect(longest).toBeLessThan(2 * millisecond);
  expect(endless.position).toBeLessThan(TONE_MILLISECONDS);
  endless.stop();
  expect(endless.position).toBe(0);

  const ends: number[] = [];
  const start = performance.now();
  const thrice = tone.play(300, 3);
  expect(thrice.position).toBeGreaterThanOrEqual(300);
  thrice.addEventListener(Event.SOUND_COMPLETE, () => ends.push(performance.now() - start));
  await wait(900);
  expect(ends).toHaveLength(1);
  expect(ends[0]).toBeGreaterThan(550);
});

test("follows volume, pan and the mute switch", async () => {
  const channel = tone.play(0, 9999, new SoundTransform(0.5, -0.5));
  await wait(100);
  const both = await record(200);
  expect(level(both.left) / level(both.right)).toBeCloseTo(2, 1);
  const half = level(both.left);

  channel.soundTransform = new SoundTransform(1, 1);
  await wait(100);
  const right = await record(200);
  expect(level(right.left)).toBeLessThan(0.001);
  expect(level(right.right) / half).toBeCloseTo(2, 1);

  SoundMixer.__setMute(true);
  const fade = (await record(700)).right;
  const fifth = Math.floor(fade.length / 5);
  const levels = [0, 1, 2, 3, 4].map(
    (i) => level(fade.slice(i * fifth, (i + 1) * fifth)) / half / 2,
  );
  expect(levels[0]).toBeGreaterThan(0.7);
  expect(levels[1]).toBeGreaterThan(0.35);
  expect(levels[1]).toBeLessThan(levels[0]);
  expect(levels[4]).toBeLessThan(0.01);
  SoundMixer.__setMute(false, 0);
  await wait(50);
  expect(level((await record(100)).right) / half).toBeCloseTo(2, 1);
});

/** What the player does lets the context run, sooner or later. */
async function gesture(type: string): Promise<void> {
  const running = new Promise((resolve) =>
    Sound.__getCtx()!.addEventListener("statechange", resolve, { once: true }),
  );
  window.dispatchEvent(new globalThis.Event(type));
  await running;
}

test("a sound that is held back sets in where it would be by then, or is over", async () => {
  const ctx = Sound.__getCtx()!;
  await ctx.suspend();
  const loop = tone.play(0, 9999);
  const ends: string[] = [];
  tone.play().addEventListener(Event.SOUND_COMPLETE, () => ends.push("once"));
  tone.play(0, 2).addEventListener(Event.SOUND_COMPLETE, () => ends.push("twice"));
  await wait(700);
  expect(ends).toEqual(["once"]);
  const before = loop.position;
  await gesture("click");
  expect(loop.position).toBeGreaterThan(before);
  expect(loop.position).toBeLessThan(before + 250);
  await wait(400);
  expect(ends).toEqual(["once", "twice"]);
});

test.each(["click", "keydown"])("a short sound of the first gesture is heard: %s", async (type) => {
  await Sound.__getCtx()!.suspend();
  tone.play(0, 0, null, 60);
  await wait(70);
  await gesture(type);
  expect(level((await record(200)).left)).toBeGreaterThan(0.1);
});

test("loads over HTTP, and starts what was played meanwhile", async () => {
  const sound = new Sound(new URLRequest(toneAddress));
  const channel = sound.play();
  const stopped = sound.play();
  stopped.stop();
  await next(sound, Event.COMPLETE);
  expect([sound.bytesLoaded, sound.bytesTotal]).toEqual([6912, 6912]);
  await wait(50);
  expect(channel.position).toBeGreaterThan(0);
  expect(stopped.position).toBe(0);
});

test("reports what it cannot play", async () => {
  expect(() => new Sound().play()).toThrow("Invalid sound.");
  const bytes = new ByteArray();
  bytes.writeUTFBytes("no sound at all");
  const sound = new Sound();
  sound.loadCompressedDataFromByteArray(bytes, bytes.length);
  await next(sound, "ioError");
  expect(() => sound.play()).toThrow("Invalid sound.");
});
