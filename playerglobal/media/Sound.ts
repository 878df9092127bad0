import { Event } from "../events/Event";
import { EventDispatcher } from "../events/EventDispatcher";
import { IOErrorEvent } from "../events/IOErrorEvent";
import { ProgressEvent } from "../events/ProgressEvent";
import { SecurityErrorEvent } from "../events/SecurityErrorEvent";
import { ArgumentError } from "../kernel/errors/topLevel";
import { logError } from "../kernel/log";
import { int } from "../kernel/numbers";
import { register } from "../kernel/register";
import { strict } from "../kernel/typeTests";
import { ByteArray } from "../language/ByteArray";
import { URLRequest } from "../services/URLRequest";
import {
  DecoderLevel,
  getContext,
  getDecoderLevel,
  getSampleRate,
  isSuspended,
} from "./audioContext";
import { withoutSeekBytes } from "./mp3";
import { withoutPadding } from "./mp3Padding";
import { SoundChannel } from "./SoundChannel";
import { SoundLoaderContext } from "./SoundLoaderContext";
import { SoundTransform } from "./SoundTransform";

/** One sound's decoded data; any number of channels play it at once. */
export class Sound extends EventDispatcher {
  _buffer!: AudioBuffer | null;
  /** 1 once decoding has ended, with data or without. */
  _bufferReady!: number;
  /** 1 while the sound cannot be played. */
  _invalid!: number;
  protected _stream!: URLRequest | null;
  protected _context!: SoundLoaderContext | null;
  private _request!: URLRequest | null;
  private _xhr!: XMLHttpRequest | null;
  /** Channels that wait for the decoded data. */
  private _queue!: SoundChannel[] | null;
  private _bytesLoaded!: number;
  private _bytesTotal!: number;

  static {
    const fields = Sound.prototype;
    fields._buffer = null;
    fields._bufferReady = 0;
    fields._invalid = 1;
    fields._stream = null;
    fields._context = null;
    fields._request = null;
    fields._xhr = null;
    fields._queue = null;
    fields._bytesLoaded = 0;
    fields._bytesTotal = 0;
    register(Sound, "zovir.media::Sound");
  }

  static __getCtx(): AudioContext | null {
    return getContext();
  }

  static __getCtxSampleRate(): number {
    return getSampleRate();
  }

  static __isSuspended(): boolean {
    return isSuspended();
  }

  static __getMP3ArrayBuffer(data: ArrayBuffer): ArrayBuffer {
    return withoutSeekBytes(data);
  }

  constructor(stream: URLRequest | null = null, context: SoundLoaderContext | null = null) {
    super();
    this._stream = strict(stream, URLRequest);
    this._context = strict(context, SoundLoaderContext);
    if (this._stream) this.load(this._stream, this._context);
  }

  get url(): string | null {
    return this._request?.url ?? null;
  }

  get isURLInaccessible(): boolean {
    return false;
  }

  /** In milliseconds. */
  get length(): number {
    return int(1000 * (this._buffer?.duration ?? 0));
  }

  get isBuffering(): boolean {
    return false;
  }

  get bytesLoaded(): number {
    return this._bytesLoaded;
  }

  get bytesTotal(): number {
    return this._bytesTotal;
  }

  get id3(): object | null {
    return null;
  }

  /** Ends an earlier load of this sound. */
  load(stream: URLRequest | null, _context: SoundLoaderContext | null = null): void {
    if (!strict(stream, URLRequest)) return;
    this._abort();
    this._invalid = 0;
    this._request = stream;
    const xhr = new XMLHttpRequest();
    this._xhr = xhr;
    xhr.open("GET", URLRequest.__absoluteURL(stream!.url));
    xhr.responseType = "arraybuffer";
    xhr.onprogress = (progress) => this.__onProgress(progress);
    xhr.onreadystatechange = () => this.__onReadyStateChange();
    xhr.send();
    this.dispatchEventAsync(new Event(Event.OPEN));
  }

  /** Decodes the first bytes of the array, wherever its position is. */
  loadCompressedDataFromByteArray(bytes: ByteArray, bytesLength: number): void {
    const data = strict(bytes, ByteArray)!
      .__bytes()
      .slice(0, bytesLength >>> 0);
    this.__loadCompressedDataFromArrayBuffer(data.buffer);
  }

  /** Raw samples are not decoded; the sound fails. */
  loadPCMFromByteArray(
    _bytes: ByteArray,
    _samples: number,
    _format = "float",
    _stereo = true,
    _sampleRate = 44100,
  ): void {
    this._invalid = 0;
    this.__decodeAudioDataError();
  }

