/*
 * Defines the event for a change of focus, with the related object and the key data that belong to
 * it. The constructor converts its arguments and passes them to __init, which stores them as they
 * are. The members are plain fields, so later writes are not converted.
 */
import type { InteractiveObject } from "../../display/InteractiveObject";
import { uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { interactive, text } from "../conversions";
import { Event } from "../Event";
import { describeEvent } from "../valueEvent";

export class FocusEvent extends Event {
  static readonly FOCUS_IN = "focusIn";
  static readonly FOCUS_OUT = "focusOut";
  static readonly KEY_FOCUS_CHANGE = "keyFocusChange";
  static readonly MOUSE_FOCUS_CHANGE = "mouseFocusChange";

  direction = "none";
  isRelatedObjectInaccessible = false;
  keyCode: uint = 0;
  /** Where the focus goes to, or comes from. */
  relatedObject: InteractiveObject | null = null;
  shiftKey = false;

  static {
    // The names stand in the same order as the constructor's parameters after the first three.
    describeEvent(FocusEvent, "FocusEvent", ["relatedObject", "shiftKey", "keyCode", "direction"]);
    register(FocusEvent, "zovir.events::FocusEvent");
  }

  constructor(
    type: string,
    bubbles = true,
    cancelable = false,
    relatedObject: InteractiveObject | null = null,
    shiftKey = false,
    keyCode: uint = 0,
    direction = "none",
  ) {
    super(type, bubbles, cancelable);
    const related = interactive(relatedObject);
    // Has to follow super, after which the field initialisers set their defaults. A key code of -1
    // would be stored as 4294967295.
    this.__init(type, bubbles, cancelable, related, shiftKey, uint(keyCode), text(direction));
  }

  override __init(
    type: string,
    bubbles = true,
    cancelable = false,
    relatedObject: InteractiveObject | null = null,
    shiftKey = false,
    keyCode: uint = 0,
    direction = "none",
  ): this {
    super.__init(type, bubbles, cancelable);
    this.relatedObject = relatedObject;
    this.shiftKey = shiftKey;
    this.keyCode = keyCode;
    this.direction = direction;
    return this;
  }
}
