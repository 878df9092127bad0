import { EventDispatcher } from "../../events/EventDispatcher";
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
    answer(AVSource.prototype, { returns: { dispose: undefined } });
  }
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

  static {
    register(AVStream, "zovir.media::AVStream");
    answer(AVStream.prototype, {
      reads: {
        backBufferLength: 0,
        droppedFrames: 0,
        playState: null,
        time: 0,
        frameTime: 0,
        currentFPS: 0,
        bufferLength: 0,
        decoderType: null,
        renderType: null,
        clientLivePoint: 0,
      },
      drops: "bufferTime initialBufferTime backBufferTime",
      keeps: { volume: 0, useHardwareDecoder: false, captionsEnabled: false },
      returns: {
        ...nullFor("step pause seek seekToLocalTime seekToLivePoint seekToKeyFrame play"),
        ...nullFor("fastForward rewind"),
        dispose: undefined,
        resume: false,
        setPlaySpeed: undefined,
      },
    });
  }

  constructor(source: AVSource | null) {
    super();
    strict(source, AVSource);
  }

  set captionStyle(value: InstanceType<typeof AVCaptionStyle> | null) {
    strict(value, AVCaptionStyle);
  }
}

function nullFor(names: string): Record<string, null> {
  return Object.fromEntries(names.split(" ").map((name) => [name, null]));
}

export class AVURLStream extends URLStream {
  static {
    register(AVURLStream, "zovir.media::AVURLStream");
    answer(AVURLStream.prototype, { drops: "cookieHeader" });
  }

  override load(request: URLRequest | null): void {
    strict(request, URLRequest);
  }
}

export class AVURLLoader extends URLLoader {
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
