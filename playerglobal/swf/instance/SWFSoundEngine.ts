import { extras } from "../../display/extras";
import { Event } from "../../events/Event";
import { register } from "../../kernel/register";
import type { Sound } from "../../media/Sound";
import type { SWFSoundInfo } from "../data/SWFSoundInfo";
import type { TagDefineSound } from "../tags/sounds/TagDefineSound";
import { type EnvelopePoint, TimelineSound } from "./TimelineSound";

const FULL_LEVEL = 32768;
/** Samples per millisecond that the points of envelopes count in, whatever the sound's own rate. */
const ENVELOPE_RATE = 44.1;

/** Plays the sounds that the timeline of one object starts. */
export class SWFSoundEngine {
  private readonly _channels = new Map<Sound, TimelineSound[]>();
  /** Starts of sounds that are not decoded yet. */
  private readonly _queue = new Map<TagDefineSound, SWFSoundInfo[]>();

  static {
    register(SWFSoundEngine, "zovir.__native.format.swf.media::SWFSoundEngine", { plain: true });
    extras.soundEngine = () => new SWFSoundEngine();
  }

  /** Starts the sound, or stops it, as the info says. */
  process(definition: TagDefineSound | null, info: SWFSoundInfo): void {
    const sound = definition?.getInstance();
    if (!definition || !sound) return;
    if (sound._bufferReady !== 1) {
      this.__waitBuffer(definition, info);
      return;
    }
    let playing = this._channels.get(sound);
    if (playing === undefined) {
      playing = [];
      this._channels.set(sound, playing);
    }
    if (info.syncStop) stopEach(playing);
    else if (!info.syncNoMultiple || playing.length === 0) start(playing, definition, sound, info);
  }

  /** Also what waits to be decoded will not play: nobody could stop it then. */
  stopAll(): void {
    this._queue.clear();
    this._channels.forEach(stopEach);
    this._channels.clear();
  }

  __waitBuffer(definition: TagDefineSound, info: SWFSoundInfo): void {
    const queued = this._queue.get(definition);
    if (queued !== undefined) {
      queued.push(info);
      return;
    }
    this._queue.set(definition, [info]);
    const sound = definition.getInstance()!;
    const onComplete = (): void => {
      sound.removeEventListener(Event.COMPLETE, onComplete);
      const waiting = this._queue.get(definition) ?? [];
      this._queue.delete(definition);
      for (const each of waiting) this.process(definition, each);
    };
    sound.addEventListener(Event.COMPLETE, onComplete);
  }
}

function stopEach(playing: TimelineSound[]): void {
  while (playing.length > 0) playing[0].stop();
}

function start(
  playing: TimelineSound[],
  definition: TagDefineSound,
  sound: Sound,
  info: SWFSoundInfo,
): void {
  const { length } = sound;
  const count = definition.soundSampleCount;
  // Points of files count the samples of one channel. Some files do not say how many there are.
  const timeOf = (sample: number): number =>
    count === 0 ? 0 : Math.trunc((sample / count) * length);
  const from = info.hasInPoint && info.inPoint <= count ? timeOf(info.inPoint) : 0;
  const to = info.hasOutPoint && info.outPoint <= count ? timeOf(info.outPoint) : length;
  const envelope: EnvelopePoint[] = info.hasEnvelope
    ? info.envelopeRecords.map(({ pos44, leftLevel, rightLevel }) => ({
        position: from + pos44 / ENVELOPE_RATE,
        left: leftLevel / FULL_LEVEL,
        right: rightLevel / FULL_LEVEL,
      }))
    : [];
  const loops = info.hasLoops ? info.loopCount : 1;
  const channel = new TimelineSound(sound, from, to, loops, envelope, (ended) => {
    playing.splice(playing.indexOf(ended), 1);
  });
  // In the list first: the sound may end at once.
  playing.push(channel);
  channel.start();
}
