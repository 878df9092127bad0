/*
 * Runs real MP3 data through loading, decoding and playback, and judges the result by the samples
 * recorded from the output as well as by events and positions. One tone, decoded once before the
 * tests, is shared by most of them, while others build their own sounds from generated frames,
 * from HTTP or from bytes that are no sound. Playback and mute are global, so channels are stopped
 * after each test, and a test that mutes must unmute again.
 */
import { afterEach, beforeAll, expect, test, vi } from "vitest";
import { Event } from "../events/Event";
import { scheduler } from "../kernel/async";
import { ByteArray } from "../language/ByteArray";
import { Capabilities } from "../services/Capabilities";
import { URLRequest } from "../services/URLRequest";
import { holdSound } from "./audioContext";
import { withoutPadding } from "./mp3Padding";
import { Sound } from "./Sound";
import type { SoundChannel } from "./SoundChannel";
import { SoundMixer } from "./SoundMixer";
import { SoundTransform } from "./SoundTransform";
import { level, record, tapSpeakers } from "./testing";
import toneAddress from "./tone.mp3?url";

/** A 440 Hz tone on both sides; each half second ends where the next begins. */
const TONE_MILLISECONDS = 500;
const SEEK_BYTES = [7, 9];

let tone: Sound;

beforeAll(async () => {
  // Stays a real interval throughout: the tests that fake timers name only setTimeout,
  // clearTimeout and performance.
  setInterval(() => scheduler.resolve(), 10);
  await tapSpeakers();
  expect(Capabilities.hasAudio).toBe(true);
  tone = await load();
});

afterEach(() => {
  vi.useRealTimers();
  SoundMixer.stopAll();
});

/**
 * Resolves with the first such event after the call, so it must be called before the event is
 * dispatched. That works right after loading, since Sound dispatches its events asynchronously.
 */
const next = (sound: Sound | SoundChannel, type: string) =>
  new Promise<Event>((resolve) => sound.addEventListener(type, resolve));

