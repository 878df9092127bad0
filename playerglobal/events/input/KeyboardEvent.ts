/*
 * Builds a keyboard event from one table, MEMBERS, which supplies the fields, their converters and
 * the order of the arguments. An event gets its values either from the constructor or, when taken
 * from the pool, from __init; both go through setValues.
 */
import { lazy } from "../../kernel/definitions";
import { uint } from "../../kernel/numbers";
import { ObjectPool } from "../../kernel/ObjectPool";
import { register } from "../../kernel/register";
import { cleanEvent } from "../eventPool";
import { stageHook } from "../stageHook";
import {
  addMembers,
  carrierOf,
  describeEvent,
  namesOf,
  setValues,
  type Values,
} from "../valueEvent";

/**
 * The order is that of the arguments after cancelable: ("keyDown", true, false, 97, 65) means
 * charCode 97 and keyCode 65. Moving a row changes every caller's meaning.
 */
const MEMBERS = [
  ["charCode", uint],
  ["keyCode", uint],
  ["keyLocation", uint],
  ["ctrlKey", Boolean],
  ["altKey", Boolean],
  ["shiftKey", Boolean],
] as const;

/** Pooled: a listener that needs the event after its call keeps a clone. */
export class KeyboardEvent extends carrierOf(MEMBERS) {
  static readonly KEY_DOWN = "keyDown";
  static readonly KEY_UP = "keyUp";

  static {
    addMembers(KeyboardEvent, MEMBERS);
    describeEvent(KeyboardEvent, "KeyboardEvent", namesOf(MEMBERS));
    register(KeyboardEvent, "zovir.events::KeyboardEvent");
  }

  static override get __pool(): ObjectPool<KeyboardEvent> {
    return lazy(
      KeyboardEvent,
      "__pool",
      () => new ObjectPool<KeyboardEvent>(() => new KeyboardEvent(""), cleanEvent),
    );
  }

  constructor(type: string, bubbles = true, cancelable = false, ...values: Values<typeof MEMBERS>) {
    super(type, bubbles, cancelable);
    setValues(this, MEMBERS, values);
  }

  updateAfterEvent(): void {
    stageHook.current?.updateAfterEvent();
  }

  override __init(
    type: string,
    bubbles = true,
    cancelable = false,
    ...values: Values<typeof MEMBERS>
  ): this {
    setValues(this, MEMBERS, values);
    return super.__init(type, bubbles, cancelable);
  }
}
