import type { ByteArray } from "../../language/ByteArray";
import type { ActionRecord } from "../actionModel";
import type { SWFData } from "../SWFData";

/** Clip actions as they stand in the file, while nothing can read them. */
export class UnreadActions implements ActionRecord {
  constructor(private readonly _bytes: ByteArray) {}

  publish(data: SWFData): void {
    data.writeBytes(this._bytes);
  }

  toString(): string {
    return `ClipActions: ${this._bytes.length} bytes`;
  }
}
