import { Error } from "../kernel/errors/Error";
import { register } from "../kernel/register";

export class EventPhase {
  static readonly CAPTURING_PHASE = 1;
  static readonly AT_TARGET = 2;
  static readonly BUBBLING_PHASE = 3;

  static {
    register(EventPhase, "zovir.events::EventPhase");
  }

  constructor() {
    throw new Error("Abstract class error");
  }
}
