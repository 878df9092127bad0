import type { ByteArray } from "./ByteArray";

/** Writes values into byte arrays and reads them back, at the array's position. */
interface ObjectCodec {
  /** `encoding` is the array's `objectEncoding`: 0 for AMF0, 3 for AMF3. */
  write(encoding: number, target: ByteArray, value: unknown): void;
  read(encoding: number, source: ByteArray): unknown;
}

/** AMF fills it. While it is empty, `readObject` and `writeObject` throw. */
export const objectCodec: { current: ObjectCodec | null } = { current: null };
