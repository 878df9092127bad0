/*
 * Carries one touch or proximity contact from a pool to its listeners and computes its stage
 * position on demand. One table drives the accessors, the constructor, `__init`, `clone` and the
 * text, so the order of its rows is the order of the arguments. The stage position depends on the
 * event's current target and is not stored.
 */
import { lazy } from "../../kernel/definitions";
import { int, type uint } from "../../kernel/numbers";
import { ObjectPool } from "../../kernel/ObjectPool";
import { register } from "../../kernel/register";
import { strict } from "../../kernel/typeTests";
import { ByteArray } from "../../language/ByteArray";
import { anything, type Conversion, interactive, textOrNull } from "../conversions";
import { cleanEvent } from "../eventPool";
import { stageHook } from "../stageHook";
import {
  addMembers,
  carrierOf,
  describeEvent,
  namesOf,
  setValues,
  type Values,
  withStagePlace,
} from "../valueEvent";
import { stageCoordinate } from "./stagePosition";

const byteArray: Conversion<ByteArray | null> = (value) => strict(value, ByteArray);

/**
 * A row without a default converts undefined, so an omitted `ctrlKey` becomes false. Positions
 * default to not a number, which `stageCoordinate` takes as no position.
 */
const ARGUMENTS = [
  ["touchPointID", int],
  ["isPrimaryTouchPoint", Boolean],
  ["localX", Number, Number.NaN],
  ["localY", Number, Number.NaN],
  ["sizeX", Number, Number.NaN],
  ["sizeY", Number, Number.NaN],
  ["pressure", Number, Number.NaN],
  ["relatedObject", interactive],
  ["ctrlKey", Boolean],
  ["altKey", Boolean],
  ["shiftKey", Boolean],
  ["commandKey", Boolean],
  ["controlKey", Boolean],
  ["timestamp", Number, Number.NaN],
  ["touchIntent", textOrNull],
  ["samples", byteArray, null, "hidden"],
  ["isTouchPointCanceled", Boolean],
] as const;
/**
 * The added row must stay behind the arguments: values are matched by index, and none is passed
 * for it, so it starts as false.
 */
const MEMBERS = [...ARGUMENTS, ["isRelatedObjectInaccessible", Boolean]] as const;

/** Pooled: a listener that needs the event after its call keeps a clone. */
export class TouchEvent extends carrierOf(MEMBERS) {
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

  static {
    addMembers(TouchEvent, MEMBERS);
    // Only the constructor asks for more.
    addMembers(TouchEvent, [["relatedObject", anything]]);
    // `samples` has no accessor, so `clone` falls back to `_samples`; the text leaves it out.
    const names = namesOf(ARGUMENTS);
    const shown = withStagePlace(names).filter((name) => name !== "samples");
    describeEvent(TouchEvent, "TouchEvent", names, ["eventPhase", ...shown]);
    register(TouchEvent, "zovir.events::TouchEvent");
  }

  /**
   * The factory's events have an empty type until `__init` names one.
   */
  static override get __pool(): ObjectPool<TouchEvent> {
    return lazy(
      TouchEvent,
      "__pool",
      () => new ObjectPool<TouchEvent>(() => new TouchEvent(""), cleanEvent),
    );
  }

  constructor(
    type: string,
    bubbles = true,
    cancelable = false,
    ...values: Values<typeof ARGUMENTS>
  ) {
    super(type, bubbles, cancelable);
    setValues(this, MEMBERS, values);
  }

  /**
   * Both coordinates are needed for either axis, as the target may be rotated; with `localX` 10
   * and no `localY` the answer is not a number.
   */
  get stageX(): number {
    return stageCoordinate(this, "x", this._localX, this._localY);
  }

  get stageY(): number {
    return stageCoordinate(this, "y", this._localX, this._localY);
  }

  /** Touches carry no samples; the buffer stays as it is. */
  getSamples(buffer: ByteArray, _append = false): uint {
    // Called only for its type check; the result is dropped.
    byteArray(buffer);
    return 0;
  }

  isToolButtonDown(_index: int): boolean {
    return false;
  }

  updateAfterEvent(): void {
    stageHook.current?.updateAfterEvent();
  }

  override __init(
    type: string,
    bubbles = true,
    cancelable = false,
    ...values: Values<typeof ARGUMENTS>
  ): this {
    // Every row is written again, with defaults for omitted values, so nothing from the event's
    // last use stays in a member.
    setValues(this, MEMBERS, values);
    return super.__init(type, bubbles, cancelable);
  }
}
