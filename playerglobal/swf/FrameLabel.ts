/*
 * Pairs a name with a frame number, both fixed at construction and open only to reading; the class
 * is registered under its runtime name, and its text form shows neither value.
 */
import { EventDispatcher } from "../events/EventDispatcher";
import { int } from "../kernel/numbers";
import { register } from "../kernel/register";

/** Names a frame; frames count from 1. */
export class FrameLabel extends EventDispatcher {
  private readonly _name: string;
  private readonly _frame: int;

  static {
    register(FrameLabel, "zovir.display::FrameLabel");
  }

  constructor(name: string, frame: int) {
    super();
    this._name = name;
    this._frame = int(frame);
  }

  get name(): string {
    return this._name;
  }
  get frame(): int {
    return this._frame;
  }

  override toString(): string {
    return "[object FrameLabel]";
  }
}
