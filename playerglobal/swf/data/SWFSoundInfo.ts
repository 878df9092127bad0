/*
 * Reads and writes the settings for playing a sound: a byte of flags, then the values that the
 * flags announce, from the lowest bit up: in point, out point, loop count, envelope. Each `has`
 * flag is kept apart from its value, and `publish` goes by the flag alone: a value without its
 * flag is left out, and a flag whose value was never set writes the default.
 */
import type { uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import type { SWFData } from "../SWFData";
import type { SWFSoundEnvelope } from "./SWFSoundEnvelope";

const SYNC_STOP = 0x20;
const SYNC_NO_MULTIPLE = 0x10;
const HAS_ENVELOPE = 0x08;
const HAS_LOOPS = 0x04;
const HAS_OUT_POINT = 0x02;
const HAS_IN_POINT = 0x01;

/** How a sound starts, stops, is cut and faded. */
export class SWFSoundInfo {
  syncStop = false;
  syncNoMultiple = false;
  hasEnvelope = false;
  hasLoops = false;
  hasOutPoint = false;
  hasInPoint = false;
  inPoint: uint = 0;
  outPoint: uint = 0;
  loopCount: uint = 0;
  envelopeRecords: SWFSoundEnvelope[] = [];

  static {
    register(this, "zovir.__native.format.swf.data::SWFSoundInfo", { plain: true });
  }

  constructor(data: SWFData | null = null) {
    if (data !== null) this.parse(data);
  }

  parse(data: SWFData): void {
    // With flags 0x05, for one, an in point of four bytes and a loop count of two follow, while
    // `outPoint` and the envelope stay as they were.
    const flags = data.readUI8();
    this.syncStop = (flags & SYNC_STOP) !== 0;
    this.syncNoMultiple = (flags & SYNC_NO_MULTIPLE) !== 0;
    this.hasEnvelope = (flags & HAS_ENVELOPE) !== 0;
    this.hasLoops = (flags & HAS_LOOPS) !== 0;
    this.hasOutPoint = (flags & HAS_OUT_POINT) !== 0;
    this.hasInPoint = (flags & HAS_IN_POINT) !== 0;
    if (this.hasInPoint) this.inPoint = data.readUI32();
    if (this.hasOutPoint) this.outPoint = data.readUI32();
    if (this.hasLoops) this.loopCount = data.readUI16();
    for (let left = this.hasEnvelope ? data.readUI8() : 0; left > 0; left--) {
      this.envelopeRecords.push(data.readSOUNDENVELOPE());
    }
  }

  publish(data: SWFData): void {
    data.writeUI8(
      (this.syncStop ? SYNC_STOP : 0) |
        (this.syncNoMultiple ? SYNC_NO_MULTIPLE : 0) |
        (this.hasEnvelope ? HAS_ENVELOPE : 0) |
        (this.hasLoops ? HAS_LOOPS : 0) |
        (this.hasOutPoint ? HAS_OUT_POINT : 0) |
        (this.hasInPoint ? HAS_IN_POINT : 0),
    );
    if (this.hasInPoint) data.writeUI32(this.inPoint);
    if (this.hasOutPoint) data.writeUI32(this.outPoint);
    if (this.hasLoops) data.writeUI16(this.loopCount);
    // Without the flag even the count is left out; with it, an empty list writes a count of 0.
    if (!this.hasEnvelope) return;
    data.writeUI8(this.envelopeRecords.length);
    for (const envelope of this.envelopeRecords) data.writeSOUNDENVELOPE(envelope);
  }

  clone(): SWFSoundInfo {
    const copy = Object.assign(new SWFSoundInfo(), this);
    // `Object.assign` has copied only the reference to the list, so without this the copy would
    // share it.
    copy.envelopeRecords = this.envelopeRecords.map((envelope) => envelope.clone());
    return copy;
  }

  toString(): string {
    return "[SWFSoundInfo]";
  }
}
