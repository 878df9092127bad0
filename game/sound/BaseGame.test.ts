/*
 * Plays generated sounds through `BaseGame` and compares what the mixer holds: volume, pan, offset
 * and loops of each channel. Each test gets a game with a save name of its own; those about a next
 * visit make a second game under the same name, which then finds what the first has stored. A
 * timer stands in for the frame loop, so delays, fades and queues really take time and are waited
 * for. Each test has to leave the mixer empty once sound and music are stopped.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from "vitest";
import { Event } from "zovir/events";
import { Sound } from "zovir/media";
import { register } from "zovir/model";
import { broadcast } from "../../playerglobal/display/broadcast";
import { Stage } from "../../playerglobal/display/Stage";
import { scheduler } from "../../playerglobal/kernel/async";
import { SoundMixer } from "../../playerglobal/media/SoundMixer";
import "../symbols/classes";
import { seed } from "../framework/random";
import { BaseGame } from "./BaseGame";
import { limiter } from "./limiter";
import { QuestData } from "./QuestData";
import { SoundController } from "./SoundController";

/**
 * Lengths in seconds. The gong lasts long enough to be still heard when a test looks, while the
 * tracks end soon, so that a queue moves on within a short wait.
 */
const SECONDS = { blip: 0.05, gong: 5, track1: 0.1, track2: 0.1 };

beforeAll(() => {
  // Every 20 ms the pending work is resolved and a frame is announced, about 50 frames a second.
  setInterval(() => {
    scheduler.resolve();
    broadcast(new Event(Event.ENTER_FRAME));
  }, 20);
  for (const [name, seconds] of Object.entries(SECONDS)) {
    const buffer = new AudioBuffer({ length: 44100 * seconds, sampleRate: 44100 });
    register(
      class extends Sound {
        constructor() {
          super();
          this.__fromAudioBuffer(buffer);
        }
      },
      name,
    );
  }
  Object.assign(QuestData.Sounds, {
    loudGong: "gong vol=0.5 offset=0.25 pan=0.5",
    tour: "cycle!tour",
  });
  // Indexes into `arr`: the queue starts with track 0, after which 1 may follow, and after 1 again
  // 0.
  QuestData.MusicQueues.tour = { arr: ["track1", "track2"], good: [[1], [0]], start: [0] };
});

let game: BaseGame;
let name = "";
beforeEach(() => {
  seed(1);
  // A fresh name keeps one test's switches from being read by the next.
  name = `sounds${Math.random()}`;
  game = new BaseGame(name);
});
afterEach(() => {
  // An empty request stops what plays. A channel that is left over afterwards fails the test that
  // caused it.
  game.playSound("");
  game.playMusic("");
  expect(SoundMixer.__channels).toHaveLength(0);
});

/** What is to be heard now. */
const heard = () =>
  SoundMixer.__channels.map(({ soundTransform: { volume, pan }, _offset, _loops }) => ({
    volume,
    pan,
    offset: _offset,
    loops: _loops,
  }));
const volumes = () => heard().map(({ volume }) => volume);

// A place across the screen becomes a pan of x / 325 - 1: 0 gives -1, 162.5 gives -0.5 and 650
// gives 1. It replaces the pan of the named sound, which NaN leaves alone. Values in a request add
// to those of the name: volumes multiply, 0.5 * 0.5 = 0.25, and offsets sum up, 0.25 + 0.5 = 0.75.
// A volume that is no number and an unknown key are ignored.
test.each([
  ["gong", Number.NaN, { volume: 1, pan: 0, offset: 0 }],
  ["gong vol=0.5 offset=1.5", 0, { volume: 0.5, pan: -1, offset: 1.5 }],
  ["loudGong vol=0.5 offset=0.5", Number.NaN, { volume: 0.25, pan: 0.5, offset: 0.75 }],
  ["loudGong", 162.5, { volume: 0.5, pan: -0.5, offset: 0.25 }],
  ["gong vol=much  speed=3", 650, { volume: 1, pan: 1, offset: 0 }],
])("%s from %d", (request, x, expected) => {
  game.playSound(request, x);
  expect(heard()).toEqual([{ ...expected, loops: 1 }]);
});

test("a delayed sound begins later, unless it is stopped before", async () => {
  const sound = game.playSound("gong delay=0.1")!;
  game._stopSound(game.playSound("gong delay=0.1")!, false);
  expect([sound.isPlay, heard().length]).toEqual([false, 0]);
  await vi.waitFor(() => expect(heard()).toHaveLength(1));
  expect(sound.isPlay).toBe(true);
});

test("an unknown sound is left out", () => {
  expect(game.playSound("no_such_sound")).toBeNull();
});

