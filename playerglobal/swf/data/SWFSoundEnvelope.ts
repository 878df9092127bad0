/*
 * Reads and writes one point of a volume curve as eight bytes: a 32-bit position, then a 16-bit
 * level for the left and one for the right. `parse` and `publish` have to keep the same order, as
 * nothing in the bytes names the fields.
 */
import type { uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import type { SWFData } from "../SWFData";

/** The volume, up to 32768, from a sample on; samples are counted at 44.1 kHz. */
export class SWFSoundEnvelope {
  pos44: uint = 0;
  leftLevel: uint = 0;
  rightLevel: uint = 0;

  static {
    register(this, "zovir.__native.format.swf.data::SWFSoundEnvelope", { plain: true });
  }

  constructor(data: SWFData | null = null) {
    if (data !== null) this.parse(data);
  }

  parse(data: SWFData): void {
    this.pos44 = data.readUI32();
    this.leftLevel = data.readUI16();
    this.rightLevel = data.readUI16();
  }

  publish(data: SWFData): void {
    data.writeUI32(this.pos44);
    data.writeUI16(this.leftLevel);
    data.writeUI16(this.rightLevel);
  }

  clone(): SWFSoundEnvelope {
    // The fields are plain numbers, so a copy one level deep is enough.
    return Object.assign(new SWFSoundEnvelope(), this);
  }

  toString(): string {
    return "[SWFSoundEnvelope]";
  }
}
