/*
 * Defines the keyboard event and the pool that recycles its instances. Public properties convert
 * what is written to them and keep it in underscored fields. Constructor and pool share `__init`,
 * which fills those fields, so a recycled event is set up just like a new one.
 */
import { lazy } from "../kernel/definitions";
import { uint } from "../kernel/numbers";
import { ObjectPool } from "../kernel/ObjectPool";
import { register } from "../kernel/register";
import { convertOnWrite } from "./conversions";
import { Event } from "./Event";
import { cleanEvent } from "./eventPool";
import { stageHook } from "./stageHook";

/** Pooled: a listener that needs the event after its call keeps a clone. */
export class KeyboardEvent extends Event {
  static readonly KEY_DOWN = "keyDown";
  static readonly KEY_UP = "keyUp";

  charCode!: number;
  keyCode!: number;
  keyLocation!: number;
  ctrlKey!: boolean;
  altKey!: boolean;
  shiftKey!: boolean;

  _charCode = 0;
  _keyCode = 0;
  _keyLocation = 0;
  _ctrlKey = false;
  _altKey = false;
  _shiftKey = false;

  static {
    convertOnWrite(KeyboardEvent, {
      charCode: uint,
      keyCode: uint,
      keyLocation: uint,
      ctrlKey: Boolean,
      altKey: Boolean,
      shiftKey: Boolean,
    });
    register(KeyboardEvent, "zovir.events::KeyboardEvent");
  }

  /**
   * Overridden so that this class has its own pool, filled with keyboard events, instead of
   * answering with the inherited one.
   */
  static override get __pool(): ObjectPool<KeyboardEvent> {
    return lazy(
      KeyboardEvent,
      "__pool",
      () => new ObjectPool<KeyboardEvent>(() => new KeyboardEvent(""), cleanEvent),
    );
  }

  constructor(
    type: string,
    bubbles = true,
    cancelable = false,
    charCode = 0,
    keyCode = 0,
    keyLocation = 0,
    ctrlKey = false,
    altKey = false,
    shiftKey = false,
  ) {
    super(type, bubbles, cancelable);
    // Field initialisers run when `super` returns and would wipe anything stored earlier, so the
    // values are set only now.
    this.__init(
      type,
      bubbles,
      cancelable,
      uint(charCode),
      uint(keyCode),
      uint(keyLocation),
      ctrlKey,
      altKey,
      shiftKey,
    );
  }

  /**
   * The copy comes from the constructor, not from the pool, so a listener can hold on to it.
   */
  override clone(): Event {
    return new KeyboardEvent(
      this.type,
      this.bubbles,
      this.cancelable,
      this.charCode,
      this.keyCode,
      this.keyLocation,
      this.ctrlKey,
      this.altKey,
      this.shiftKey,
    );
  }

  override toString(): string {
    return this.formatToString(
      "KeyboardEvent",
      "type",
      "bubbles",
      "cancelable",
      "eventPhase",
      "charCode",
      "keyCode",
      "keyLocation",
      "ctrlKey",
      "altKey",
      "shiftKey",
    );
  }

  /**
   * Does nothing while no stage hook is installed.
   */
  updateAfterEvent(): void {
    stageHook.current?.updateAfterEvent();
  }

  /**
   * Stores its arguments unconverted, so a direct caller must pass numbers that are already
   * unsigned integers. Every field of this class is assigned, which keeps a recycled event from
   * showing an earlier key or modifier.
   */
  override __init(
    type: string,
    bubbles = true,
    cancelable = false,
    charCode = 0,
    keyCode = 0,
    keyLocation = 0,
    ctrlKey = false,
    altKey = false,
    shiftKey = false,
  ): this {
    super.__init(type, bubbles, cancelable);
    this._charCode = charCode;
    this._keyCode = keyCode;
    this._keyLocation = keyLocation;
    this._ctrlKey = ctrlKey;
    this._altKey = altKey;
    this._shiftKey = shiftKey;
    return this;
  }
}
