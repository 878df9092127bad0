import { Event, IOErrorEvent, TimerEvent } from "zovir/events";
import { Sound, type SoundChannel } from "zovir/media";
import { logError, register } from "zovir/model";
import { URLRequest } from "zovir/net";
import { getDefinitionByName, Timer } from "zovir/utils";

/** One playing of a sound. It can be played again after its end. */
export class SoundFabric {
  /** Where sounds lie that are loaded by their names. */
  static LOAD_FROM: string | null = null;

  readonly s: Sound;
  sChannel: SoundChannel | null = null;
  /** From the start until it is stopped or over. */
  isPlay = false;
  /** Called when the sound is over, not when it is stopped. */
  onEnd: (() => void) | null = null;
  readonly startVol: number;
  private vol: number;
  private previousVolume = Number.NaN;
  private timerPre: Timer | null = null;
  private _isMuted = false;
  private _fading = 1;

  static {
    register(SoundFabric, "VurArev.GameTemplate::SoundFabric");
  }

  constructor(
    readonly sound_str: string,
    private readonly offsetMs = 0,
    private readonly loops = 1,
    volume = 1,
    delaySeconds = 0,
    private readonly pan = 0,
    isLoaded = false,
  ) {
    this.startVol = volume;
    this.vol = volume;
    if (volume !== 0) this.previousVolume = volume;
    this.s = isLoaded ? loadSound(sound_str) : symbolSound(sound_str);
    if (delaySeconds > 0) this.playLater(delaySeconds);
    else this.play();
  }

  /** Whether something of it is still to be heard. */
  get isAlive(): boolean {
    return this.isPlay || this.timerPre !== null;
  }

  /** Silent, it goes on, and keeps its volume for later. */
  get isMuted(): boolean {
    return this._isMuted;
  }
  set isMuted(value: boolean) {
    this._isMuted = value;
    this.applyVolume();
  }

  /** The part of the volume that is heard, from 0 to 1. */
  get fading(): number {
    return this._fading;
  }
  set fading(value: number) {
    this._fading = value;
    this.applyVolume();
  }

  play(): void {
    this.stop();
    this.setVol(this.vol);
    this.isPlay = true;
    this.sChannel = this.s.play(this.offsetMs, this.loops);
    this.sChannel.addEventListener(Event.SOUND_COMPLETE, this.onComplete);
    this.applyVolume();
  }

  stop(): void {
    this.isPlay = false;
    this.timerPre?.stop();
    this.timerPre = null;
    this.sChannel?.removeEventListener(Event.SOUND_COMPLETE, this.onComplete);
    this.sChannel?.stop();
    this.sChannel = null;
  }

  setVol(volume: number): void {
    if (this.vol !== 0) this.previousVolume = this.vol;
    this.vol = volume;
    this.applyVolume();
  }

  /** Of the volume that the last change replaced. */
  multVol(factor: number): void {
    if (!Number.isNaN(this.previousVolume)) this.setVol(this.previousVolume * factor);
  }

  resumeVol(): void {
    this.multVol(1);
  }

  onComplete(): void {
    this.stop();
    this.onEnd?.();
  }

  private playLater(seconds: number): void {
    this.timerPre = new Timer(1000 * seconds, 1);
    this.timerPre.addEventListener(TimerEvent.TIMER, this.play);
    this.timerPre.start();
  }

  private applyVolume(): void {
    const channel = this.sChannel;
    if (!channel) return;
    const transform = channel.soundTransform;
    transform.volume = this._isMuted ? 0 : this.vol * this._fading;
    if (!Number.isNaN(this.pan)) transform.pan = this.pan;
    channel.soundTransform = transform;
  }
}

function symbolSound(name: string): Sound {
  return new (getDefinitionByName(name) as new () => Sound)();
}

function loadSound(name: string): Sound {
  const sound = new Sound(new URLRequest(`${SoundFabric.LOAD_FROM ?? ""}${name}.mp3`));
  sound.addEventListener(IOErrorEvent.IO_ERROR, () => {
    logError(`The sound "${name}" could not be loaded.`);
  });
  return sound;
}
