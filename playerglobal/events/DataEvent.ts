/*
 * Defines a text-carrying event whose payload has a field of its own.
 */
import { register } from "../kernel/register";
import { text } from "./conversions";
import { TextEvent } from "./TextEvent";
import { describeEvent } from "./valueEvent";

/** Carries its text in `data`; the inherited `text` stays empty. */
export class DataEvent extends TextEvent {
  static readonly DATA = "data";
  static readonly UPLOAD_COMPLETE_DATA = "uploadCompleteData";

  data: string;

  static {
    describeEvent(DataEvent, "DataEvent", ["data"]);
    register(DataEvent, "zovir.events::DataEvent");
  }

  constructor(type: string, bubbles = false, cancelable = false, data = "") {
    // No text is handed up, so the parent's default stands.
    super(type, bubbles, cancelable);
    // `text` here is the imported conversion, not the inherited property.
    this.data = text(data);
  }
}