async function load(): Promise<Sound> {
  const mp3 = new Uint8Array(await (await fetch(toneAddress)).arrayBuffer());
  const bytes = new ByteArray();
  // The three bytes at the end lie beyond the length passed below, so they must not reach the
  // decoder.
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
  // A copy, because decoding detaches the buffer it is given and withoutPadding still needs the
  // data with its note intact.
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

/** Silence in frames of 32 kilobits each second, the first of which holds the encoder's note. */
function silence(sampleRate: number, frames: number, notedFrames: number): Uint8Array {
  const [version, index] = { 8000: [0xe3, 2], 11025: [0xe3, 0], 22050: [0xf3, 0] }[sampleRate]!;
  // Rounded down to whole bytes: 288 at 8000 Hz, 208 at 11025 and 104 at 22050.
  const size = Math.floor((72 * 32000) / sampleRate);
  const data = new Uint8Array(size * (frames + 1));
  for (let at = 0; at < data.length; at += size)
    data.set([0xff, version, 0x40 | (index << 2), 0xc0], at);
  // The count is written as a single byte, so notedFrames can be 255 at most.
  data.set([...new TextEncoder().encode("Info"), 0, 0, 0, 1, 0, 0, 0, notedFrames], 13);
  return data;
}

test("plays all of a file, whatever the encoder's note says of it", async () => {
  // The first note speaks of 100 frames only, but the second file follows it. A frame at these
  // rates holds 576 samples, so 200 frames last about 5.2 seconds.
  const joined = [22050, 22050].flatMap((rate) => [...silence(rate, 100, 100)]);
  const files: [string, Uint8Array, seconds: number][] = [
    ["8 kHz", silence(8000, 100, 100), 7.2],
    ["11 kHz", silence(11025, 100, 100), 5.2],
    ["two files joined", Uint8Array.from(joined), 5.2],
    ["a note of no frames", silence(22050, 100, 0), 2.6],
    ["one frame, and a note of none", silence(22050, 1, 0), 0],
  ];
  for (const [name, file, seconds] of files) {
    const sound = new Sound();
    sound.__loadCompressedDataFromArrayBuffer(file.buffer as ArrayBuffer);
    await next(sound, Event.COMPLETE);
    expect(sound.length / 1000, name).toBeGreaterThanOrEqual(seconds - 0.1);
  }
});

test("repeats without a gap, and still tells its position and its end", async () => {
  const endless = tone.play(0, 9999);
  await record(100);
  const { left } = await record(1200);
  let silence = 0;
  let longest = 0;
  // Measures the longest run of near silence. The tone itself crosses zero about every 1.1
  // milliseconds, so short runs are normal and only 2 milliseconds or more count as a gap.
  for (const value of left) {
    silence = Math.abs(value) < 0.02 ? silence + 1 : 0;
    longest = Math.max(longest, silence);
  }
  const millisecond = Sound.__getCtxSampleRate() / 1000;
  expect(longest).toBeLessThan(2 * millisecond);
  expect(endless.position).toBeLessThan(TONE_MILLISECONDS);
  endless.stop();
  expect(endless.position).toBe(0);

  const ctx = Sound.__getCtx()!;
  const start = ctx.currentTime;
  const thrice = tone.play(300, 3);
  expect(thrice.position).toBeGreaterThanOrEqual(300);
  await next(thrice, Event.SOUND_COMPLETE);
  // Three passes from 300 to 500 milliseconds take 600, which leaves 50 for inaccuracy; a single
  // pass would take only 200.
  expect(ctx.currentTime - start).toBeGreaterThan(0.55);
});

test("follows volume, pan and the mute switch", async () => {
  const channel = tone.play(0, 9999, new SoundTransform(0.5, -0.5));
  await record(100);
  const both = await record(200);
  expect(level(both.left) / level(both.right)).toBeCloseTo(2, 1);
  // The level at volume 0.5. Full volume is therefore twice this, which is why the fade below is
  // divided by half and by 2.
  const half = level(both.left);

  channel.soundTransform = new SoundTransform(1, 1);
  await record(100);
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
  await record(50);
  expect(level((await record(100)).right) / half).toBeCloseTo(2, 1);
});

/** The context tells of a change some time after it was asked for. */
async function changeState(change: () => unknown): Promise<void> {
  // Listens before the change is made, so that the event cannot be missed.
  const changed = new Promise((resolve) =>
    Sound.__getCtx()!.addEventListener("statechange", resolve, { once: true }),
  );
  change();
  await changed;
}
const suspend = () => changeState(() => Sound.__getCtx()!.suspend());
/**
 * The imported Event hides the browser's own, which dispatchEvent needs.
 */
const gesture = (type: string) =>
  changeState(() => window.dispatchEvent(new globalThis.Event(type)));

test("a sound that is held back sets in where it would be by then, or is over", async () => {
  const ctx = Sound.__getCtx()!;
  await suspend();
  // Only after the suspension, which waits for a real event. From here the clock moves by hand
  // while the context stands still.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout", "performance"] });
  const loop = tone.play(0, 9999);
  const ends: string[] = [];
  tone.play().addEventListener(Event.SOUND_COMPLETE, () => ends.push("once"));
  const twice = tone.play(0, 2);
  const end = next(twice, Event.SOUND_COMPLETE).then(() => ends.push("twice"));
  vi.advanceTimersByTime(700);
  // After 700 milliseconds the single pass of 500 is over, and the double one has 300 left.
  expect(ends).toEqual(["once"]);
  expect(loop.position).toBeCloseTo(700 - TONE_MILLISECONDS, -1);
  const start = ctx.currentTime;
  await gesture("click");
  const passed = 1000 * (ctx.currentTime - start);
  // Positions are whole milliseconds: it may seem to be a little back.
  const moved = loop.position - (700 - TONE_MILLISECONDS) + 5;
  // The loop may have wrapped. From 200, after 310 milliseconds, it stands at 10: moved is -185,
  // and the remainder gives 315, within the 325 allowed.
  expect((moved + TONE_MILLISECONDS) % TONE_MILLISECONDS).toBeLessThanOrEqual(passed + 15);
  await end;
  expect(1000 * (ctx.currentTime - start)).toBeGreaterThan(250);
});

test.each(["click", "keydown"])("a short sound of the first gesture is heard: %s", async (type) => {
  await suspend();
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout", "performance"] });
  // Lasts 60 milliseconds and the clock moves 70, so by time alone it would be over before the
  // gesture.
  tone.play(0, 0, null, 60);
  vi.advanceTimersByTime(70);
  // Started before the gesture and awaited after it, so that the beginning of so short a sound is
  // not lost.
  const recording = record(200);
  await gesture(type);
  expect(level((await recording).left)).toBeGreaterThan(0.1);
});

test("held, a sound waits whatever the player touches, and goes on from there", async () => {
  const loop = tone.play(0, 9999);
  await changeState(() => holdSound(true));
  const { position } = loop;
  window.dispatchEvent(new globalThis.Event("click"));
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(loop.position).toBe(position);
  await changeState(() => holdSound(false));
  await expect.poll(() => loop.position).not.toBe(position);
});

test("loads over HTTP, and starts what was played meanwhile", async () => {
  const sound = new Sound(new URLRequest(toneAddress));
  // Both channels wait in the sound's queue, as nothing is decoded yet. The one stopped there must
  // stay silent when the queue is started.
  const channel = sound.play();
  const stopped = sound.play();
  stopped.stop();
  await next(sound, Event.COMPLETE);
  expect([sound.bytesLoaded, sound.bytesTotal]).toEqual([6912, 6912]);
  await expect.poll(() => channel.position).toBeGreaterThan(0);
  expect(stopped.position).toBe(0);
});

test("reports what it cannot play", async () => {
  // A sound is invalid until a load begins, and becomes so again when decoding fails, hence the
  // same error at the end.
  expect(() => new Sound().play()).toThrow("Invalid sound.");
  const bytes = new ByteArray();
  bytes.writeUTFBytes("no sound at all");
  const sound = new Sound();
  sound.loadCompressedDataFromByteArray(bytes, bytes.length);
  await next(sound, "ioError");
  expect(() => sound.play()).toThrow("Invalid sound.");
});
