/*
 * Plays one short recording through sound symbols, the timeline's sound engine and whole clips,
 * then checks either what the tapped speakers recorded or which channels the mixer lists. The
 * recording is fetched and decoded once before the tests, which share its tag, so a change made to
 * the tag stays for the tests after it. The mixer's list of channels is shared as well, and is
 * emptied before each test so that its counts start from zero.
 */
import { beforeAll, beforeEach, expect, test } from "vitest";
import { Event } from "../../events/Event";
import { scheduler } from "../../kernel/async";
import { ByteArray } from "../../language/ByteArray";
import { Sound } from "../../media/Sound";
import "../../media/swfSounds";
import { SoundMixer } from "../../media/SoundMixer";
import { level, record, tapSpeakers, wait } from "../../media/testing";
import toneAddress from "../../media/titledTone.mp3?url";
import { SoundType } from "../consts/media";
import { SWFSoundEnvelope } from "../data/SWFSoundEnvelope";
import { SWFSoundInfo } from "../data/SWFSoundInfo";
import { TagStartSound } from "../tags/sounds/soundControl";
import { TagDefineSound } from "../tags/sounds/TagDefineSound";
import { MovieClipSymbol } from "./MovieClipSymbol";
import { SoundSymbol } from "./SoundSymbol";
import { SWFSoundEngine } from "./SWFSoundEngine";
import { library, sprite } from "./testing";

const TONE_MILLISECONDS = 500;
const FULL = 32768;

let mp3: ByteArray;
let tone: TagDefineSound;

beforeAll(async () => {
  // Goes on through all the tests: work that waits in the scheduler gets its turn every 10
  // milliseconds.
  setInterval(() => scheduler.resolve(), 10);
  await tapSpeakers();
  mp3 = new ByteArray().__fromArrayBuffer(await (await fetch(toneAddress)).arrayBuffer());
  tone = TagDefineSound.createWithMP3(1, mp3);
  // The tests that use this tag count on its sound being decoded, so none may start before
  // COMPLETE.
  await new Promise((resolve) => tone.getInstance()!.addEventListener(Event.COMPLETE, resolve));
});
beforeEach(() => SoundMixer.stopAll());

/**
 * In and out points are counted in samples of the recording, not in milliseconds: 100 of its 500
 * milliseconds are a fifth of soundSampleCount.
 */
const sampleAt = (milliseconds: number) =>
  Math.round((tone.soundSampleCount * milliseconds) / TONE_MILLISECONDS);

const info = (given: Partial<SWFSoundInfo>) => Object.assign(new SWFSoundInfo(), given);

function envelope(milliseconds: number, left: number, right: number): SWFSoundEnvelope {
  // Positions in an envelope count 44.1 to the millisecond whatever the rate of the sound, so 300
  // milliseconds give 13230.
  const pos44 = Math.round(44.1 * milliseconds);
  const point = { pos44, leftLevel: left * FULL, rightLevel: right * FULL };
  return Object.assign(new SWFSoundEnvelope(), point);
}

/** The part of a recording from the first sound to the last. */
function heard(samples: readonly number[]): readonly number[] {
  const loud = (value: number) => Math.abs(value) > 0.01;
  // With nothing loud both searches give -1, and slice(-1, 0) is empty, so silence has a length of
  // 0.
  return samples.slice(samples.findIndex(loud), samples.findLastIndex(loud) + 1);
}

const inMilliseconds = (samples: readonly number[]) =>
  (1000 * samples.length) / Sound.__getCtxSampleRate();

test("of what is played before its file has come, loops are heard and effects are over", async () => {
  let arrive = (_tag: TagDefineSound): void => {};
  const sound = new SoundSymbol(null);
  sound.__await(
    new Promise((resolve) => {
      // A promise runs its executor at once, so arrive is already the real resolver when the test
      // calls it below.
      arrive = resolve;
    }),
  );
  const ended: string[] = [];
  // The values are the loops passed to play. All three channels are opened while the sound has no
  // data yet.
  const channels = { effect: 0, loop: 5, stopped: 5 };
  for (const [name, loops] of Object.entries(channels)) {
    const channel = sound.play(0, loops);
    channel.addEventListener(Event.SOUND_COMPLETE, () => ended.push(name));
    if (name === "stopped") channel.stop();
  }
  arrive(tone);
  const { left } = await record(300);
  // What is heard can only be the looping channel, as the effect is over and the third was
  // stopped.
  expect(level(left)).toBeGreaterThan(0.01);
  // A channel that was stopped does not report SOUND_COMPLETE; only the one that ran out does.
  expect(ended).toEqual(["effect"]);
  sound.play();
  // The loop, which is still going, and the sound just played: once the file is there, a play
  // without loops gets a channel that lasts.
  expect(SoundMixer.__channels).toHaveLength(2);
});

