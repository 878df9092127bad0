/*
 * Makes `SystemBitmapData` from encoded files or raw pixels, and puts itself into `decoders.image`
 * as soon as the module is loaded. For a file, the head is read through native memory to get the
 * size, then the new bitmap takes the bytes and the optional alpha. The listener hears of success
 * or failure; raw pixels are answered directly as a bitmap.
 */
import { Error } from "../../kernel/errors/Error";
import { ASM } from "../../kernel/native/ASM";
import { ASMMemOwner } from "../../kernel/native/ASMMemOwner";
import { ModuleCPP } from "../../kernel/native/ModuleCPP";
import type { ByteArray } from "../../language/ByteArray";
import { getMimeType } from "../../language/getMimeType";
import { type DecoderListener, decoders, type ImageDecoder } from "../../swf/decoders";
import { SystemBitmapData } from "./SystemBitmapData";

const PLACEHOLDER_COLOR = 0x66000000;

/** The images of SWF files as bitmaps. */
class SWFImageDecoder implements ImageDecoder {
  private _placeholder: SystemBitmapData | null = null;

  get placeholder(): SystemBitmapData {
    // Made at the first request and then shared by all who ask.
    this._placeholder ??= new SystemBitmapData(SystemBitmapData.SWF, 1, 1, true, PLACEHOLDER_COLOR);
    return this._placeholder;
  }

  /** Reads only the size: the rest waits until the image is drawn for the first time. */
  decode(
    bytes: ByteArray,
    alpha: ByteArray | null,
    listener: DecoderListener<SystemBitmapData>,
  ): void {
    let bitmap: SystemBitmapData;
    try {
      const { width, height } = readHead(bytes);
      // Only a JPEG without separate alpha data makes an opaque bitmap.
      const transparent = alpha !== null || getMimeType(bytes) !== "image/jpeg";
      bitmap = imageOf(width, height, transparent).__fromEncoded(bytes, alpha);
    } catch (error) {
      listener.error(error);
      return;
    }
    // Outside the `try`, so that an error thrown by the listener itself is not reported to it as a
    // failed decoding.
    listener.complete(bitmap);
  }

  fromPixels(
    pixels: Uint8Array<ArrayBuffer>,
    width: number,
    height: number,
    transparent: boolean,
  ): SystemBitmapData {
    const bitmap = imageOf(width, height, transparent);
    // A bitmap that had to be made smaller takes what fits.
    if (bitmap._width !== width || bitmap._height !== height) {
      return bitmap.__fromPixels(pixels, width, height);
    }
    // The array is taken over, not copied: later writes to it would change the bitmap's pixels.
    bitmap._pixels = pixels;
    bitmap.__pixelsReplaced();
    return bitmap;
  }
}

function imageOf(width: number, height: number, transparent: boolean): SystemBitmapData {
  return new SystemBitmapData(SystemBitmapData.SWF, width, height, transparent, 0, false);
}

/** The size of an image file; throws when it is none. */
export function readHead(bytes: ByteArray): { width: number; height: number } {
  const buffer = ASM.getBuffer(bytes.length, ASMMemOwner.OWNER_IMAGE);
  ModuleCPP.HEAPU8.set(bytes.__bytes(), buffer);
  const head = ModuleCPP.decodeHead(buffer, bytes.length);
  // Freed before the check, so that bytes that are no image do not keep the buffer.
  ASM.freeBuffer(buffer);
  if (!head.decodedHeadResult) throw new Error("Decode head error");
  return head;
}

decoders.image = new SWFImageDecoder();
