/*
 * Gives text events an error number, fixed at construction, and lets them stand in where a caught
 * error is expected.
 */
import { int } from "../kernel/numbers";
import { register } from "../kernel/register";
import { TextEvent } from "./TextEvent";
import { describeEvent } from "./valueEvent";

export class ErrorEvent extends TextEvent {
  static readonly ERROR = "error";

  private readonly _errorID: number;

  static {
    describeEvent(ErrorEvent, "ErrorEvent", ["text", "errorID"]);
    register(ErrorEvent, "zovir.events::ErrorEvent");
  }

  constructor(type: string, bubbles = false, cancelable = false, text = "", id: int = 0) {
    super(type, bubbles, cancelable, text);
    // Converted once here; with no setter, the number can't change later, even if a subclass
    // replaces its error object.
    this._errorID = int(id);
  }

  get errorID(): int {
    return this._errorID;
  }

  /** Error events may be thrown, and whoever catches an error asks for this. */
  getStackTrace(): string {
    return this.toString();
  }
}
