/*
 * Lets programs create and call streaming objects while nothing is fetched or decoded by them.
 * Methods of a source answer null, or 0 where a count is asked for, and a stream checks the source
 * that it is given without keeping it. Writable properties of the stream and the loaders are set
 * up on the prototypes through `answer`, not in the constructors. The last two classes build on
 * the ordinary URL classes: the stream's `load` ends after a type check, and the loader hands such
 * a stream to its base class.
 */
import { EventDispatcher } from "../../events/EventDispatcher";
import type { AVPlayState, AVResult } from "../../events/rare/streamStates";
import type { int } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { strict } from "../../kernel/typeTests";
import { answer } from "../../language/rare/stubs";
import { URLLoader } from "../../services/URLLoader";
import { URLRequest } from "../../services/URLRequest";
import { URLStream } from "../../services/URLStream";
import {
  type AVABRParameters,
  type AVABRProfileInfo,
  AVCaptionStyle,
  type AVCuePoint,
  type AVInsertionResult,
  type AVNetworkingParams,
  type AVPeriodInfo,
  type AVTagData,
  type AVTimeline,
  type AVTrackInfo,
} from "./streamRecords";

/* Adaptive streams, which are never played: programs find them silent. */

export class AVSource extends EventDispatcher {
  static {
    register(AVSource, "zovir.media::AVSource");
  }

  dispose(): void {}
}

export class AVSegmentedSource extends AVSource {
  static readonly HLS = "HLS";
  static readonly DASH = "DASH";
  static readonly AUDIO = "audio";
  static readonly AUDIO_PID = "audioPid";
  static readonly AUDIO_DESCRIPTION = "audioDescription";
  static readonly AUDIO_LANGUAGE = "audioLanguage";
  static readonly VIDEO = "video";
  static readonly VIDEO_DESCRIPTION = "videoDescription";
  static readonly DATA = "data";
  static readonly DATA_DESCRIPTION = "dataDescription";

  static {
    register(AVSegmentedSource, "zovir.media::AVSegmentedSource");
  }

  /**
   * Reading gives null even after a write, as the setter below keeps nothing.
   */
  get networkingParams(): AVNetworkingParams | null {
    return null;
  }
  set networkingParams(_value: AVNetworkingParams | null) {}

  /**
   * These three have a setter and no getter: a write leaves nothing on the instance, and a read
   * gives undefined.
   */
  set useRedirectedUrl(_value: boolean) {}
  set cookieHeader(_value: string) {}
  set masterUpdateInterval(_value: int) {}

  /**
   * Null means that there is no result to look at, here and in the methods below, so callers have
   * to test the answer before they read from it.
   */
  load(_address: string, _type: string | null = null, _index: int = 0): AVResult | null {
    return null;
  }
  /**
   * The index comes before the type here, the other way round than in `load`.
   */
  loadManifest(_address: string, _index: int = 0, _type: string | null = null): AVResult | null {
    return null;
  }
  releaseManifest(_index: int): AVResult | null {
    return null;
  }
  setHoldAt(_time: number): AVResult | null {
    return null;
  }
  removeByVirtualTime(_start: number, _end: number): AVResult | null {
    return null;
  }
  removeByLocalTime(
    _periodIndex: int,
    _start: number,
    _end: number,
    _isReplaced: boolean,
  ): AVResult | null {
    return null;
  }
  selectTrack(_periodIndex: int, _type: string, _index: int): AVResult | null {
    return null;
  }
  selectTrackString(_periodIndex: int, _type: string, _track: string): AVResult | null {
    return null;
  }
  setABRParameters(_parameters: AVABRParameters | null): AVResult | null {
    return null;
  }
  setCuePointTags(_tags: readonly string[] | null): AVResult | null {
    return null;
  }
  setSubscribedTags(_tags: readonly string[] | null): AVResult | null {
    return null;
  }
  setBandwidth(_bitsPerSecond: int): AVResult | null {
    return null;
  }
  setPauseAtPeriodEnd(_periodIndex: int, _userData: int = 0): AVResult | null {
    return null;
  }
  clearPauseAtPeriodEnd(_periodIndex: int): AVResult | null {
    return null;
  }
  insertByVirtualTime(
    _time: number,
    _index: int,
    _userData: int = 0,
    _period = 0,
  ): AVInsertionResult | null {
    return null;
  }
  /**
   * Local times come with the index of their period as the first argument, as in
   * `removeByLocalTime`; the methods for virtual times begin with the time itself.
   */
  insertByLocalTime(
    _periodIndex: int,
    _time: number,
    _index: int,
    _userData: int = 0,
    _period = 0,
  ): AVInsertionResult | null {
    return null;
  }
  getTimeline(): AVTimeline | null {
    return null;
  }
  getPeriodInfo(_periodIndex: int): AVPeriodInfo | null {
    return null;
  }
  /**
   * With a count of 0, a loop over the tracks ends before it asks `getTrackInfo`, which would
   * answer null. `getABRProfileCount` does the same for the profiles.
   */
  getTrackCount(_periodIndex: int, _type: string): int {
    return 0;
  }
  getTrackInfo(_periodIndex: int, _type: string, _index: int): AVTrackInfo | null {
    return null;
  }
  getABRProfileCount(_periodIndex: int): int {
    return 0;
  }
  getABRProfileInfoAtIndex(_periodIndex: int, _index: int): AVABRProfileInfo | null {
    return null;
  }
  getCuePoint(_periodIndex: int, _index: int): AVCuePoint | null {
    return null;
  }
  getSubscribedTag(_periodIndex: int, _index: int): AVTagData | null {
    return null;
  }
}

