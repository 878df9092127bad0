import type { BitmapFilter } from "../filters/BitmapFilter";
import { Error } from "../kernel/errors/Error";
import type { ByteArray } from "../language/ByteArray";
import type { Sound } from "../media/Sound";
import type { BitmapData } from "../render/bitmap/BitmapData";
import type { SystemBitmapData } from "../render/bitmap/SystemBitmapData";

/** Told exactly once how a decoding ended: with what it made, or with the reason of the failure. */
export interface DecoderListener<T> {
  complete(result: T): void;
  error(reason: unknown): void;
}

export interface ImageDecoder {
  /** Shown in place of every image that is not decoded, or could not be. */
  readonly placeholder: BitmapData;
  /**
   * Decodes a JPEG, PNG, GIF or JPEG XR file. The alpha plane, one byte a pixel, may be compressed
   * with zlib. The listener may be called before this returns.
   */
  decode(
    bytes: ByteArray,
    alpha: ByteArray | null,
    listener: DecoderListener<SystemBitmapData>,
  ): void;
  /** Makes a bitmap of premultiplied RGBA rows, and may keep the array. */
  fromPixels(
    pixels: Uint8Array<ArrayBuffer>,
    width: number,
    height: number,
    transparent: boolean,
  ): SystemBitmapData;
}

export interface SoundDecoder {
  /**
   * Answers the sound at once; it can be played when the listener is told. The data may begin with
   * seek bytes.
   */
  decode(mp3: ByteArray, listener: DecoderListener<Sound>): Sound;
}

interface FileImporter {
  /** Loads another SWF file. */
  load(url: string, listener: DecoderListener<object>): void;
}

/** Makes a public filter by its class name, as "BlurFilter"; null when there is no such class. */
type FilterFactory = (name: string, args: readonly unknown[]) => BitmapFilter | null;

/**
 * What turns the content of tags into things that can be shown or played. In Node all of it stays
 * empty: tags keep their bytes, and filter records their values.
 */
export const decoders: {
  image: ImageDecoder | null;
  sound: SoundDecoder | null;
  file: FileImporter | null;
  filter: FilterFactory | null;
} = { image: null, sound: null, file: null, filter: null };

/** What an image shows while there is no picture of it. */
export function placeholder(): BitmapData {
  if (decoders.image === null) throw new Error("There is no decoder for images.");
  return decoders.image.placeholder;
}
