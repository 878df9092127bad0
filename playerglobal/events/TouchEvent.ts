/*
 * Defines the touch event with its contact data, modifier keys and position. Public members are
 * accessors that convert on write to underscored fields, while the constructor and __init fill
 * those fields directly. A pooled event is taken out, given its values by __init, dispatched and
 * released, and the clean step resets the one flag that __init does not touch. Stage coordinates
 * are not stored but worked out from the local ones and the target at each read.
 */
import type { InteractiveObject } from "../display/InteractiveObject";
import { lazy } from "../kernel/definitions";
import { int } from "../kernel/numbers";
import { ObjectPool } from "../kernel/ObjectPool";
import { register } from "../kernel/register";
import { strict } from "../kernel/typeTests";
import { ByteArray } from "../language/ByteArray";
import { anything, type Conversion, convertOnWrite, interactive, textOrNull } from "./conversions";
import { Event } from "./Event";
import { cleanEvent } from "./eventPool";
import { stageHook } from "./stageHook";
import { stageCoordinate } from "./stagePosition";

/**
 * Lets a ByteArray or null through and refuses objects of other classes.
 */
const byteArray: Conversion<ByteArray | null> = (value) => strict(value, ByteArray);

/** Pooled: a listener that needs the event after its call keeps a clone. */
export class TouchEvent extends Event {
  static readonly TOUCH_BEGIN = "touchBegin";
  static readonly TOUCH_END = "touchEnd";
  static readonly TOUCH_MOVE = "touchMove";
  static readonly TOUCH_OVER = "touchOver";
  static readonly TOUCH_OUT = "touchOut";
  static readonly TOUCH_ROLL_OVER = "touchRollOver";
  static readonly TOUCH_ROLL_OUT = "touchRollOut";
  static readonly TOUCH_TAP = "touchTap";
  static readonly PROXIMITY_BEGIN = "proximityBegin";
  static readonly PROXIMITY_END = "proximityEnd";
  static readonly PROXIMITY_MOVE = "proximityMove";
  static readonly PROXIMITY_OUT = "proximityOut";
  static readonly PROXIMITY_OVER = "proximityOver";
  static readonly PROXIMITY_ROLL_OUT = "proximityRollOut";
  static readonly PROXIMITY_ROLL_OVER = "proximityRollOver";

  /**
   * Declared for their types only: the static block puts accessors of these names on the
   * prototype. An own property of the same name on an instance would hide its accessor, and writes
   * would then skip both the conversion and the underscored field.
   */
  touchPointID!: number;
  isPrimaryTouchPoint!: boolean;
  localX!: number;
  localY!: number;
  sizeX!: number;
  sizeY!: number;
  pressure!: number;
  relatedObject!: unknown;
  ctrlKey!: boolean;
  altKey!: boolean;
  shiftKey!: boolean;
  commandKey!: boolean;
  controlKey!: boolean;
  timestamp!: number;
  touchIntent!: string | null;
  isTouchPointCanceled!: boolean;
  isRelatedObjectInaccessible!: boolean;

  _touchPointID = 0;
  _isPrimaryTouchPoint = false;
  _localX = Number.NaN;
  _localY = Number.NaN;
  _sizeX = Number.NaN;
  _sizeY = Number.NaN;
  _pressure = Number.NaN;
  _relatedObject: unknown = null;
  _ctrlKey = false;
  _altKey = false;
  _shiftKey = false;
  _commandKey = false;
  _controlKey = false;
  _timestamp = Number.NaN;
  _touchIntent: string | null = null;
  /**
   * Has no public accessor; clone hands it on, but getSamples does not read it.
   */
  _samples: ByteArray | null = null;
  _isTouchPointCanceled = false;
  _isRelatedObjectInaccessible = false;

  static {
    // Each key must match a field with an underscore in front: writing "12" to localX stores 12 in
    // _localX. After construction relatedObject takes a value of whatever class, with undefined
    // turned into null, whereas the constructor insists on an InteractiveObject or null.
    convertOnWrite(TouchEvent, {
      touchPointID: int,
      isPrimaryTouchPoint: Boolean,
      localX: Number,
      localY: Number,
      sizeX: Number,
      sizeY: Number,
      pressure: Number,
      relatedObject: anything,
      ctrlKey: Boolean,
      altKey: Boolean,
      shiftKey: Boolean,
      commandKey: Boolean,
      controlKey: Boolean,
      timestamp: Number,
      touchIntent: textOrNull,
      isTouchPointCanceled: Boolean,
      isRelatedObjectInaccessible: Boolean,
    });
    register(TouchEvent, "zovir.events::TouchEvent");
  }

  /**
   * Needed beside the inherited pool, since the events handed out must have this class's fields
   * and its __init. It has a clean step of its own for the same reason.
   */
  static override get __pool(): ObjectPool<TouchEvent> {
    return lazy(
      TouchEvent,
      "__pool",
      () => new ObjectPool<TouchEvent>(() => new TouchEvent(""), cleanTouchEvent),
    );
  }

