import { register } from "../kernel/register";
import { text } from "./conversions";
import type { Event } from "./Event";
import { TextEvent } from "./TextEvent";

/** Carries its text in `data`; the inherited `text` stays empty. */
export class DataEvent extends TextEvent {
  static readonly DATA = "data";
  static readonly UPLOAD_COMPLETE_DATA = "uploadCompleteData";

  data: string;

  static {
    register(DataEvent, "zovir.events::DataEvent");
  }

  constructor(type: string, bubbles = false, cancelable = false, data = "") {
    super(type, bubbles, cancelable);
    this.data = text(data);
  }

  override clone(): Event {
    return new DataEvent(this.type, this.bubbles, this.cancelable, this.data);
  }

  override toString(): string {
    return this.formatToString("DataEvent", "type", "bubbles", "cancelable", "eventPhase", "data");
  }
}
