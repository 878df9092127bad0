/*
 * Pulls video pictures on demand: getGLTexture, called when the texture is bound, uploads the
 * current picture of a playing video and otherwise returns the texture with its last one. At most
 * one video is attached at a time. Its size stays 0 until _ready has read it, just before
 * "textureReady" is dispatched.
 */
import { Event } from "../../events/Event";
import { scheduler } from "../../kernel/async";
import { define } from "../../kernel/definitions";
import { int } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { GL } from "../glCodes";
import type { WGLContext3D } from "../WGLContext3D";
import { WTextureBase } from "./WTextureBase";

/** A stream with the media element that plays it. */
export interface VideoStream {
  readonly __video: HTMLVideoElement;
}

/** Shows a video's current frame each time it is bound. */
export class WVideoTexture extends WTextureBase {
  private _videoWidth!: number;
  private _videoHeight!: number;
  private _video!: HTMLVideoElement | null;
  private readonly _onCanPlay!: () => void;

  static {
    const fields = this.prototype;
    fields._videoWidth = 0;
    fields._videoHeight = 0;
    fields._video = null;
    const native = "zovir.__native.renderer3D";
    register(this, `${native}.textures::WVideoTexture`, { plain: true });
    define(`${native}.webgl.textures::WGLVideoTexture`, this);
    define(`${native}.webgl.webgl20.textures::WGL20VideoTexture`, this);
    define(`${native}.webgl.webgl10.textures::WGL10VideoTexture`, this);
  }

  constructor(device: WGLContext3D) {
    super(device);
    // One function is kept for the object's life, because removeEventListener needs the same
    // reference that was added.
    this._onCanPlay = () => this._ready();
  }

  get videoWidth(): number {
    return this._videoWidth;
  }

  get videoHeight(): number {
    return this._videoHeight;
  }

  /** "textureReady" tells when the video can play. */
  attachNetStream(stream: VideoStream | null): void {
    this._detach();
    this._video = stream?.__video ?? null;
    if (!this._video) return;
    // Such a video may have fired "canplay" already, so waiting for it could last forever. The
    // timer still lets the caller add its listener after this call.
    if (this._video.readyState === HTMLMediaElement.HAVE_ENOUGH_DATA) {
      scheduler.setTimeout(this._onCanPlay);
    } else this._video.addEventListener("canplay", this._onCanPlay);
  }

  /** Cameras are not supported. */
  attachCamera(_camera: unknown): void {}

  override getGLTexture(): WebGLTexture | null {
    const video = this._video;
    // Below HAVE_CURRENT_DATA there is no picture to upload.
    if (video && !video.paused && video.readyState >= HTMLMediaElement.HAVE_CURRENT_DATA) {
      this._takeFrame(video);
    }
    return this.__textureID;
  }

  override dispose(): void {
    this._detach();
    super.dispose();
  }

  private _takeFrame(video: HTMLVideoElement): void {
    const { TEXTURE_2D, RGBA, UNSIGNED_BYTE } = GL;
    this._beginUpload(true);
    // A video from another origin can make texImage2D throw; the borrowed unit is returned all the
    // same.
    try {
      this._device.__gl.texImage2D(TEXTURE_2D, 0, RGBA, RGBA, UNSIGNED_BYTE, video);
      this.__levelFilled(0);
    } finally {
      this._endUpload();
    }
  }

  private _ready(): void {
    // _detach does not cancel the timer of attachNetStream, so this may run after the video is
    // gone.
    if (!this._video) return;
    this._videoWidth = int(this._video.videoWidth);
    this._videoHeight = int(this._video.videoHeight);
    this.dispatchEvent(new Event(Event.TEXTURE_READY));
  }

  private _detach(): void {
    this._video?.removeEventListener("canplay", this._onCanPlay);
    this._video = null;
  }
}
