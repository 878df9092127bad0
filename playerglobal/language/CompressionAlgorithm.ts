/*
 * Names three compression formats as string constants and registers the class that holds them.
 */
import { register } from "../kernel/register";

export class CompressionAlgorithm {
  static readonly DEFLATE = "deflate";
  static readonly LZMA = "lzma";
  static readonly ZLIB = "zlib";

  static {
    register(this, "zovir.utils::CompressionAlgorithm");
  }
}
