/*
 * Holds a blur filter record. parse reads the two blur amounts and the pass count and then has the
 * public filter made from them; publish writes the same fields back in the same order.
 */
import type { uint } from "../../../kernel/numbers";
import { register } from "../../../kernel/register";
import type { SWFData } from "../../SWFData";
import { Filter } from "./Filter";

export class FilterBlur extends Filter {
  blurX = 0;
  blurY = 0;
  passes: uint = 0;

  static {
    register(this, "zovir.__native.format.swf.data.filters::FilterBlur", { plain: true });
  }

  override parse(data: SWFData): void {
    this.blurX = data.readFIXED();
    this.blurY = data.readFIXED();
    // The count sits in the upper five bits: 0xf8 gives 31 and 0x08 gives 1.
    this.passes = data.readUI8() >> 3;
    this._makeFilter("BlurFilter", this.blurX, this.blurY, this.passes);
  }

  override publish(data: SWFData): void {
    data.writeFIXED(this.blurX);
    data.writeFIXED(this.blurY);
    data.writeUI8(this.passes << 3);
  }

  override clone(): FilterBlur {
    return this._copyTo(new FilterBlur(this.id));
  }

  override toString(_indent = 0): string {
    return `[BlurFilter] BlurX: ${this.blurX}, BlurY: ${this.blurY}, Passes: ${this.passes}`;
  }
}
