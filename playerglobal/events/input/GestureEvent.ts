/*
 * Holds the phase and modifier keys of a gesture and answers each question about place with 0. The
 * constructor and convertOnWrite use the same converters, so a value is treated alike whether it
 * is passed in or assigned later. Subclasses can change the stage coordinates by overriding the
 * get methods, which the getters call.
 */
import { register } from "../../kernel/register";
import { convertOnWrite, textOrNull } from "../conversions";
import { Event } from "../Event";
import { stageHook } from "../stageHook";
import { describeEvent } from "../valueEvent";

/** For programs that send gestures themselves. Gestures have no position: every coordinate is 0. */
export class GestureEvent extends Event {
  static readonly GESTURE_TWO_FINGER_TAP = "gestureTwoFingerTap";

  /**
   * The constructor does not assign these four public members; it fills the underscored fields
   * below.
   */
  phase!: string | null;
  ctrlKey!: boolean;
  altKey!: boolean;
  shiftKey!: boolean;

  protected _phase: string | null;
  protected _ctrlKey: boolean;
  protected _altKey: boolean;
  protected _shiftKey: boolean;

  static {
    convertOnWrite(GestureEvent, {
      phase: textOrNull,
      ctrlKey: Boolean,
      altKey: Boolean,
      shiftKey: Boolean,
    });
    // The first list follows the constructor's parameters after cancelable. The second adds stageX
    // and stageY, which the constructor does not take.
    describeEvent(
      GestureEvent,
      "GestureEvent",
      ["phase", "localX", "localY", "ctrlKey", "altKey", "shiftKey"],
      ["phase", "localX", "localY", "stageX", "stageY", "ctrlKey", "altKey", "shiftKey"],
    );
    register(GestureEvent, "zovir.events::GestureEvent");
  }

  constructor(
    type: string,
    bubbles = true,
    cancelable = false,
    phase: string | null = null,
    _localX = 0,
    _localY = 0,
    ctrlKey = false,
    altKey = false,
    shiftKey = false,
  ) {
    super(type, bubbles, cancelable);
    this._phase = textOrNull(phase);
    this._ctrlKey = Boolean(ctrlKey);
    this._altKey = Boolean(altKey);
    this._shiftKey = Boolean(shiftKey);
  }

  get localX(): number {
    return 0;
  }
  /**
   * Accepts and ignores the value; without a setter the assignment would throw.
   */
  set localX(_value: number) {}

  get localY(): number {
    return 0;
  }
  set localY(_value: number) {}

  get stageX(): number {
    return this.getStageX();
  }

  get stageY(): number {
    return this.getStageY();
  }

  getStageX(): number {
    return 0;
  }

  getStageY(): number {
    return 0;
  }

  updateAfterEvent(): void {
    // Does nothing while there is no current stage.
    stageHook.current?.updateAfterEvent();
  }
}
