/*
 * Reads a container with compressed or encoded pictures and fills the mip levels of a texture from
 * it. The header is checked first: its length, its kind and the size of the picture. Blocks are
 * then read strictly in sequence, since each starts where the former one ended. Compressed levels
 * hold one block for each family of GPUs, of which the first usable one is uploaded; encoded
 * pictures are decoded before they are uploaded. The reader is reached through a hook, which is
 * set when this module is loaded.
 */
import { GL } from "../gpu/glCodes";
import { atfHook } from "../gpu/textures/atfHook";
import type { WTexture } from "../gpu/textures/WTexture";
import type { WGLContext3D } from "../gpu/WGLContext3D";
import { IllegalOperationError } from "../kernel/errors/IllegalOperationError";
import { trace } from "../kernel/log";
import { ASM } from "../kernel/native/ASM";
import { ByteArray } from "../language/ByteArray";
import { decode } from "../render/bitmap/bitmapSources";

/**
 * The signature is passed over here, not compared. The length field of the short header takes
 * three bytes as well, so the same number skips both.
 */
const SIGNATURE_LENGTH = 3;
/** Marks the longer header, which has a version. */
const EXTENDED = 0xff;
const CUBE_MAP = 0x80;
/**
 * From this version on a level has a fourth block, for ETC2.
 */
const FIRST_WITH_ETC2 = 3;

const Format = { RGB888: 0, RGBA8888: 1, RAW_COMPRESSED: 3, RAW_COMPRESSED_ALPHA: 5 } as const;

/** The same pixels for the GPUs of one family: what it calls them, if the device is of that family. */
interface Family {
  readonly code: number | undefined;
  /** Colours in the first half, alpha in the second, which no device reads. */
  readonly isHalved?: boolean;
}

/**
 * The order is that of the blocks in a level, so it must not be changed. A family the device lacks
 * keeps its place with an undefined code, as its block still has to be read.
 */
function familiesOf(device: WGLContext3D, hasAlpha: boolean): readonly Family[] {
  const s3tc = device.__compressedExtensionS3TC;
  const pvrtc = device.__compressedExtensionPVRTC;
  const etc1 = device.__compressedExtensionETC1?.COMPRESSED_RGB_ETC1_WEBGL;
  const etc2 = device.__compressedExtensionETC;
  return hasAlpha
    ? [
        { code: s3tc?.COMPRESSED_RGBA_S3TC_DXT5_EXT },
        { code: pvrtc?.COMPRESSED_RGBA_PVRTC_4BPPV1_IMG },
        { code: etc1, isHalved: true },
        { code: etc2?.COMPRESSED_RGBA8_ETC2_EAC },
      ]
    : [
        { code: s3tc?.COMPRESSED_RGBA_S3TC_DXT1_EXT },
        { code: pvrtc?.COMPRESSED_RGB_PVRTC_4BPPV1_IMG },
        { code: etc1 },
        { code: etc2?.COMPRESSED_RGB8_ETC2 },
      ];
}

/** Numbers stand there with their highest byte first, whatever the array is set to. */
function readNumber(bytes: ByteArray, length: number): number {
  let value = 0;
  // Multiplying instead of shifting keeps numbers with four bytes positive. The bytes 0, 1, 4 give
  // 1 * 256 + 4 = 260.
  for (let i = 0; i < length; i++) value = value * 256 + bytes.readUnsignedByte();
  return value;
}

const refusal = (text: string): IllegalOperationError => new IllegalOperationError(text);

