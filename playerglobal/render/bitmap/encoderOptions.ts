import { AS3Object } from "../../kernel/AS3Object";
import { int, uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";

/** Has `BitmapData.encode` write a PNG file. */
export class PNGEncoderOptions extends AS3Object {
  /** Files are always made as small as they get. */
  fastCompression: boolean;

  static {
    register(this, "zovir.display::PNGEncoderOptions");
  }

  constructor(fastCompression = false) {
    super();
    this.fastCompression = Boolean(fastCompression);
  }
}

/** Has `BitmapData.encode` write a JPEG file. */
export class JPEGEncoderOptions extends AS3Object {
  /** From 1 to 100. */
  quality: uint;

  static {
    register(this, "zovir.display::JPEGEncoderOptions");
  }

  constructor(quality: uint = 80) {
    super();
    this.quality = uint(quality);
  }
}

/** Has `BitmapData.encode` write a JPEG XR file. */
export class JPEGXREncoderOptions extends AS3Object {
  /** From 0, without loss, to 100. */
  quantization: uint;

  static {
    register(this, "zovir.display::JPEGXREncoderOptions");
  }

  constructor(quantization: uint = 20) {
    super();
    this.quantization = int(quantization);
  }
}
