/*
 * Defines the mouse event and the pool that recycles its instances. Public properties convert on
 * write and keep their values in underscored fields, which `__init` fills for new and recycled
 * events alike. Only local coordinates are stored; stage coordinates are worked out from them on
 * each read. Three further fields lie outside `__init` and are cleared by the pool's own cleaning
 * function.
 */
import type { InteractiveObject } from "../display/InteractiveObject";
import { lazy } from "../kernel/definitions";
import { int } from "../kernel/numbers";
import { ObjectPool } from "../kernel/ObjectPool";
import { register } from "../kernel/register";
import { convertOnWrite, interactive } from "./conversions";
import { Event } from "./Event";
import { cleanEvent } from "./eventPool";
import { stageHook } from "./stageHook";
import { stageCoordinate } from "./stagePosition";

/** Pooled: a listener that needs the event after its call keeps a clone. */
export class MouseEvent extends Event {
  static readonly CLICK = "click";
  static readonly DOUBLE_CLICK = "doubleClick";
  static readonly MOUSE_DOWN = "mouseDown";
  static readonly MOUSE_MOVE = "mouseMove";
  static readonly MOUSE_OUT = "mouseOut";
  static readonly MOUSE_OVER = "mouseOver";
  static readonly MOUSE_UP = "mouseUp";
  static readonly RELEASE_OUTSIDE = "releaseOutside";
  static readonly MOUSE_WHEEL = "mouseWheel";
  static readonly ROLL_OUT = "rollOut";
  static readonly ROLL_OVER = "rollOver";
  static readonly MIDDLE_CLICK = "middleClick";
  static readonly MIDDLE_MOUSE_DOWN = "middleMouseDown";
  static readonly MIDDLE_MOUSE_UP = "middleMouseUp";
  static readonly RIGHT_CLICK = "rightClick";
  static readonly RIGHT_MOUSE_DOWN = "rightMouseDown";
  static readonly RIGHT_MOUSE_UP = "rightMouseUp";
  static readonly CONTEXT_MENU = "contextMenu";

  localX!: number;
  localY!: number;
  relatedObject!: InteractiveObject | null;
  ctrlKey!: boolean;
  altKey!: boolean;
  shiftKey!: boolean;
  buttonDown!: boolean;
  delta!: number;
  commandKey!: boolean;
  controlKey!: boolean;
  movementX!: number;
  movementY!: number;
  isRelatedObjectInaccessible!: boolean;

  /**
   * NaN marks a coordinate that was not given, since 0 is a valid position.
   */
  _localX = Number.NaN;
  _localY = Number.NaN;
  _relatedObject: InteractiveObject | null = null;
  _ctrlKey = false;
  _altKey = false;
  _shiftKey = false;
  _buttonDown = false;
  _delta = 0;
  _commandKey = false;
  _controlKey = false;
  _clickCount = 0;
  /**
   * Neither the constructor nor `__init` takes the movement, so it has to be set on a finished
   * event.
   */
  _movementX = 0;
  _movementY = 0;
  _isRelatedObjectInaccessible = false;

  static {
    convertOnWrite(MouseEvent, {
      localX: Number,
      localY: Number,
      relatedObject: interactive,
      ctrlKey: Boolean,
      altKey: Boolean,
      shiftKey: Boolean,
      buttonDown: Boolean,
      delta: int,
      commandKey: Boolean,
      controlKey: Boolean,
      movementX: Number,
      movementY: Number,
      isRelatedObjectInaccessible: Boolean,
    });
    register(MouseEvent, "zovir.events::MouseEvent");
  }

  /**
   * The pool needs its own cleaning function here, because `cleanEvent` knows nothing of the
   * fields that `__init` leaves alone.
   */
  static override get __pool(): ObjectPool<MouseEvent> {
    return lazy(
      MouseEvent,
      "__pool",
      () => new ObjectPool<MouseEvent>(() => new MouseEvent(""), cleanMouseEvent),
    );
  }