  /**
   * Times are in milliseconds. With a negative duration each pass goes to the sound's end. A sound that is
   * not decoded yet starts as soon as it is.
   */
  play(
    startTime = 0,
    loops = 0,
    sndTransform: SoundTransform | null = null,
    duration = -1,
  ): SoundChannel {
    const transform = strict(sndTransform, SoundTransform);
    if (this._invalid && getDecoderLevel() !== DecoderLevel.FORGIVING) {
      throw new ArgumentError("Invalid sound.", 2068);
    }
    const channel = new SoundChannel();
    if (transform) channel.__setTransform(transform);
    // A sound that is still to come needs no context yet: making it would hold up the first picture.
    if (this._bufferReady && getContext() === null) {
      channel.stop();
      return channel;
    }
    channel.__init(Number(startTime) / 1000, Number(duration) / 1000, int(loops));
    if (this._buffer) {
      channel.__setBuffer(this._buffer).__connect();
      return channel;
    }
    if (!this._xhr && this._stream?.url) this.load(this._stream, this._context);
    this._queue ??= [];
    this._queue.push(channel);
    return channel;
  }

  /** Ends a load. What is decoded stays, and what plays goes on. */
  close(): void {
    this._request = null;
    this._bytesLoaded = 0;
    this._bytesTotal = 0;
    this._abort();
  }

  extract(_target: ByteArray, _length: number, _startPosition = -1): number {
    return 0;
  }

  /** Symbols of a SWF take their data here. */
  presetTag(..._tag: readonly unknown[]): void {}

  constructFromTag(..._tag: readonly unknown[]): void {}

  __loadCompressedDataFromArrayBuffer(data: ArrayBuffer): void {
    this._invalid = 0;
    this._decode(data);
  }

  /** Takes over decoded data, or the lack of it, and starts the channels that waited. */
  __fromAudioBuffer(buffer: AudioBuffer | null): void {
    this._buffer = buffer;
    this._bufferReady = 1;
    this._invalid = buffer === null && getContext() !== null ? 1 : 0;
    const queue = this._queue ?? [];
    this._queue = null;
    for (const channel of queue) {
      if (getContext() === null) channel.stop();
      else channel.__setBuffer(buffer).__connect();
    }
  }

  __onProgress({ loaded, total }: { loaded: number; total: number }): void {
    this._bytesLoaded = int(loaded);
    this._bytesTotal = int(total);
    const { _bytesLoaded, _bytesTotal } = this;
    this.dispatchEventAsync(
      new ProgressEvent(ProgressEvent.PROGRESS, false, false, _bytesLoaded, _bytesTotal),
    );
  }

  __onReadyStateChange(): void {
    const xhr = this._xhr;
    if (xhr?.readyState !== XMLHttpRequest.DONE) return;
    if (xhr.status >= 200 && xhr.status < 300) this._decode(xhr.response);
    else if (xhr.status === 0) {
      this.dispatchEventAsync(new SecurityErrorEvent(SecurityErrorEvent.SECURITY_ERROR));
    } else this.dispatchEventAsync(new IOErrorEvent(IOErrorEvent.IO_ERROR));
  }

  __decodeAudioDataSuccess(buffer: AudioBuffer | null): void {
    this.__fromAudioBuffer(buffer);
    this.dispatchEventAsync(new Event(Event.COMPLETE));
  }

  __decodeAudioDataError(): void {
    if (getDecoderLevel() < DecoderLevel.STRICT) {
      logError("Sound cannot be decoded by current browser");
      this.__decodeAudioDataSuccess(null);
      return;
    }
    this._invalid = 1;
    this.dispatchEventAsync(new IOErrorEvent(IOErrorEvent.IO_ERROR));
  }

  private _decode(data: ArrayBuffer): void {
    const ctx = getContext();
    if (ctx === null) {
      this.__decodeAudioDataSuccess(null);
      return;
    }
    const mp3 = withoutSeekBytes(data);
    // Decoding takes the buffer away from its owner, so it gets a copy.
    ctx.decodeAudioData(mp3.slice(0)).then(
      (buffer) => this.__decodeAudioDataSuccess(withoutPadding(buffer, mp3)),
      () => this.__decodeAudioDataError(),
    );
  }

  private _abort(): void {
    const xhr = this._xhr;
    this._xhr = null;
    if (xhr === null) return;
    xhr.onprogress = null;
    xhr.onreadystatechange = null;
    xhr.abort();
  }
}
