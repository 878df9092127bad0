/*
 * Builds small containers byte by byte and uploads them through the texture. The first import is
 * needed for its effect alone: it installs the reader in the hook. One test replaces the
 * extensions and the upload call of the device to see which blocks are chosen; the others expect a
 * refusal with a certain text.
 */
import "./readATF";
import { expect, test, vi } from "vitest";
import { makeDevice } from "../gpu/testing";
import { ByteArray } from "../language/ByteArray";

const RAW = 3;

/** A container of the second version, whose levels have three blocks each. */
function container(
  kind: number,
  sides: readonly [number, number],
  ...blocks: number[][]
): ByteArray {
  // The sides are exponents of two: [3, 1] stands for 8 by 2 pixels. Nine blocks make three
  // levels.
  const body = [kind, ...sides, blocks.length / 3];
  // Lengths take four bytes here, highest first. Only the last is filled, so blocks must stay
  // below 256 bytes.
  for (const block of blocks) body.push(0, 0, 0, block.length, ...block);
  const bytes = new ByteArray();
  const header = [0x41, 0x54, 0x46, 0, 0, 0, 0xff, 2, 0, 0, 0, body.length];
  for (const byte of [...header, ...body]) bytes.writeByte(byte);
  return bytes;
}

test("each level takes the first block that the device understands", () => {
  const device = makeDevice(2);
  const uploaded = vi.spyOn(device.__gl, "compressedTexImage2D").mockReturnValue(undefined);
  // Kept because the device is shared and has to get its own extensions back at the end.
  const { __compressedExtensionS3TC, __compressedExtensionETC1, __compressedExtensionPVRTC } =
    device;
  // Invented codes, 1 and 2, show in the recorded calls which family was chosen.
  const s3tc = { COMPRESSED_RGBA_S3TC_DXT1_EXT: 1 };
  Object.assign(device, { __compressedExtensionS3TC: s3tc, __compressedExtensionETC1: null });
  Object.assign(device, { __compressedExtensionPVRTC: { COMPRESSED_RGB_PVRTC_4BPPV1_IMG: 2 } });
  const texture = device.createTexture(8, 2, 0, false);
  // Level 0 has a block for each family and level 1 begins with an empty one. Level 2 has only the
  // third, for which this device has no code.
  const file = container(RAW, [3, 1], [1, 2], [3], [4], [], [5], [6], [], [], [7]);
  texture.uploadCompressedTextureFromByteArray(file, 0);
  const calls = uploaded.mock.calls.map(([, level, code, width, height, , data]) => [
    level,
    code,
    width,
    height,
    ...(data as unknown as Uint8Array),
  ]);
  // Level 0 takes the first block at 8 by 2. Level 1 falls back to the second at 4 by 1, and level
  // 2 uploads nothing.
  expect(calls).toEqual([
    [0, 1, 8, 2, 1, 2],
    [1, 2, 4, 1, 5],
  ]);
  // Blocks that were not used must be passed over too.
  expect(file.bytesAvailable).toBe(0);
  uploaded.mockRestore();
  // Other tests use the device as well.
  Object.assign(device, {
    __compressedExtensionS3TC,
    __compressedExtensionETC1,
    __compressedExtensionPVRTC,
  });
});

test.each<[string, ByteArray]>([
  ["ATF Cube maps are not supported", container(RAW | 0x80, [3, 3])],
  ["ATF width and height dont match", container(RAW, [2, 3])],
  ["Only ATF block compressed textures", container(2, [3, 3], [], [], [])],
])("%s: such a container is refused", (text, file) => {
  const texture = makeDevice(2).createTexture(8, 8, 0, false);
  expect(() => texture.uploadCompressedTextureFromByteArray(file, 0)).toThrow(text);
});

test("a container that was cut off is refused", () => {
  const file = container(RAW, [3, 3], [1, 2], [], []);
  // The header still promises 18 bytes, but only 17 follow it.
  file.length -= 1;
  const texture = makeDevice(2).createTexture(8, 8, 0, false);
  expect(() => texture.uploadCompressedTextureFromByteArray(file, 0)).toThrow("ATF length exceeds");
});