  constructor(
    type: string,
    bubbles = true,
    cancelable = false,
    localX = Number.NaN,
    localY = Number.NaN,
    relatedObject: InteractiveObject | null = null,
    ctrlKey = false,
    altKey = false,
    shiftKey = false,
    buttonDown = false,
    delta = 0,
    commandKey = false,
    controlKey = false,
    clickCount = 0,
  ) {
    super(type, bubbles, cancelable);
    // Called after `super`, since the field initialisers run at that moment and would overwrite
    // values stored before. The related object and the two counts are converted here because
    // `__init` writes past the converting properties.
    this.__init(
      type,
      bubbles,
      cancelable,
      localX,
      localY,
      interactive(relatedObject),
      ctrlKey,
      altKey,
      shiftKey,
      buttonDown,
      int(delta),
      commandKey,
      controlKey,
      int(clickCount),
    );
  }

  /**
   * The count has no setter and isn't among the converted properties, so listeners can read but
   * not change it.
   */
  get clickCount(): number {
    return this._clickCount;
  }

  get stageX(): number {
    // Nothing is cached, so a write to `localX` shows in the next read. Both local coordinates are
    // passed for one axis, because under a rotation the stage x depends on the local y as well.
    return stageCoordinate(this, "x", this._localX, this._localY);
  }

  get stageY(): number {
    return stageCoordinate(this, "y", this._localX, this._localY);
  }

  /**
   * Goes through the public constructor and takes nothing from the pool, so the copy isn't
   * recycled with the original.
   */
  override clone(): Event {
    return new MouseEvent(
      this.type,
      this.bubbles,
      this.cancelable,
      this.localX,
      this.localY,
      this.relatedObject,
      this.ctrlKey,
      this.altKey,
      this.shiftKey,
      this.buttonDown,
      this.delta,
      this.commandKey,
      this.controlKey,
      this.clickCount,
    );
  }

  /**
   * `stageX` and `stageY` are getters, so printing an event computes its stage position at that
   * moment.
   */
  override toString(): string {
    return this.formatToString(
      "MouseEvent",
      "type",
      "bubbles",
      "cancelable",
      "eventPhase",
      "localX",
      "localY",
      "stageX",
      "stageY",
      "relatedObject",
      "ctrlKey",
      "altKey",
      "shiftKey",
      "buttonDown",
      "delta",
      "commandKey",
      "controlKey",
      "clickCount",
    );
  }

  /**
   * Without an installed stage hook the call has no effect.
   */
  updateAfterEvent(): void {
    stageHook.current?.updateAfterEvent();
  }

  /**
   * Arguments are stored as they come, so a direct caller passes converted values. Omitted ones
   * fall back to their defaults: a recycled event set up with a type alone has NaN coordinates, no
   * related object and a click count of 0.
   */
  override __init(
    type: string,
    bubbles = true,
    cancelable = false,
    localX = Number.NaN,
    localY = Number.NaN,
    relatedObject: InteractiveObject | null = null,
    ctrlKey = false,
    altKey = false,
    shiftKey = false,
    buttonDown = false,
    delta = 0,
    commandKey = false,
    controlKey = false,
    clickCount = 0,
  ): this {
    super.__init(type, bubbles, cancelable);
    this._localX = localX;
    this._localY = localY;
    this._relatedObject = relatedObject;
    this._ctrlKey = ctrlKey;
    this._altKey = altKey;
    this._shiftKey = shiftKey;
    this._buttonDown = buttonDown;
    this._delta = delta;
    this._commandKey = commandKey;
    this._controlKey = controlKey;
    this._clickCount = clickCount;
    return this;
  }
}

/**
 * Without these resets, an event that was recycled after a movement of 12 would still report 12 on
 * its next use, as `__init` doesn't touch the field.
 */
function cleanMouseEvent(event: MouseEvent): void {
  cleanEvent(event);
  event._movementX = 0;
  event._movementY = 0;
  event._isRelatedObjectInaccessible = false;
}
