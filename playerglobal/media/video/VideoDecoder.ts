import { Rectangle } from "../../display/geometry/Rectangle";
import { AS3Object } from "../../kernel/AS3Object";
import type { NativeVideoDecoder } from "../../kernel/native/contract";
import type { uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import type { ByteArray } from "../../language/ByteArray";
import type { BitmapData } from "../../render/bitmap/BitmapData";
import { SystemBitmapData } from "../../render/bitmap/SystemBitmapData";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import { BlendMode } from "../../swf/consts/BlendMode";

const region = new Rectangle();

/** Turns the frames of one stream into pictures on the GPU; the base of all kinds does nothing yet. */
export class VideoDecoder extends AS3Object {
  static readonly __UNKNOWN_ERROR = -1;
  static readonly __PARSE_FILE_ERROR = -2;
  static readonly __PUSH_FRAME_ERROR = -3;
  static readonly __DECODE_FRAME_ERROR = -4;
  static readonly __GET_FRAME_ERROR = -5;

  __externalDecoder: NativeVideoDecoder | null = null;
  /** Address of the video file that the decoder reads; 0 when it gets single frames. */
  __externalBuffer: uint = 0;
  /** Holds the last picture that was uploaded. */
  __frameBD: BitmapData | null = null;
  /** A decoded picture waits to be uploaded. */
  __frameBDDirty = true;
  __keyFrame = false;
  /** Address of the frame that was pushed; 0 for none. */
  __frameData: uint = 0;

  static {
    register(VideoDecoder, "zovir.__native.media::VideoDecoder", { plain: true });
  }

  get width(): number {
    return 0;
  }
  get height(): number {
    return 0;
  }
  get fps(): number {
    return 0;
  }
  /** Whether the frame that was pushed or decoded last needs no other one. */
  get keyFrame(): boolean {
    return this.__keyFrame;
  }

  pushFrameFromFile(): void {}

  pushFrameFromData(_frame: ByteArray): boolean {
    return false;
  }

  popFrame(): void {}

  decodeFrame(_frameNumber: uint): boolean {
    return false;
  }

  /** Brings a new picture to the GPU; answers whether there was one. */
  predrawFrame(_ctx: WebGLContext2D): boolean {
    return false;
  }

  /** Shows the upper left part of the picture, in that size. */
  drawFrame(ctx: WebGLContext2D, width: number, height: number): void {
    const frame = this.__frameBD;
    if (frame === null) return;
    if (ctx.__colorSwitches === 0 && ctx.__blendMode === BlendMode.NORMAL_1) {
      this._drawInColours(ctx, frame, width, height);
      return;
    }
    // The program for the picture's colours does not fade, tint or blend them.
    const picture = SystemBitmapData.__popBuffer(frame.width, frame.height, true);
    ctx.saveAndReset().setRenderToBitmapData(picture);
    this._drawInColours(ctx, frame, frame.width, frame.height);
    ctx.restore();
    ctx.drawImage(picture, false, false, false, region.__setTo(0, 0, width, height));
    picture.dispose();
  }

  dispose(): void {}

  __setExternalDecoder(decoder: NativeVideoDecoder): void {
    this.__externalDecoder = decoder;
  }

  __setExternalBuffer(address: uint): void {
    this.__externalBuffer = address;
  }

  /** Chooses the program that gives the picture its colours. */
  __setupFilter(_ctx: WebGLContext2D, _frame: BitmapData): void {}

  private _drawInColours(
    ctx: WebGLContext2D,
    frame: BitmapData,
    width: number,
    height: number,
  ): void {
    ctx.save();
    this.__setupFilter(ctx, frame);
    ctx.drawImage(frame, false, false, true, region.__setTo(0, 0, width, height));
    ctx.restore();
  }
}
