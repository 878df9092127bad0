/*
 * Drives a native decoder through the steps of `VideoDecoder`: a frame is pushed from the file or
 * from bytes, decoded and popped, and `predrawFrame` brings the picture to a texture. Decoding
 * only marks the picture as dirty, so several frames can be decoded with a single upload at the
 * end. Each object owns native memory, namely the file's buffer, the copy of the pushed frame and
 * the decoder, and has to be disposed to give it back.
 */
import { ASM } from "../../kernel/native/ASM";
import { ASMMemOwner } from "../../kernel/native/ASMMemOwner";
import { ModuleCPP } from "../../kernel/native/ModuleCPP";
import type { uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import type { ByteArray } from "../../language/ByteArray";
import { BitmapData } from "../../render/bitmap/BitmapData";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import { copyToHeap } from "./copyToHeap";
import { VideoDecoder } from "./VideoDecoder";

/** Decodes with the native module. */
export class VideoDecoderFFmpeg extends VideoDecoder {
  static {
    register(VideoDecoderFFmpeg, "zovir.__native.media::VideoDecoderFFmpeg", { plain: true });
  }

  override get width(): number {
    return this.__externalDecoder?.width ?? 0;
  }
  override get height(): number {
    return this.__externalDecoder?.height ?? 0;
  }
  override get fps(): number {
    return this.__externalDecoder?.fps ?? 0;
  }

  override pushFrameFromFile(): void {
    const decoder = this.__externalDecoder;
    // After a push that failed, `__keyFrame` keeps its old value.
    if (decoder !== null && decoder.pushFrameFromFile() >= 0) this._readKeyFrame(decoder.keyFrame);
  }

  override pushFrameFromData(frame: ByteArray): boolean {
    const decoder = this.__externalDecoder;
    if (decoder === null) return false;
    // Frees a frame that was pushed but not popped; its address would be overwritten below and the
    // memory lost.
    this._freeFrame();
    this.__frameData = copyToHeap(frame);
    if (this.__frameData === 0) return false;
    // After a success the copy stays allocated until `popFrame`, the next push or `dispose`, so
    // that `decodeFrame` can still read it.
    if (decoder.pushFrameFromData(this.__frameData, frame.length) < 0) {
      this._freeFrame();
      return false;
    }
    this._readKeyFrame(decoder.keyFrame);
    return true;
  }

  override popFrame(): void {
    // The native decoder pops first, while the bytes of the frame are still allocated.
    this.__externalDecoder?.popFrame();
    this._freeFrame();
  }

  override decodeFrame(_frameNumber: uint): boolean {
    const decoder = this.__externalDecoder;
    if (decoder === null || decoder.decodeFrame() < 0) return false;
    this._readKeyFrame(decoder.keyFrame);
    this.__frameBDDirty = true;
    return true;
  }

  /** A picture that cannot be had now is asked for again. */
  override predrawFrame(_ctx: WebGLContext2D): boolean {
    // A missing decoder gives width 0 and ends here, so `_upload` can count on having one.
    if (!this.__frameBDDirty || this.width === 0) return false;
    // Made once, in the size known at that time, and used again for later pictures.
    this.__frameBD ??= new BitmapData(this.width, this.height, true, 0);
    this.__frameBDDirty = !this._upload(this.__frameBD);
    return true;
  }

  override dispose(): void {
    if (this.__externalBuffer !== 0) ASM.freeBuffer(this.__externalBuffer);
    this.__externalBuffer = 0;
    this.__externalDecoder?.delete();
    this.__externalDecoder = null;
    this._freeFrame();
  }

  private _upload(frame: BitmapData): boolean {
    const texture = frame.__getTexture();
    if (texture === null) return false;
    // Four bytes for each pixel, by the texture's size: 320 by 240 gives a stride of 1280 and
    // 307200 bytes.
    const stride = 4 * texture.__width;
    const size = stride * texture.__height;
    const pixels = ModuleCPP.CPPBuffer.getBuffer(size, ASMMemOwner.OWNER_VIDEO);
    if (pixels === 0) return false;
    const isReceived = this.__externalDecoder!.receiveFrame(pixels, size, stride) >= 0;
    if (isReceived) {
      texture.uploadFromCppMemory(pixels, size);
      frame.__contentDrawn();
    }
    // Freed whether or not a picture was received, as the buffer serves this one upload.
    ASM.freeBuffer(pixels);
    return isReceived;
  }

  private _readKeyFrame(flag: number): void {
    this.__keyFrame = flag === 1;
  }

  private _freeFrame(): void {
    if (this.__frameData !== 0) ASM.freeBuffer(this.__frameData);
    this.__frameData = 0;
  }
}
