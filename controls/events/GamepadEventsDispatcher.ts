import type { Stage } from "zovir/display";
import type { Event } from "zovir/events";
import { register } from "zovir/model";

/**
 * Brings the layer's events to the game: to the focused object, as if they came from the keyboard,
 * and then to the stage.
 */
export class GamepadEventsDispatcher {
  private static _stage: Stage | null = null;

  static {
    register(GamepadEventsDispatcher, "com.varnokware.base.events::GamepadEventsDispatcher");
  }

  /** From then on the stage has the size of the page. */
  static setStage(stage: Stage): void {
    GamepadEventsDispatcher._stage = stage;
    stage.scaleMode = "noScale";
    stage.align = "TL";
  }

  static sendEvent(event: Event): void {
    const stage = GamepadEventsDispatcher._stage;
    if (stage === null) return;
    const { focus } = stage;
    if (focus !== null && focus !== stage) focus.dispatchEvent(event);
    stage.dispatchEvent(event);
  }
}
