import { Error } from "../../kernel/errors/Error";
import type { uint } from "../../kernel/numbers";
import { ByteArray } from "../../language/ByteArray";
import { SubByteArray } from "../../language/SubByteArray";
import type { SWFData } from "../SWFData";

/**
 * The next bytes up to `end`, without a copy; leaves the data behind them. There are none in a record
 * that is shorter than its fields.
 */
export function takeBytes(data: SWFData, end: uint): ByteArray {
  const { position: start } = data;
  data.__advance(Math.max(end - start, 0));
  return new SubByteArray(data, start, data.position);
}

export function copyBytes(bytes: ByteArray): ByteArray {
  return new ByteArray().__fromByteArray(bytes);
}

/** Images and sounds let go of their bytes once decoded; without them their tag would be empty. */
export function requireBytes(bytes: ByteArray | null, characterId: uint): ByteArray {
  if (bytes !== null) return bytes;
  throw new Error(`The data of character ${characterId} was freed when it was decoded.`);
}
