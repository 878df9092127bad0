/*
 * Turns a bitmap into an image file with the native encoders. The class name registered for the
 * options picks the encoder, the pixels are copied to the native heap, and the encoded bytes end
 * up in a ByteArray. Both native buffers, pixels and result, belong to `encode`, which frees them
 * by address once they have been read.
 */
import { registeredNameOf } from "../../kernel/definitions";
import { logError } from "../../kernel/log";
import { ASM } from "../../kernel/native/ASM";
import { ASMMemOwner } from "../../kernel/native/ASMMemOwner";
import type { EncodedImage } from "../../kernel/native/contract";
import { ModuleCPP } from "../../kernel/native/ModuleCPP";
import { int } from "../../kernel/numbers";
import { ByteArray } from "../../language/ByteArray";
import type { BitmapData } from "./BitmapData";

/**
 * `never` lets encoders with different option types share one signature; hence the cast at the
 * call.
 */
type Encoder = (address: number, size: number, bitmap: BitmapData, options: never) => EncodedImage;

/** By the class of the options. All take premultiplied pixels. */
const ENCODERS: Readonly<Record<string, Encoder>> = {
  "zovir.display::PNGEncoderOptions": (address, size, { _width, _height }) =>
    ModuleCPP.encodePNG(address, size, _width, _height),
  "zovir.display::JPEGEncoderOptions": (
    address,
    size,
    { _width, _height },
    { quality }: { quality: number },
  ) => ModuleCPP.encodeJPEG(address, size, _width, _height, int(quality)),
  "zovir.display::JPEGXREncoderOptions": (
    address,
    size,
    { _width, _height },
    { quantization }: { quantization: number },
  ) => ModuleCPP.encodeJXR(address, size, _width, _height, int(quantization)),
};

/** Null for options of another kind, and when it fails, which is reported. */
export function encode(
  bitmap: BitmapData,
  options: object,
  target: ByteArray | null,
): ByteArray | null {
  // Outside any `try`, so an error thrown here reaches the caller, unlike one from fetching the
  // pixels.
  bitmap.__requireValid();
  const name = registeredNameOf(options?.constructor) ?? "";
  // Checked before anything is allocated, so this exit has nothing to free.
  if (!Object.hasOwn(ENCODERS, name)) return null;
  const buffer = pixelsOnHeap(bitmap);
  if (buffer === 0) return null;
  // Four bytes a pixel: 10 by 5 pixels give 200.
  const size = 4 * bitmap._width * bitmap._height;
  const file = ENCODERS[name](buffer, size, bitmap, options as never);
  // Freed before the result is checked, so a reported failure does not keep the pixels.
  ASM.freeBuffer(buffer);
  if (!file.encodedResult) {
    logError("__encodeWithCPP: encode error");
    return null;
  }
  const bytes = target ?? new ByteArray();
  // Has to come before the free, which gives up the memory at this address.
  bytes.__fromCPPMem(file.encodedData, file.encodedDataSize);
  ASM.freeBuffer(file.encodedData);
  return bytes;
}

/** 0 when the pixels cannot be had, or not be held. */
function pixelsOnHeap(bitmap: BitmapData): number {
  try {
    const pixels = bitmap.__getPixels();
    const buffer = ASM.getBuffer(pixels.length, ASMMemOwner.OWNER_IMAGE);
    ModuleCPP.HEAPU8.set(pixels, buffer);
    return buffer;
  } catch (error) {
    logError(`__encodeWithCPP: ${error instanceof globalThis.Error ? error.message : error}`);
    return 0;
  }
}
