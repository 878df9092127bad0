import type { InteractiveObject, Stage } from "zovir/display";
import { type Event, FocusEvent } from "zovir/events";
import { is, register } from "zovir/model";
import { ThemeBackground } from "../themes/ThemeBackground";
import { GamepadEvent } from "./GamepadEvent";

/**
 * Brings the layer's events to the game: to the focused object, as if they came from the keyboard,
 * and then to the stage.
 */
export class GamepadEventsDispatcher {
  private static _stage: Stage | null = null;
  /** The focus before and after the last change. */
  private static _oldFocus: InteractiveObject | null = null;
  private static _newFocus: InteractiveObject | null = null;

  static {
    register(GamepadEventsDispatcher, "com.varnokware.base.events::GamepadEventsDispatcher");
  }

  static setStage(stage: Stage | null): void {
    GamepadEventsDispatcher._stage = stage;
    if (stage === null) return;
    stage.scaleMode = "noScale";
    stage.align = "TL";
    stage.addEventListener(FocusEvent.MOUSE_FOCUS_CHANGE, GamepadEventsDispatcher._beforeChange);
    stage.addEventListener(FocusEvent.FOCUS_IN, GamepadEventsDispatcher._afterChange);
  }

  static sendEvent(event: Event): void {
    const stage = GamepadEventsDispatcher._stage;
    if (stage === null) return;
    if (event.type !== GamepadEvent.VIEWPORT) GamepadEventsDispatcher._returnFocus(stage);
    if (is(GamepadEventsDispatcher._newFocus, ThemeBackground)) stage.focus = null;
    const focus = stage.focus;
    if (focus !== null && focus !== stage) focus.dispatchEvent(event);
    stage.dispatchEvent(event);
  }

  /** A finger on a control takes the focus from the object that the keys are meant for. */
  private static _returnFocus(stage: Stage): void {
    const old = GamepadEventsDispatcher._oldFocus;
    if (old === null || old === GamepadEventsDispatcher._newFocus || is(old, ThemeBackground))
      return;
    stage.focus = old;
  }

  private static _beforeChange(): void {
    GamepadEventsDispatcher._oldFocus = GamepadEventsDispatcher._stage!.focus;
  }

  private static _afterChange(): void {
    GamepadEventsDispatcher._newFocus = GamepadEventsDispatcher._stage!.focus;
  }
}
