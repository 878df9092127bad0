/*
 * Adds scale, rotation, offset and velocity to a gesture event. The parent takes the phase, the
 * local position and the modifier keys; this class converts and keeps the rest. `clone` reads the
 * members by name and passes them on by place, so the first list given to `describeEvent` has to
 * follow the constructor's parameters.
 */
import { register } from "../../kernel/register";
import { convertOnWrite } from "../conversions";
import { describeEvent } from "../valueEvent";
import { GestureEvent } from "./GestureEvent";

export class TransformGestureEvent extends GestureEvent {
  static readonly GESTURE_ZOOM = "gestureZoom";
  static readonly GESTURE_PAN = "gesturePan";
  static readonly GESTURE_ROTATE = "gestureRotate";
  static readonly GESTURE_DIRECTIONAL_TAP = "gestureDirectionalTap";
  static readonly GESTURE_SWIPE = "gestureSwipe";

  /**
   * Declared for the compiler; the static block hands these names to `convertOnWrite`, while the
   * constructor fills the underscored fields.
   */
  scaleX!: number;
  scaleY!: number;
  rotation!: number;
  offsetX!: number;
  offsetY!: number;
  velocity!: number;

  protected _scaleX: number;
  protected _scaleY: number;
  protected _rotation: number;
  protected _offsetX: number;
  protected _offsetY: number;
  /**
   * No argument sets it, so a new event, and a clone too, starts with not a number.
   */
  protected _velocity = Number.NaN;

  static {
    convertOnWrite(TransformGestureEvent, {
      scaleX: Number,
      scaleY: Number,
      rotation: Number,
      offsetX: Number,
      offsetY: Number,
      velocity: Number,
    });
    // "args" names no member; readers of the text know the fields by their places.
    describeEvent(
      TransformGestureEvent,
      "TransformGestureEvent",
      [
        "phase",
        "localX",
        "localY",
        "scaleX",
        "scaleY",
        "rotation",
        "offsetX",
        "offsetY",
        "ctrlKey",
        "altKey",
        "shiftKey",
      ],
      [
        "phase",
        "args",
        "localX",
        "localY",
        "stageX",
        "stageY",
        "scaleX",
        "scaleY",
        "rotation",
        "offsetX",
        "offsetY",
        "ctrlKey",
        "altKey",
        "shiftKey",
      ],
    );
    register(TransformGestureEvent, "zovir.events::TransformGestureEvent");
  }

  constructor(
    type: string,
    bubbles = true,
    cancelable = false,
    phase: string | null = null,
    localX = 0,
    localY = 0,
    scaleX = 1,
    scaleY = 1,
    rotation = 0,
    offsetX = 0,
    offsetY = 0,
    ctrlKey = false,
    altKey = false,
    shiftKey = false,
  ) {
    super(type, bubbles, cancelable, phase, localX, localY, ctrlKey, altKey, shiftKey);
    // Values are converted here because writing the fields directly passes no setter: "2" becomes
    // 2.
    this._scaleX = Number(scaleX);
    this._scaleY = Number(scaleY);
    this._rotation = Number(rotation);
    this._offsetX = Number(offsetX);
    this._offsetY = Number(offsetY);
  }
}
