import { AS3Object } from "../kernel/AS3Object";
import type { int } from "../kernel/numbers";
import { register } from "../kernel/register";

/** Names a frame of a timeline, which count from 1. */
export class FrameLabel extends AS3Object {
  private readonly _name: string;
  private readonly _frame: int;

  static {
    register(FrameLabel, "zovir.display::FrameLabel");
  }

  constructor(name: string, frame: int) {
    super();
    this._name = name;
    this._frame = frame;
  }

  get name(): string {
    return this._name;
  }

  get frame(): int {
    return this._frame;
  }
}
