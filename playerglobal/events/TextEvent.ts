/*
 * Defines an event that carries a text, for links and for text input. The public member is an
 * accessor over the underscored field and converts on write; the constructor converts too, but
 * __init stores its argument as it comes.
 */
import { lazy } from "../kernel/definitions";
import { ObjectPool } from "../kernel/ObjectPool";
import { register } from "../kernel/register";
import { convertOnWrite, text as toText } from "./conversions";
import { Event } from "./Event";
import { cleanEvent } from "./eventPool";
import { describeEvent } from "./valueEvent";

export class TextEvent extends Event {
  static readonly LINK = "link";
  static readonly TEXT_INPUT = "textInput";

  text!: string;
  _text = "";

  static {
    convertOnWrite(TextEvent, { text: toText });
    describeEvent(TextEvent, "TextEvent", ["text"]);
    register(TextEvent, "zovir.events::TextEvent");
  }

  /**
   * Names TextEvent rather than this, so a subclass without its own getter would share this pool
   * and receive plain text events.
   */
  static override get __pool(): ObjectPool<TextEvent> {
    return lazy(
      TextEvent,
      "__pool",
      () => new ObjectPool<TextEvent>(() => new TextEvent(""), cleanEvent),
    );
  }

  constructor(type: string, bubbles = false, cancelable = false, text = "") {
    super(type, bubbles, cancelable);
    this._text = toText(text);
  }

  override __init(type: string, bubbles = false, cancelable = false, text = ""): this {
    super.__init(type, bubbles, cancelable);
    this._text = text;
    return this;
  }
}
