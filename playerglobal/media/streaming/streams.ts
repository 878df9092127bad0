import { EventDispatcher } from "../../events/EventDispatcher";
import type { AVPlayState, AVResult } from "../../events/rare/streamStates";
import type { int } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { strict } from "../../kernel/typeTests";
import { answer } from "../../language/rare/stubs";
import { URLLoader } from "../../services/URLLoader";
import { URLRequest } from "../../services/URLRequest";
import { URLStream } from "../../services/URLStream";
import { AVCaptionStyle } from "./streamRecords";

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
    const noResults = [
      "load loadManifest releaseManifest setHoldAt removeByVirtualTime removeByLocalTime",
      "insertByVirtualTime insertByLocalTime selectTrack selectTrackString setABRParameters",
      "setCuePointTags setSubscribedTags setBandwidth setPauseAtPeriodEnd clearPauseAtPeriodEnd",
      "getTimeline getPeriodInfo getTrackInfo getABRProfileInfoAtIndex getCuePoint getSubscribedTag",
    ];
    answer(AVSegmentedSource.prototype, {
      keeps: { networkingParams: null },
      drops: "useRedirectedUrl cookieHeader masterUpdateInterval",
      returns: { ...nullFor(noResults.join(" ")), getTrackCount: 0, getABRProfileCount: 0 },
    });
  }
}

export class AVStream extends EventDispatcher {
  static readonly UNDEFINED = "undefined";
  static readonly HARDWARE = "hardware";
  static readonly SOFTWARE = "sofware";
  declare bufferTime: number;
  declare initialBufferTime: number;
  declare backBufferTime: number;
  declare volume: number;
  declare useHardwareDecoder: boolean;
  declare captionsEnabled: boolean;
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
    answer(AVStream.prototype, {
      drops: "bufferTime initialBufferTime backBufferTime",
      keeps: { volume: 0, useHardwareDecoder: false, captionsEnabled: false },
    });
  }

  constructor(source: AVSource | null) {
    super();
    strict(source, AVSource);
  }

  set captionStyle(value: AVCaptionStyle | null) {
    strict(value, AVCaptionStyle);
  }

  dispose(): void {}
  setPlaySpeed(_speed: number, _fps: number): void {}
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

function nullFor(names: string): Record<string, null> {
  return Object.fromEntries(names.split(" ").map((name) => [name, null]));
}

export class AVURLStream extends URLStream {
  declare cookieHeader: string;

  static {
    register(AVURLStream, "zovir.media::AVURLStream");
    answer(AVURLStream.prototype, { drops: "cookieHeader" });
  }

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
    super(request, new AVURLStream());
  }

  get stream(): URLStream {
    return this._stream;
  }
}
