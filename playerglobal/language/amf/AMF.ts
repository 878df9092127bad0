/*
 * Chooses the AMF0 or AMF3 codec and carries bytes between it and a byte array. Loading the module
 * installs AMF in objectCodec, so this module needs ByteArray only as a type. Both directions work
 * on a separate buffer object and update the byte array at the end.
 */
import { Error } from "../../kernel/errors/Error";
import { register } from "../../kernel/register";
import type { ByteArray } from "../ByteArray";
import { objectCodec } from "../objectCodec";
import { Amf3Reader } from "./Amf3Reader";
import { Amf3Writer } from "./Amf3Writer";
import { AmfInput } from "./AmfInput";
import { AmfOutput } from "./AmfOutput";
import { readAmf0, writeAmf0 } from "./amf0";

const AMF0 = 0;
const AMF3 = 3;

/** Turns values into bytes and back; a byte array's `writeObject` and `readObject` come here. */
export class AMF {
  static {
    register(this, "zovir.__native.format.amf::AMF");
    objectCodec.current = AMF;
  }

  /** After a failure the target holds what had been written by then. */
  static write(encoding: number, target: ByteArray, value: unknown): void {
    // Checked before anything is written, so an unknown encoding leaves the target untouched.
    checkEncoding(encoding);
    const output = new AmfOutput();
    try {
      if (encoding === AMF0) writeAmf0(output, value);
      else new Amf3Writer(output).write(value);
    } finally {
      target.__writeRaw(output.bytes);
    }
  }

  static read(encoding: number, source: ByteArray): unknown {
    checkEncoding(encoding);
    const input = new AmfInput(source.__bytes(), source.position);
    try {
      return encoding === AMF0 ? readAmf0(input) : new Amf3Reader(input).read();
    } finally {
      // Runs after a failure too, leaving the source where reading stopped.
      source.position = input.position;
    }
  }

  /**
   * Uses AMF0 whatever objectEncoding the target has.
   */
  static writeAMF0(target: ByteArray, value: unknown): void {
    AMF.write(AMF0, target, value);
  }

  static readAMF0(source: ByteArray): unknown {
    return AMF.read(AMF0, source);
  }
}

function checkEncoding(encoding: number): void {
  if (encoding !== AMF0 && encoding !== AMF3) throw new Error("Object Encoding");
}