export class AVStream extends EventDispatcher {
  static readonly UNDEFINED = "undefined";
  static readonly HARDWARE = "hardware";
  static readonly SOFTWARE = "sofware";
  /**
   * `declare` gives the type without creating a field. A real field would be set to undefined on
   * every instance and hide what `answer` puts on the prototype under the same name.
   */
  declare bufferTime: number;
  declare initialBufferTime: number;
  declare backBufferTime: number;
  declare volume: number;
  declare useHardwareDecoder: boolean;
  declare captionsEnabled: boolean;
  /**
   * Unlike the properties above, these are real fields of each instance. `readonly` holds for the
   * type checker only; the values stay because nothing in this class writes to them.
   */
  readonly backBufferLength: number = 0;
  readonly droppedFrames: int = 0;
  readonly playState: AVPlayState | null = null;
  readonly time: number = 0;
  readonly frameTime: number = 0;
  readonly currentFPS: number = 0;
  readonly bufferLength: number = 0;
  readonly decoderType: string | null = null;
  readonly renderType: string | null = null;
  readonly clientLivePoint: number = 0;

  static {
    register(AVStream, "zovir.media::AVStream");
    // Names that are dropped come as one text, parted by spaces; those that are kept come with
    // their first value, so `volume` starts at 0. A property that is renamed above has to be
    // renamed here too.
    answer(AVStream.prototype, {
      drops: "bufferTime initialBufferTime backBufferTime",
      keeps: { volume: 0, useHardwareDecoder: false, captionsEnabled: false },
    });
  }

  /**
   * The check is all that happens to the source. As no reference to it stays, `dispose` has
   * nothing to let go of.
   */
  constructor(source: AVSource | null) {
    super();
    strict(source, AVSource);
  }

  /**
   * The style is checked although it is not kept. The check needs the class at run time, so
   * `AVCaptionStyle` is imported as a value while its neighbours are imported as types.
   */
  set captionStyle(value: AVCaptionStyle | null) {
    strict(value, AVCaptionStyle);
  }

  dispose(): void {}
  setPlaySpeed(_speed: number, _fps: number): void {}
  /**
   * Answers a boolean where `play` and `pause` answer an object or null; a test for a falsy answer
   * covers all three.
   */
  resume(): boolean {
    return false;
  }
  play(): AVResult | null {
    return null;
  }
  pause(): AVResult | null {
    return null;
  }
  step(_frames: int): AVResult | null {
    return null;
  }
  seek(_time: number, _isPrecise = true): AVResult | null {
    return null;
  }
  seekToKeyFrame(_time: number, _isForward = true): AVResult | null {
    return null;
  }
  seekToLocalTime(_periodIndex: int, _time: number): AVResult | null {
    return null;
  }
  seekToLivePoint(): AVResult | null {
    return null;
  }
  fastForward(_speed: number): AVResult | null {
    return null;
  }
  rewind(_speed: number): AVResult | null {
    return null;
  }
}

export class AVURLStream extends URLStream {
  declare cookieHeader: string;

  static {
    register(AVURLStream, "zovir.media::AVURLStream");
    answer(AVURLStream.prototype, { drops: "cookieHeader" });
  }

  /**
   * The base class's `load` is left out on purpose of the override: nothing that it would start,
   * and no event that would follow from it, comes about.
   */
  override load(request: URLRequest | null): void {
    strict(request, URLRequest);
  }
}

export class AVURLLoader extends URLLoader {
  declare cookieHeader: string;

  static {
    register(AVURLLoader, "zovir.media::AVURLLoader");
    answer(AVURLLoader.prototype, { drops: "cookieHeader" });
  }

  constructor(request: URLRequest | null = null) {
    // The stream is made within the call because `this` cannot be used before `super` returns.
    // Each loader gets one of its own.
    super(request, new AVURLStream());
  }

  /**
   * Reads the field of the base class instead of keeping a second reference, so the two cannot
   * differ.
   */
  get stream(): URLStream {
    return this._stream;
  }
}
