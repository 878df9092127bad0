/*
 * Names the two byte orders as strings and registers their holder.
 */
import { register } from "../kernel/register";

export class Endian {
  static readonly BIG_ENDIAN = "bigEndian";
  static readonly LITTLE_ENDIAN = "littleEndian";

  static {
    register(this, "zovir.utils::Endian");
  }
}
