import { Matrix } from "../../display/geometry/Matrix";
import { register } from "../../kernel/register";
import type { SWFData } from "../SWFData";

/** A matrix as files store it; the translation is in pixels once it is read. */
export class SWFMatrix extends Matrix {
  static {
    register(this, "zovir.__native.format.swf.data::SWFMatrix", { plain: true });
  }

  constructor(data: SWFData | null = null) {
    super();
    if (data !== null) this.parse(data);
  }

  parse(data: SWFData): void {
    data.bitsPending = 0;
    const scaled = data.readUB(1) === 1;
    const scaleBits = scaled ? data.readUB(5) : 0;
    this.a = scaled ? data.readFB(scaleBits) : 1;
    this.d = scaled ? data.readFB(scaleBits) : 1;
    const rotateBits = data.readUB(1) === 1 ? data.readUB(5) : 0;
    this.b = data.readFB(rotateBits);
    this.c = data.readFB(rotateBits);
    const translateBits = data.readUB(5);
    this.tx = data.readSB(translateBits) / 20;
    this.ty = data.readSB(translateBits) / 20;
  }

  override clone(): SWFMatrix {
    return new SWFMatrix().__copyFrom(this);
  }

  /** Divides the scale and the skew, not the translation. */
  divideByUnits(units: number): this {
    this.a /= units;
    this.b /= units;
    this.c /= units;
    this.d /= units;
    return this;
  }
}
