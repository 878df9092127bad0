import { Matrix } from "../../display/geometry/Matrix";
import type { WTexture } from "../../gpu/textures/WTexture";
import { Error } from "../../kernel/errors/Error";
import { logError } from "../../kernel/log";
import { ASM } from "../../kernel/native/ASM";
import { ASMMemOwner } from "../../kernel/native/ASMMemOwner";
import type { DecodedImage } from "../../kernel/native/contract";
import { ModuleCPP } from "../../kernel/native/ModuleCPP";
import type { ByteArray } from "../../language/ByteArray";
import type { BitmapData } from "./BitmapData";
import { drawElement, popCanvas, pushCanvas } from "./bitmapCanvases";
import { wordOfColor, wordsOf } from "./pixelFormat";

/* What a bitmap can get its content from: images of the browser, image files, other bitmaps. */

export function fillTextureFromElement(bitmap: BitmapData, texture: WTexture): void {
  const ctx = popCanvas(bitmap._textureWidth, bitmap._textureHeight);
  drawElement(ctx, bitmap._element!, bitmap._elementMatrix);
  texture.uploadFromElement(ctx.canvas);
  pushCanvas(ctx);
  if (bitmap._elementMatrix) Matrix.__pool.release(bitmap._elementMatrix);
  bitmap._elementMatrix = null;
}

/** A file that cannot be decoded is reported, and leaves the texture as it is. */
export function fillTextureFromFile(bitmap: BitmapData, texture: WTexture): void {
  const { _encoded: file, _encodedAlpha: alpha } = bitmap;
  bitmap._encoded = null;
  bitmap._encodedAlpha = null;
  const image = decode(file!);
  if (image === null) return;
  try {
    if (alpha === null || joinAlpha(image, alpha)) upload(bitmap, texture, image, alpha === null);
  } finally {
    ASM.freeBuffer(image.decodedData);
  }
}

/** Null when the file is damaged; free `decodedData` after use. */
export function decode(file: ByteArray): DecodedImage | null {
  const buffer = copyToHeap(file, "decompressing");
  if (buffer === 0) return null;
  const image = ModuleCPP.decode(buffer, file.length);
  ASM.freeBuffer(buffer);
  if (image.decodedResult) return image;
  logError("Decompress error");
  return null;
}

/** 0 when there is no room. */
function copyToHeap(bytes: ByteArray, purpose: string): number {
  try {
    const buffer = ASM.getBuffer(bytes.length, ASMMemOwner.OWNER_IMAGE);
    ModuleCPP.HEAPU8.set(bytes.__bytes(), buffer);
    return buffer;
  } catch {
    logError(`Not enough c++ memomory for ${purpose}`);
    return 0;
  }
}

/** The plane is compressed unless it has exactly one byte for each pixel. */
function joinAlpha(image: DecodedImage, alpha: ByteArray): boolean {
  const size = image.width * image.height;
  const buffer = copyToHeap(alpha, "decompressing alpha");
  if (buffer === 0) return false;
  if (alpha.length === size) {
    ModuleCPP.imageAlphaJoin(image.decodedData, image.decodedDataSize, buffer, size);
    ASM.freeBuffer(buffer);
    return true;
  }
  const plane = ModuleCPP.decompressZLIB(buffer, alpha.length, size, true);
  ASM.freeBuffer(buffer);
  const fits = plane.errorCode === 0 && plane.resultBufferDataSize >= size;
  if (fits) {
    const address = plane.resultBuffer + plane.resultBufferDataOffset;
    ModuleCPP.imageAlphaJoin(image.decodedData, image.decodedDataSize, address, size);
  } else logError("Decompress alpha channel error");
  if (plane.errorCode === 0) ASM.freeBuffer(plane.resultBuffer);
  return fits;
}

/** An image larger than the bitmap is cut, a smaller one lies at the top left. */
export function upload(
  bitmap: BitmapData,
  texture: WTexture,
  image: DecodedImage,
  premultiply: boolean,
): void {
  const { decodedData: address, width, height } = image;
  const columns = Math.min(width, bitmap._width);
  const rows = Math.min(height, bitmap._height);
  if (columns === width) {
    const size = 4 * columns * rows;
    texture.fragmentUploadFromCPPMemory(address, size, 0, 0, columns, rows, 0, premultiply);
    return;
  }
  for (let y = 0; y < rows; y++) {
    const row = address + 4 * width * y;
    texture.fragmentUploadFromCPPMemory(row, 4 * columns, 0, y, columns, 1, 0, premultiply);
  }
}

/** Copies the content of a bitmap into another of the same size, in the cheapest form there is. */
export function copyContent(source: BitmapData, target: BitmapData): BitmapData {
  const color = source.__getFillColor();
  if (color !== null) return fillPixels(target, color);
  if (source._element) return target.__fromElement(source._element);
  if (source._encoded) return target.__fromEncoded(source._encoded, source._encodedAlpha);
  if (source._dirtyTexture || source._ctx === null) {
    if (source._dirtyPixels) {
      throw new Error("Both copies of the bitmap have changed: there is none to clone.");
    }
    return target.__fromPixels(source.__getPixels(), source._width, source._height, false);
  }
  target.__drawWithQuality(source, null, null, 1, null, false, null, false);
  return target;
}

/** Gives the whole bitmap one colour without drawing. */
function fillPixels(bitmap: BitmapData, argb: number): BitmapData {
  wordsOf(bitmap.__allocPixels()).fill(wordOfColor(argb));
  bitmap.__pixelsReplaced();
  bitmap.__filledWith(argb);
  return bitmap;
}
