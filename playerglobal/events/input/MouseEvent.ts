/*
 * Builds a mouse event from two tables: ARGUMENTS, what a caller can pass, and MEMBERS, which adds
 * what is set only afterwards. The constructor and, for pooled events, __init fill the members
 * through setValues. Stage coordinates are not stored but worked out from the local ones at each
 * reading.
 */
import { lazy } from "../../kernel/definitions";
import { int } from "../../kernel/numbers";
import { ObjectPool } from "../../kernel/ObjectPool";
import { register } from "../../kernel/register";
import { interactive } from "../conversions";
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

/**
 * The order of the rows is the order of the arguments after cancelable. NaN as default tells a
 * coordinate that was not given from a real 0.
 */
const ARGUMENTS = [
  ["localX", Number, Number.NaN],
  ["localY", Number, Number.NaN],
  ["relatedObject", interactive],
  ["ctrlKey", Boolean],
  ["altKey", Boolean],
  ["shiftKey", Boolean],
  ["buttonDown", Boolean],
  ["delta", int],
  ["commandKey", Boolean],
  ["controlKey", Boolean],
  ["clickCount", int, 0, "readonly"],
] as const;
/**
 * The extra rows must follow ARGUMENTS, because values are matched to rows by position.
 */
const MEMBERS = [
  ...ARGUMENTS,
  ["movementX", Number, 0],
  ["movementY", Number, 0],
  ["isRelatedObjectInaccessible", Boolean],
] as const;

/** Pooled: a listener that needs the event after its call keeps a clone. */
export class MouseEvent extends carrierOf(MEMBERS) {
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

  static {
    addMembers(MouseEvent, MEMBERS);
    const names = namesOf(ARGUMENTS);
    // The printed form adds eventPhase and the stage coordinates, which are no arguments of the
    // constructor.
    describeEvent(MouseEvent, "MouseEvent", names, ["eventPhase", ...withStagePlace(names)]);
    register(MouseEvent, "zovir.events::MouseEvent");
  }

  static override get __pool(): ObjectPool<MouseEvent> {
    return lazy(
      MouseEvent,
      "__pool",
      () => new ObjectPool<MouseEvent>(() => new MouseEvent(""), cleanEvent),
    );
  }

  constructor(
    type: string,
    bubbles = true,
    cancelable = false,
    ...values: Values<typeof ARGUMENTS>
  ) {
    super(type, bubbles, cancelable);
    // Takes MEMBERS although the values cover at most ARGUMENTS, so the last three members are set
    // up too.
    setValues(this, MEMBERS, values);
  }

  get stageX(): number {
    // Both local coordinates are needed for either axis, since a rotated object mixes them.
    return stageCoordinate(this, "x", this._localX, this._localY);
  }

  get stageY(): number {
    return stageCoordinate(this, "y", this._localX, this._localY);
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
    // A reused event passes through the same table as a new one, so arguments left out do not
    // depend on its previous use.
    setValues(this, MEMBERS, values);
    return super.__init(type, bubbles, cancelable);
  }
}
