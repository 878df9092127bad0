import type { ByteArray } from "../../language/ByteArray";
import type { WGLContext3D } from "../WGLContext3D";
import type { WTexture } from "./WTexture";

/**
 * Reads an ATF container, from the array's position on, into the texture, which is bound on the
 * active unit. While the slot is empty such textures are logged as an error and stay blank.
 */
export const atfHook: {
  current: ((texture: WTexture, container: ByteArray, device: WGLContext3D) => void) | null;
} = { current: null };
