/*
 * Turns encoded images or ready pixels into bitmaps, and registers one shared decoder for them on
 * loading. The type found in the bytes picks the path: codec formats have their size read in the
 * module's memory and complete before `decode` returns, while the rest pass through an image
 * element and complete later. Either way a failure reaches the listener's `error`.
 */
import { Error } from "../kernel/errors/Error";
import { ASM } from "../kernel/native/ASM";
import { ASMMemOwner } from "../kernel/native/ASMMemOwner";
import { ModuleCPP } from "../kernel/native/ModuleCPP";
import type { ByteArray } from "../language/ByteArray";
import { getMimeType } from "../language/getMimeType";
import { type DecoderListener, decoders, type ImageDecoder } from "../swf/decoders";
import { BitmapData } from "./BitmapData";
import { joinAlphaPlane } from "./bitmapCanvases";
import { SystemBitmapData } from "./SystemBitmapData";

const JPEG = "image/jpeg";
/** Formats of the codec module; all others are left to the browser. */
const NATIVE_TYPES = new Set([JPEG, "image/png", "image/gif", "image/vnd.ms-photo"]);
/** Black with an alpha of 40 %. */
const PLACEHOLDER_COLOR = 0x66000000;

type Listener = DecoderListener<SystemBitmapData>;

/** Images of SWF files. Importing this module makes them visible. */
class SWFImages implements ImageDecoder {
  private _placeholder: BitmapData | null = null;

  get placeholder(): BitmapData {
    // Made on first use; all callers then share this one bitmap.
    this._placeholder ??= new BitmapData(1, 1, true, PLACEHOLDER_COLOR);
    return this._placeholder;
  }

  /** Of files that the codec module reads only the size is needed now; drawing decodes the rest. */
  decode(bytes: ByteArray, alpha: ByteArray | null, listener: Listener): void {
    const type = getMimeType(bytes);
    if (!NATIVE_TYPES.has(type)) {
      decodeInBrowser(bytes, type, alpha).then(listener.complete, listener.error);
      return;
    }
    let image: SystemBitmapData;
    try {
      const { width, height } = readSize(bytes);
      // A JPEG has no alpha of its own, so it is opaque unless a separate plane comes with it.
      image = newImage(width, height, alpha !== null || type !== JPEG);
      image.__fromEncoded(bytes, alpha);
    } catch (error) {
      listener.error(error);
      return;
    }
    // Stands outside the `try`, so that what the listener itself throws is not reported as a
    // decoding error.
    listener.complete(image);
  }

  fromPixels(
    pixels: Uint8Array<ArrayBuffer>,
    width: number,
    height: number,
    transparent: boolean,
  ): SystemBitmapData {
    const image = newImage(width, height, transparent);
    // An image larger than the GPU takes is cut, and needs rows of its own.
    if (image.width === width && image.height === height) image._pixels = pixels;
    image.__fromPixels(pixels, width, height);
    return image;
  }
}

function newImage(width: number, height: number, transparent: boolean): SystemBitmapData {
  return new SystemBitmapData(SystemBitmapData.SWF, width, height, transparent, 0, false);
}

function readSize(bytes: ByteArray): { width: number; height: number } {
  const buffer = ASM.getBuffer(bytes.length, ASMMemOwner.OWNER_IMAGE);
  ModuleCPP.HEAPU8.set(bytes.__bytes(), buffer);
  const head = ModuleCPP.decodeHead(buffer, bytes.length);
  // Freed before the result is checked, so that an unreadable head gives its buffer back too.
  ASM.freeBuffer(buffer);
  if (!head.decodedHeadResult) throw new Error("Decode head error");
  return head;
}

async function decodeInBrowser(
  bytes: ByteArray,
  type: string,
  alpha: ByteArray | null,
): Promise<SystemBitmapData> {
  const address = URL.createObjectURL(new Blob([bytes.__bytes()], { type }));
  const element = new Image();
  element.src = address;
  try {
    // The size below is known only after this; the address must hold until then, and is given up
    // on failure as well.
    await element.decode();
  } finally {
    URL.revokeObjectURL(address);
  }
  const { width, height } = element;
  const image = newImage(width, height, true);
  if (alpha === null) return image.__fromElement(element);
  // The plane has one byte a pixel: for 20 by 10, a length of 200 counts as unpacked, and any
  // other is inflated in place.
  if (alpha.length !== width * height) alpha.uncompress("zlib", width * height);
  return image.__fromElement(joinAlphaPlane(element, alpha));
}

decoders.image = new SWFImages();
