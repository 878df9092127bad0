import { Event } from "zovir/events";
import type { Rectangle } from "zovir/geom";
import { register } from "zovir/model";

/** Tells the game where it may draw: at the start and after each resize. */
export class GamepadEvent extends Event {
  static readonly VIEWPORT = "viewport";

  static {
    register(GamepadEvent, "com.varnokware.events::GamepadEvent");
  }

  constructor(
    type: string,
    /** In pixels of the stage. */
    public data: Rectangle,
    bubbles = false,
    cancelable = false,
  ) {
    super(type, bubbles, cancelable);
  }

  override clone(): GamepadEvent {
    return new GamepadEvent(this.type, this.data, this.bubbles, this.cancelable);
  }
}
