/*
 * Puts script-facing texture classes in front of native GPU textures. Each wrapper holds one
 * native object, and an upload checks or converts its arguments before it forwards them, so the
 * pixel work happens on the native side. Control comes back by one route, the native texture's
 * ready event, which the base class repeats on the wrapper. The wrappers keep no copy of size,
 * level or upload state.
 */
import { Event } from "../events/Event";
import { EventDispatcher } from "../events/EventDispatcher";
import type { WCubeTexture } from "../gpu/textures/WCubeTexture";
import type { WRectangleTexture } from "../gpu/textures/WRectangleTexture";
import type { WTexture } from "../gpu/textures/WTexture";
import type { WTextureBase } from "../gpu/textures/WTextureBase";
import type { WVideoTexture } from "../gpu/textures/WVideoTexture";
import { uint } from "../kernel/numbers";
import { register } from "../kernel/register";
import { strict } from "../kernel/typeTests";
import { ByteArray } from "../language/ByteArray";
import { BitmapData } from "../render/bitmap/BitmapData";

/**
 * The `!` changes only the static type and checks nothing at run time; what happens to null is
 * decided by `strict`.
 */
const bytesOf = (data: ByteArray): ByteArray => strict(data, ByteArray)!;

export class TextureBase<T extends WTextureBase = WTextureBase> extends EventDispatcher {
  /**
   * `declare` emits no field, so the property does not exist until the constructor defines it.
   */
  declare readonly __native: T;

  static {
    register(TextureBase, "zovir.display3D.textures::TextureBase");
  }

  constructor(native: T) {
    super();
    // Defined with a value alone, the property can't be written, enumerated or redefined, so a
    // wrapper keeps its native texture for life.
    Object.defineProperty(this, "__native", { value: native });
    // Listeners sit on the wrapper, so a fresh event is dispatched there; the native event itself
    // isn't passed on.
    native.addEventListener(Event.TEXTURE_READY, () =>
      this.dispatchEvent(new Event(Event.TEXTURE_READY)),
    );
  }

  dispose(): void {
    this.__native.dispose();
  }
}

export class Texture extends TextureBase<WTexture> {
  static {
    register(Texture, "zovir.display3D.textures::Texture");
  }

  uploadFromBitmapData(source: BitmapData, level = 0): void {
    this.__native.uploadFromBitmapData(strict(source, BitmapData), uint(level));
  }

  uploadFromByteArray(data: ByteArray, offset: number, level = 0): void {
    this.__native.uploadFromByteArray(bytesOf(data), uint(offset), uint(level));
  }

  /**
   * Unlike the uncompressed uploads, this takes no mip level.
   */
  uploadCompressedTextureFromByteArray(data: ByteArray, offset: number, async = false): void {
    this.__native.uploadCompressedTextureFromByteArray(bytesOf(data), uint(offset), Boolean(async));
  }
}

export class CubeTexture extends TextureBase<WCubeTexture> {
  static {
    register(CubeTexture, "zovir.display3D.textures::CubeTexture");
  }

  uploadFromBitmapData(source: BitmapData, side: number, level = 0): void {
    this.__native.uploadFromBitmapData(strict(source, BitmapData), uint(side), uint(level));
  }

  uploadFromByteArray(data: ByteArray, offset: number, side: number, level = 0): void {
    this.__native.uploadFromByteArray(bytesOf(data), uint(offset), uint(side), uint(level));
  }

  uploadCompressedTextureFromByteArray(data: ByteArray, offset: number, async = false): void {
    this.__native.uploadCompressedTextureFromByteArray(bytesOf(data), uint(offset), Boolean(async));
  }
}

export class RectangleTexture extends TextureBase<WRectangleTexture> {
  static {
    register(RectangleTexture, "zovir.display3D.textures::RectangleTexture");
  }

  uploadFromBitmapData(source: BitmapData): void {
    this.__native.uploadFromBitmapData(strict(source, BitmapData));
  }

  uploadFromByteArray(data: ByteArray, offset: number): void {
    this.__native.uploadFromByteArray(bytesOf(data), uint(offset));
  }
}

export class VideoTexture extends TextureBase<WVideoTexture> {
  static {
    register(VideoTexture, "zovir.display3D.textures::VideoTexture");
  }

  get videoWidth(): number {
    return this.__native.videoWidth;
  }

  get videoHeight(): number {
    return this.__native.videoHeight;
  }

  /**
   * The parameter type is read off the native method, so both signatures change together.
   */
  attachNetStream(stream: Parameters<WVideoTexture["attachNetStream"]>[0]): void {
    this.__native.attachNetStream(stream);
  }

  attachCamera(camera: object): void {
    this.__native.attachCamera(camera);
  }
}
