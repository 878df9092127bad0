/*
 * Pairs a frame number with a name and prints the two as text; it has no reading or writing of its
 * own.
 */
import type { uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";

/** The name of a frame. */
export class SWFFrameLabel {
  frameNumber: uint;
  name: string;

  static {
    register(this, "zovir.__native.format.swf.data::SWFFrameLabel", { plain: true });
  }

  constructor(frameNumber: uint = 0, name = "") {
    this.frameNumber = frameNumber;
    this.name = name;
  }

  toString(): string {
    return `Frame: ${this.frameNumber}, Name: ${this.name}`;
  }
}
