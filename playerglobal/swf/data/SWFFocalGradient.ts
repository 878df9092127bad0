/*
 * Reads and writes a gradient followed by its focal point, a value the base class holds but leaves
 * out of its own parse and publish.
 */
import { register } from "../../kernel/register";
import type { SWFData } from "../SWFData";
import { SWFGradient } from "./SWFGradient";

export class SWFFocalGradient extends SWFGradient {
  static {
    register(this, "zovir.__native.format.swf.data::SWFFocalGradient", { plain: true });
  }

  override parse(data: SWFData, level = 1): void {
    super.parse(data, level);
    // The focal point comes after the last record.
    this.focalPoint = data.readFIXED8();
  }

  override publish(data: SWFData, level = 1): void {
    super.publish(data, level);
    data.writeFIXED8(this.focalPoint);
  }

  override toString(): string {
    return `(${this.records.join(",")})`;
  }
}
