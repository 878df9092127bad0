import type { uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";

/** A scene of a timeline, by the number of its first frame from 0. */
export class Scene {
  frameNumber: uint;
  name: string | null;

  static {
    register(Scene, "zovir.__native.format.swf.timeline::Scene", { plain: true });
  }

  constructor(frameNumber: uint = 0, name: string | null = null) {
    this.frameNumber = frameNumber;
    this.name = name;
  }

  toString(indent: uint = 0): string {
    return `${" ".repeat(indent)}Name: ${this.name}, Frame: ${this.frameNumber}`;
  }
}
