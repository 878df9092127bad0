import { EventDispatcher } from "../../events/EventDispatcher";
import type { int } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import type { TagVideoFrame } from "../../swf/tags/video";
import type { SoundTransform } from "../SoundTransform";
import type { VideoDecoder } from "./VideoDecoder";
import { VideoKeyFrame } from "./VideoKeyFrame";
import { VideoManager } from "./VideoManager";
import "./VideoDecoderVP6";

/** Plays the frames of a video in a SWF file. There are no servers that would send others. */
export class NetStream extends EventDispatcher {
  audioReliable!: boolean;
  audioSampleAccess!: boolean;
  backBufferTime!: number;
  bufferTime!: number;
  bufferTimeMax!: number;
  checkPolicyFile!: boolean;
  client!: object | null;
  dataReliable!: boolean;
  inBufferSeek!: boolean;
  maxPauseBufferTime!: number;
  multicastAvailabilitySendToAll!: boolean;
  multicastAvailabilityUpdatePeriod!: number;
  multicastFetchPeriod!: number;
  multicastPushNeighborLimit!: number;
  multicastRelayMarginDuration!: number;
  multicastWindowDuration!: number;
  useHardwareDecoder!: boolean;
  useJitterBuffer!: boolean;
  videoReliable!: boolean;
  videoSampleAccess!: boolean;
  videoStreamSettings!: object | null;
  soundTransform!: SoundTransform | null;

  /** A video element of the page, for textures of 3D content. */
  __video!: HTMLVideoElement | null;
  _disposed!: boolean;
  _videoDecoder!: VideoDecoder | null;
  /** The frame that was decoded last. */
  _currentFrame!: int;
  /** The entry in the list of key frames that was looked at last. */
  _currentKeyFrame!: VideoKeyFrame | null;
  private _characterID!: int;
  private _codecID!: int;
  private _frames!: readonly TagVideoFrame[];
  /** There is no decoder for the codec: no frame has to ask again. */
  private _isUnreadable!: boolean;

  static {
    Object.assign(NetStream.prototype, {
      audioReliable: false,
      audioSampleAccess: false,
      backBufferTime: 30,
      bufferTime: 1,
      bufferTimeMax: 0,
      checkPolicyFile: false,
      client: null,
      dataReliable: false,
      inBufferSeek: false,
      maxPauseBufferTime: 60,
      multicastAvailabilitySendToAll: false,
      multicastAvailabilityUpdatePeriod: Number.NaN,
      multicastFetchPeriod: Number.NaN,
      multicastPushNeighborLimit: Number.NaN,
      multicastRelayMarginDuration: Number.NaN,
      multicastWindowDuration: Number.NaN,
      useHardwareDecoder: true,
      useJitterBuffer: false,
      videoReliable: false,
      videoSampleAccess: false,
      videoStreamSettings: null,
      soundTransform: null,
      __video: null,
      _disposed: false,
      _videoDecoder: null,
      _currentFrame: -1,
      _currentKeyFrame: null,
      _characterID: 0,
      _codecID: 0,
      _frames: [],
      _isUnreadable: false,
    });
    register(NetStream, "zovir.net::NetStream");
  }

  dispose(): void {
    this._disposed = true;
    this._videoDecoder?.dispose();
    this._videoDecoder?.__frameBD?.dispose();
    this._videoDecoder = null;
  }

  __setCharacterID(id: int): void {
    this._characterID = id;
  }
  __getCharacterID(): int {
    return this._characterID;
  }

  __setCodecID(id: int): void {
    this._codecID = id;
  }

  /** Brings the stream to one of the frames; answers whether the picture has changed. */
  __setFrameWithTag(frames: readonly TagVideoFrame[], frame: int): boolean {
    this._frames = frames;
    return this.__seekFrame(frame);
  }

  __predrawFrame(ctx: WebGLContext2D, _width: number, _height: number): boolean {
    return this._videoDecoder?.predrawFrame(ctx) ?? false;
  }

  __drawFrame(ctx: WebGLContext2D, width: number, height: number): void {
    this._videoDecoder?.drawFrame(ctx, width, height);
  }

  __startDataDecoding(): boolean {
    if (this._disposed || this._isUnreadable) return false;
    this._videoDecoder ??= VideoManager.initDecoderWithData(this._codecID);
    this._isUnreadable = this._videoDecoder === null;
    return !this._isUnreadable;
  }

  /** Frames build on each other: on the way to one, all since the last key frame are decoded. */
  __seekFrame(frame: int): boolean {
    if (this._videoDecoder === null && !this.__startDataDecoding()) return false;
    if (frame === this._currentFrame) return false;
    if (frame === 0 || frame === this._currentFrame + 1) return this.__decodeFrame(frame);
    if (!this.__findKeyFrame(frame)) return false;
    const key = this._currentKeyFrame!;
    const goesOn = key.hasFrame(this._currentFrame) && this._currentFrame <= frame;
    for (let at = goesOn ? this._currentFrame + 1 : key.frameIndex; at <= frame; at++) {
      if (!this.__decodeFrame(at)) return false;
    }
    return true;
  }

  /**
   * Makes the key frame that a frame builds on the current one. Where none is known to reach so far,
   * all up to the frame are decoded.
   */
  __findKeyFrame(frame: int): boolean {
    const found = this._currentKeyFrame?.__lastUpTo(frame) ?? null;
    if (found?.hasFrame(frame)) {
      this._currentKeyFrame = found;
      return true;
    }
    let at = found?.frameIndex ?? 0;
    if (found?.hasFrame(this._currentFrame)) at = this._currentFrame + 1;
    for (; at <= frame; at++) this.__decodeFrame(at);
    return this._currentKeyFrame !== null;
  }

  __setKeyFrame(frame: int): void {
    const known = this._currentKeyFrame?.__lastUpTo(frame);
    if (known?.frameIndex === frame) {
      this._currentKeyFrame = known;
      return;
    }
    const entry = new VideoKeyFrame(frame);
    if (this._currentKeyFrame !== null) entry.__join(this._currentKeyFrame);
    this._currentKeyFrame = entry;
  }

  /** A frame without data repeats the picture before it. */
  __decodeFrame(frame: int): boolean {
    const decoder = this._videoDecoder!;
    const data = this._frames[frame]?.videoData;
    if (data && data.length > 0) {
      const isDecoded = decoder.pushFrameFromData(data) && decoder.decodeFrame(frame);
      decoder.popFrame();
      if (!isDecoded) return false;
      if (decoder.keyFrame) this.__setKeyFrame(frame);
    }
    this._currentFrame = frame;
    this._currentKeyFrame?.setDeltaFrame(frame);
    return true;
  }
}