test.each([
  ["mono", SoundType.MONO],
  ["stereo", SoundType.STEREO],
])(
  "a %s sound is heard from its in point to its out point, under its envelope",
  async (_, type) => {
    // The tag is shared, so the type set by the last case stays for the tests below.
    tone.soundType = type;
    new SWFSoundEngine().process(
      tone,
      info({
        hasInPoint: true,
        inPoint: sampleAt(100),
        hasOutPoint: true,
        outPoint: sampleAt(400),
        hasEnvelope: true,
        envelopeRecords: [envelope(0, 1, 0), envelope(300, 0, 1)],
        hasLoops: true,
        loopCount: 2,
      }),
    );
    const { left, right } = await record(1000);
    const both = heard(left.map((value, i) => value + right[i]));
    // Twice 300, less the quietest part of the fades.
    expect(inMilliseconds(both)).toBeGreaterThan(540);
    expect(inMilliseconds(both)).toBeLessThan(750);
    // The left side starts at full level and the right at none, so the left one tells where the
    // sound begins.
    const start = left.findIndex((value) => Math.abs(value) > 0.01);
    const step = Math.round(0.06 * Sound.__getCtxSampleRate());
    const partOf = (side: readonly number[], i: number) =>
      level(side.slice(start + i * step, start + (i + 1) * step));
    // The parts cover 60 to 120, 120 to 180 and 180 to 240 milliseconds of the first round. In
    // their middles the fade over 300 milliseconds leaves the left side 0.7, 0.5 and 0.3 of the
    // whole, and the limits below leave room around these.
    const balance = [1, 2, 3].map((i) => partOf(left, i) / (partOf(left, i) + partOf(right, i)));
    expect(balance[0]).toBeGreaterThan(0.58);
    expect(Math.abs(balance[1] - 0.5)).toBeLessThan(0.1);
    expect(balance[2]).toBeLessThan(0.42);
  },
);

test("starts add up, or not, and one stops them all", () => {
  const engine = new SWFSoundEngine();
  const playing = () => SoundMixer.__channels.length;
  engine.process(tone, info({}));
  engine.process(tone, info({ syncNoMultiple: true }));
  // The second start asked not to be added to a sound that is already playing, so there is still
  // one channel.
  expect(playing()).toBe(1);
  engine.process(tone, info({}));
  expect(playing()).toBe(2);
  engine.process(tone, info({ syncStop: true }));
  expect(playing()).toBe(0);
  // Nothing to hear: over at once, and in nobody's way.
  engine.process(tone, info({ hasOutPoint: true, outPoint: 0, hasLoops: true, loopCount: 65535 }));
  // This starts only if the empty sound before it no longer counts as playing, in spite of its
  // 65535 loops.
  engine.process(tone, info({ syncNoMultiple: true }));
  expect(playing()).toBe(1);
  engine.stopAll();
  expect(playing()).toBe(0);
});

test("frames start their sounds as soon as these are decoded, unless the clip has gone", async () => {
  const start = Object.assign(new TagStartSound(), { soundId: 1 });
  // A new tag from the same bytes has yet to be decoded, unlike the shared one, so everything
  // below starts before its sound is ready.
  const ofFile = TagDefineSound.createWithMP3(1, mp3);
  // The one frame starts the sound twice, so each of the two clips asks for two channels.
  const swf = library([ofFile, sprite(2, [start, start])]);
  const clip = new MovieClipSymbol(swf.getDefinitionTag(2));
  const gone = new MovieClipSymbol(swf.getDefinitionTag(2));
  const symbol = new SoundSymbol(swf.getDefinitionTag(1));
  const channel = symbol.play();
  // Stopped while its sounds still wait for the decoder: they must not begin when it is done.
  gone.__stopAllMovieClips(true, -1);
  const shared = (swf.getDefinitionTag(1) as TagDefineSound).getInstance()!;
  await new Promise((resolve) => shared.addEventListener(Event.COMPLETE, resolve));
  await wait(50);
  // Two from the clip and one from the symbol. The two of the stopped clip would make it five.
  expect(SoundMixer.__channels.filter(({ _source }) => _source !== null)).toHaveLength(3);
  expect(channel.position).toBeGreaterThan(0);
  clip.__stopAllMovieClips(true, -1);
  // Stopping a clip ends the sounds of its own timeline and leaves alone the channel that the
  // symbol opened from the same tag.
  expect(SoundMixer.__channels).toEqual([channel]);
});
