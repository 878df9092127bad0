/*
 * Defines a text event that also carries the client taking part in the composition. One conversion
 * guards that reference, both on later writes and in the constructor.
 */
import { register } from "../kernel/register";
import { convertOnWrite, instanceOf } from "./conversions";
import type { Event } from "./Event";
import { TextEvent } from "./TextEvent";

/**
 * The interface is given by its registered name, as a TypeScript interface has no value to test
 * against at run time.
 */
const clientOrNull = instanceOf<object>("zovir.text.ime::IIMEClient");

export class IMEEvent extends TextEvent {
  static readonly IME_COMPOSITION = "imeComposition";
  static readonly IME_START_COMPOSITION = "imeStartComposition";

  imeClient!: object | null;
  protected _imeClient: object | null;

  static {
    convertOnWrite(IMEEvent, { imeClient: clientOrNull });
    register(IMEEvent, "zovir.events::IMEEvent");
  }

  constructor(
    type: string,
    bubbles = false,
    cancelable = false,
    text = "",
    imeClient: object | null = null,
  ) {
    super(type, bubbles, cancelable, text);
    // A write to the backing field passes by the converting property, hence the explicit call.
    this._imeClient = clientOrNull(imeClient);
  }

  override clone(): Event {
    return new IMEEvent(this.type, this.bubbles, this.cancelable, this.text, this.imeClient);
  }

  override toString(): string {
    return this.formatToString(
      "IMEEvent",
      "type",
      "bubbles",
      "cancelable",
      "eventPhase",
      "text",
      "imeClient",
    );
  }
}