/** Fills a texture from a container of compressed pictures, one for each mip level. */
export function readATF(texture: WTexture, bytes: ByteArray, device: WGLContext3D): void {
  bytes.position += SIGNATURE_LENGTH;
  const start = bytes.position;
  bytes.position += SIGNATURE_LENGTH;
  // The mark is the seventh byte, behind three bytes that the short header uses for the length. If
  // it is absent, reading goes back to these.
  const isExtended = bytes.readUnsignedByte() === EXTENDED;
  const version = isExtended ? bytes.readUnsignedByte() : 0;
  if (!isExtended) bytes.position = start;
  const lengthSize = isExtended ? 4 : 3;
  // The length counts what follows it, so it is compared with the bytes that are left at this
  // point.
  if (readNumber(bytes, lengthSize) > bytes.bytesAvailable) {
    throw refusal("ATF length exceeds byte array length");
  }
  const kind = bytes.readUnsignedByte();
  if (kind & CUBE_MAP) throw refusal("ATF Cube maps are not supported");
  // The sides are stored as exponents of two: 3 means 8 pixels.
  const width = 2 ** bytes.readUnsignedByte();
  const height = 2 ** bytes.readUnsignedByte();
  if (width !== texture.__width || height !== texture.__height) {
    throw refusal("ATF width and height dont match");
  }
  const levels = bytes.readUnsignedByte();
  // Each call moves the position to the next block, so the number and order of calls must match
  // the container. The length is checked before the position moves.
  const readBlock = (): Uint8Array => {
    const length = readNumber(bytes, version === 0 ? 3 : 4);
    if (length > bytes.bytesAvailable) throw refusal("ATF length exceeds byte array length");
    const block = bytes.__bytes().subarray(bytes.position, bytes.position + length);
    bytes.position += length;
    return block;
  };
  for (let level = 0; level < levels; level++) {
    if (kind === Format.RGB888) readBlock();
    else if (kind === Format.RGBA8888) fillFromImage(texture, readBlock(), level);
    else if (kind === Format.RAW_COMPRESSED || kind === Format.RAW_COMPRESSED_ALPHA) {
      const families = familiesOf(device, kind === Format.RAW_COMPRESSED_ALPHA);
      // Older containers have no block for ETC2. Asking for it would take the first block of the
      // next level instead.
      const present = version < FIRST_WITH_ETC2 ? families.slice(0, -1) : families;
      fillFromFirst(texture, device, present, readBlock, level);
    } else {
      throw refusal("Only ATF block compressed textures without JPEG-XR+LZMA are supported");
    }
  }
}

/** All blocks are read; the first one that the device understands is taken. */
function fillFromFirst(
  texture: WTexture,
  device: WGLContext3D,
  families: readonly Family[],
  readBlock: () => Uint8Array,
  level: number,
): void {
  // The loop goes on after a block was taken, because the remaining ones must be read for the next
  // level to start in the right place.
  let isFilled = false;
  for (const { code, isHalved } of families) {
    const block = readBlock();
    if (block.length === 0) continue;
    if (isHalved) trace("ETC1 with alpha is not supported yet");
    if (isFilled || code === undefined) continue;
    // Only the colours are uploaded: of 16 bytes, the first 8.
    const data = isHalved ? block.subarray(0, block.length >> 1) : block;
    // Each level halves the sides, but none gets below 1: a texture of 8 by 2 has 2 by 1 pixels at
    // level 2.
    const width = texture.__width >> level || 1;
    const height = texture.__height >> level || 1;
    // WebGL writes to the texture that is bound at this moment, so the caller must have bound this
    // one.
    device.__gl.compressedTexImage2D(GL.TEXTURE_2D, level, code, width, height, 0, data);
    texture.__format = code;
    texture.__levelFilled(level);
    isFilled = true;
  }
}

function fillFromImage(texture: WTexture, block: Uint8Array, level: number): void {
  // An empty block leaves its level as it is.
  if (block.length === 0) return;
  const file = new ByteArray();
  // The length is set first, so that there is room for the copied bytes.
  file.length = block.length;
  file.__bytes().set(block);
  // A damaged picture is logged, and the next one may be whole.
  const image = decode(file);
  if (image === null) return;
  const { decodedData, decodedDataSize, width, height } = image;
  // The decoded pixels are in memory that must be freed by hand, even if the upload throws.
  try {
    const place = [0, 0, width, height, level, true] as const;
    texture.fragmentUploadFromCPPMemory(decodedData, decodedDataSize, ...place);
  } finally {
    ASM.freeBuffer(decodedData);
  }
}

// Code that uploads textures finds the reader here, so this module must be loaded before the first
// container arrives.
atfHook.current = readATF;
