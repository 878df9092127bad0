import { Error } from "../../kernel/errors/Error";
import { ASM } from "../../kernel/native/ASM";
import type { ByteArray } from "../../language/ByteArray";
import { BitmapData } from "./BitmapData";
import { decode, upload } from "./bitmapSources";
import { readHead } from "./imageDecoder";

/* Images that a program loads. It is told that they are there, so they must be whole by then. */

/** From a PNG, JPEG, GIF or JPEG XR file. Throws when it is damaged. */
export function bitmapFromFile(file: ByteArray, transparent: boolean): BitmapData {
  const { width, height } = readHead(file);
  const bitmap = bitmapOfSize(width, height, transparent);
  const image = decode(file);
  if (image === null) throw new Error("The image is damaged.");
  try {
    const texture = bitmap.__getTexture();
    if (texture !== null) upload(bitmap, texture, image, true);
  } finally {
    ASM.freeBuffer(image.decodedData);
  }
  bitmap.__contentDrawn();
  return bitmap;
}

/** From a file of any type that the browser shows. */
export async function bitmapFromBrowser(file: ByteArray, type: string): Promise<BitmapData> {
  const image = await decodeInBrowser(file, type);
  // Drawings without a size of their own have none.
  const bitmap = bitmapOfSize(image.naturalWidth || 1, image.naturalHeight || 1, true);
  return bitmap.__fromElement(image);
}

export async function decodeInBrowser(file: ByteArray, type: string): Promise<HTMLImageElement> {
  if (isCutWebP(file.__bytes())) throw new Error("The end of the image is missing.");
  const image = new Image();
  image.src = URL.createObjectURL(new Blob([file.__bytes()], { type }));
  try {
    await image.decode();
  } finally {
    URL.revokeObjectURL(image.src);
  }
  return image;
}

/** Browsers show what there is of such a file, and say nothing of the rest. */
function isCutWebP(bytes: Uint8Array): boolean {
  const HEAD = 12;
  if (bytes.length < HEAD) return false;
  const head = new DataView(bytes.buffer, bytes.byteOffset, HEAD);
  const isWebP = head.getUint32(0) === 0x52494646 && head.getUint32(8) === 0x57454250;
  // Its name and this field are not counted.
  return isWebP && head.getUint32(4, true) + 8 > bytes.length;
}

/** A bitmap is cut to what the device can show; an image must not be. */
function bitmapOfSize(width: number, height: number, transparent: boolean): BitmapData {
  const bitmap = new BitmapData(width, height, transparent, 0, false);
  if (bitmap._width === width && bitmap._height === height) return bitmap;
  bitmap.dispose();
  throw new Error(`The image is too large for this device: ${width} × ${height} pixels.`);
}
