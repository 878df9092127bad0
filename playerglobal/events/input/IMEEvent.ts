/*
 * Adds the input method's client to a text event. One converter, clientOrNull, handles the client
 * both in the constructor and on later assignment.
 */
import { register } from "../../kernel/register";
import { convertOnWrite, instanceOf } from "../conversions";
import { TextEvent } from "../TextEvent";
import { describeEvent } from "../valueEvent";

/**
 * The client's type is given by its registered name, so this module needs no import of it.
 */
const clientOrNull = instanceOf<object>("zovir.text.ime::IIMEClient");

export class IMEEvent extends TextEvent {
  static readonly IME_COMPOSITION = "imeComposition";
  static readonly IME_START_COMPOSITION = "imeStartComposition";

  imeClient!: object | null;
  protected _imeClient: object | null;

  static {
    convertOnWrite(IMEEvent, { imeClient: clientOrNull });
    // The order is that of the constructor: text, then imeClient.
    describeEvent(IMEEvent, "IMEEvent", ["text", "imeClient"]);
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
    this._imeClient = clientOrNull(imeClient);
  }
}
