import { int } from "../kernel/numbers";
import { register } from "../kernel/register";
import type { Event } from "./Event";
import { TextEvent } from "./TextEvent";

export class ErrorEvent extends TextEvent {
  static readonly ERROR = "error";

  private readonly _errorID: number;

  static {
    register(ErrorEvent, "zovir.events::ErrorEvent");
  }

  constructor(type: string, bubbles = false, cancelable = false, text = "", id = 0) {
    super(type, bubbles, cancelable, text);
    this._errorID = int(id);
  }

  get errorID(): number {
    return this._errorID;
  }

  /** Error events may be thrown, and whoever catches an error asks for this. */
  getStackTrace(): string {
    return this.toString();
  }

  override clone(): Event {
    return new ErrorEvent(this.type, this.bubbles, this.cancelable, this.text, this.errorID);
  }

  override toString(): string {
    return this.formatToString(
      "ErrorEvent",
      "type",
      "bubbles",
      "cancelable",
      "eventPhase",
      "text",
      "errorID",
    );
  }
}