test("a place keeps its ambience until it gets another", () => {
  const first = game.playSound("gong", Number.NaN, true, false, true);
  // The same sound with another volume is the same ambience: the first object comes back and its
  // volume stays at 1.
  expect(game.playSound("gong vol=0.2", Number.NaN, true, false, true)).toBe(first);
  expect(volumes()).toEqual([1]);
  game.playSound("track1 vol=0.3", Number.NaN, true, false, true);
  expect(volumes()).toEqual([0.3]);
});

test("a loop sounds while it is asked for", () => {
  let loop = game.playStopLoop(true, null, "gong");
  // The loop that plays is handed back in, so the second call keeps it instead of starting
  // another; one channel is expected.
  loop = game.playStopLoop(true, loop, "gong");
  expect(heard()).toMatchObject([{ loops: 9999 }]);
  expect(game.playStopLoop(false, loop, "gong")).toBeNull();
  expect(heard()).toEqual([]);
});

test("the switches hold for what plays, for what comes, and on the next visit", () => {
  const panel = new SoundController(game.saver.so, game);
  game.playMusic("gong vol=0.4");
  game.playSound("gong vol=0.7");
  panel.onMyBtnClick(panel.sYes);
  // A change of the volume does not bring it back.
  game.playSound("gong vol=0.6")!.multVol(0.5);
  expect(volumes()).toEqual([0.4, 0, 0]);
  panel.onMyBtnClick(panel.mYes);
  expect([panel.state, panel.sNo.visible, panel.mYes.visible]).toEqual(["off", true, false]);
  expect(volumes()).toEqual([0, 0, 0]);
  game.playSound("");
  game.playMusic("");

  // The same name stands for a later visit: both switches are still off, and turning them on gives
  // each sound its own volume, 1 and 0.7.
  game = new BaseGame(name);
  const next = new SoundController(game.saver.so, game);
  game.playMusic("gong");
  game.playSound("gong vol=0.7");
  expect(volumes()).toEqual([0, 0]);
  next.onMyBtnClick(next.mNo);
  next.onMyBtnClick(next.sNo);
  expect(volumes()).toEqual([1, 0.7]);
});

test("a page that its dots have silenced shows so, and a click on a switch ends that", () => {
  const dots = { isMuted: false };
  // Stands in for the player's own mute control, which the panel looks up through the global
  // `asc`.
  vi.stubGlobal("asc", { panel: { ASCPanel: { instance: dots } } });
  const stage = new Stage();
  const panel = new SoundController(game.saver.so, game);
  stage.addChild(panel);
  const shown = () => [panel.mYes.visible, panel.sYes.visible];
  panel.onMyBtnClick(panel.mYes);
  dots.isMuted = true;
  stage.dispatchEvent(new Event("muteChange"));
  expect(shown()).toEqual([false, false]);
  panel.onMyBtnClick(panel.sNo);
  // The click lifts the mute and turns the sounds on, while the music stays off as it was chosen
  // before.
  expect([dots.isMuted, ...shown()]).toEqual([false, false, true]);
  vi.unstubAllGlobals();
});

test("switches come back from the player's account, on the screen too", () => {
  let text = "";
  const user = { getData: () => text, setData: (data: string) => (text = data) };
  game.connectUser(user);
  const other = new SoundController(game.saver.so, game);
  other.onMyBtnClick(other.mYes);
  // The account's text is copied before the local save is removed, so the switches of the second
  // game can come from nowhere but the account.
  const kept = text;
  game.saver.removeMe();

  game = new BaseGame(name);
  const panel = new SoundController(game.saver.so, game);
  new Stage().addChild(panel);
  game.playMusic("gong");
  text = kept;
  game.connectUser(user);
  expect([volumes(), panel.mNo.visible, panel.sYes.visible]).toEqual([[0], true, true]);
});

test("music goes on when more is asked for, and starts anew after its end", async () => {
  const music = game.playMusic("gong vol=0.5");
  // Other music is refused with null while the gong is playing; after the fade the same object is
  // returned and begins again at its full volume.
  expect(game.playMusic("track1")).toBeNull();
  game.musicFadeOut(0);
  await vi.waitFor(() => expect(heard()).toEqual([]));
  expect(game.playMusic("gong vol=0.5")).toBe(music);
  expect(volumes()).toEqual([0.5]);
});

test("a queue plays one track after the other", async () => {
  const first = game.playMusic("tour");
  expect(first?.sound_str).toBe("track1");
  await vi.waitFor(() => expect(game.music?.sound_str).toBe("track2"));
});

test("many sounds at once are not cut off", async () => {
  const context = new OfflineAudioContext(1, 44100, 44100);
  const output = limiter(context.destination);
  for (const frequency of [200, 300, 500]) {
    const tone = new OscillatorNode(context, { frequency });
    tone.connect(output);
    tone.start();
  }
  // The first moment passes while the limiter takes hold.
  const samples = (await context.startRendering()).getChannelData(0).slice(4410);
  expect(Math.max(...samples)).toBeLessThanOrEqual(1);
  expect(Math.max(...samples)).toBeGreaterThan(0.5);
});