  constructor(
    type: string,
    bubbles = true,
    cancelable = false,
    touchPointID = 0,
    isPrimaryTouchPoint = false,
    localX = Number.NaN,
    localY = Number.NaN,
    sizeX = Number.NaN,
    sizeY = Number.NaN,
    pressure = Number.NaN,
    relatedObject: InteractiveObject | null = null,
    ctrlKey = false,
    altKey = false,
    shiftKey = false,
    commandKey = false,
    controlKey = false,
    timestamp = Number.NaN,
    touchIntent: string | null = null,
    samples: ByteArray | null = null,
    isTouchPointCanceled = false,
  ) {
    // The field initialisers run as soon as super returns and would overwrite values set before
    // that, so __init has to come after it.
    super(type, bubbles, cancelable);
    // __init stores its arguments unchecked, so the touch id, the related object and the samples
    // are converted or checked here, before they reach it.
    this.__init(
      type,
      bubbles,
      cancelable,
      int(touchPointID),
      isPrimaryTouchPoint,
      localX,
      localY,
      sizeX,
      sizeY,
      pressure,
      interactive(relatedObject),
      ctrlKey,
      altKey,
      shiftKey,
      commandKey,
      controlKey,
      timestamp,
      touchIntent,
      byteArray(samples),
      isTouchPointCanceled,
    );
  }

  get stageX(): number {
    // Both local coordinates are passed for either axis, because the target maps a whole point.
    // With local 1, 2 and a target that adds 100 and 200, stageX is 101 and stageY is 202.
    return stageCoordinate(this, "x", this._localX, this._localY);
  }

  get stageY(): number {
    return stageCoordinate(this, "y", this._localX, this._localY);
  }

  /** Touches carry no samples; the buffer stays as it is. */
  getSamples(buffer: ByteArray, _append = false): number {
    // Called for its check alone: an object of another class is refused even though nothing is
    // written.
    byteArray(buffer);
    return 0;
  }

  isToolButtonDown(_index: number): boolean {
    // The answer is the same for whatever index is asked.
    return false;
  }

  /**
   * Goes through the constructor and not the pool, so the copy stays valid after the original is
   * released. The arguments must keep the constructor's order. The flag
   * isRelatedObjectInaccessible has no parameter there, so a copy starts with false.
   */
  override clone(): Event {
    return new TouchEvent(
      this.type,
      this.bubbles,
      this.cancelable,
      this.touchPointID,
      this.isPrimaryTouchPoint,
      this.localX,
      this.localY,
      this.sizeX,
      this.sizeY,
      this.pressure,
      this._relatedObject as InteractiveObject | null,
      this.ctrlKey,
      this.altKey,
      this.shiftKey,
      this.commandKey,
      this.controlKey,
      this.timestamp,
      this.touchIntent,
      this._samples,
      this.isTouchPointCanceled,
    );
  }

  /**
   * stageX and stageY are computed while printing, so the text depends on the target the event has
   * at that moment. The samples and isRelatedObjectInaccessible are left out.
   */
  override toString(): string {
    return this.formatToString(
      "TouchEvent",
      "type",
      "bubbles",
      "cancelable",
      "eventPhase",
      "touchPointID",
      "isPrimaryTouchPoint",
      "localX",
      "localY",
      "stageX",
      "stageY",
      "sizeX",
      "sizeY",
      "pressure",
      "relatedObject",
      "ctrlKey",
      "altKey",
      "shiftKey",
      "commandKey",
      "controlKey",
      "timestamp",
      "touchIntent",
      "isTouchPointCanceled",
    );
  }

  updateAfterEvent(): void {
    stageHook.current?.updateAfterEvent();
  }

  /**
   * Writes each field that has a parameter, falling back to the defaults, so nothing of an earlier
   * use shows through: after a touch with pressure 0.5, a call with only a type brings pressure
   * back to NaN. A new parameter needs the same default here as in the constructor, and its
   * assignment below.
   */
  override __init(
    type: string,
    bubbles = true,
    cancelable = false,
    touchPointID = 0,
    isPrimaryTouchPoint = false,
    localX = Number.NaN,
    localY = Number.NaN,
    sizeX = Number.NaN,
    sizeY = Number.NaN,
    pressure = Number.NaN,
    relatedObject: InteractiveObject | null = null,
    ctrlKey = false,
    altKey = false,
    shiftKey = false,
    commandKey = false,
    controlKey = false,
    timestamp = Number.NaN,
    touchIntent: string | null = null,
    samples: ByteArray | null = null,
    isTouchPointCanceled = false,
  ): this {
    super.__init(type, bubbles, cancelable);
    this._touchPointID = touchPointID;
    this._isPrimaryTouchPoint = isPrimaryTouchPoint;
    this._localX = localX;
    this._localY = localY;
    this._sizeX = sizeX;
    this._sizeY = sizeY;
    this._pressure = pressure;
    this._relatedObject = relatedObject;
    this._ctrlKey = ctrlKey;
    this._altKey = altKey;
    this._shiftKey = shiftKey;
    this._commandKey = commandKey;
    this._controlKey = controlKey;
    this._timestamp = timestamp;
    this._touchIntent = touchIntent;
    this._samples = samples;
    this._isTouchPointCanceled = isTouchPointCanceled;
    return this;
  }
}

function cleanTouchEvent(event: TouchEvent): void {
  cleanEvent(event);
  // __init has no parameter for this flag, so without the reset a reused event would carry the
  // value of its previous dispatch.
  event._isRelatedObjectInaccessible = false;
}
