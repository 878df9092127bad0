import { Event } from "zovir/events";
import { register } from "zovir/model";

/** What the parts of the layer tell each other. */
export class EventsInternal<T = null> extends Event {
  /** The geometry has changed. */
  static readonly UPDATE_GAMEDATA = "update_gamedata";
  /** A button of the control is in a new state. */
  static readonly CONTROL_UPDATE = "control_update";
  /** The control was enabled or disabled, shown or hidden. */
  static readonly CONTROL_STATE_CHANGE = "control_state_change";
  /** The control sends another key. */
  static readonly CONTROL_BUTTON_KEY_CHANGE = "control_button_key_change";

  static {
    register(EventsInternal, "com.varnokware.base.events::EventsInternal");
  }

  constructor(
    type: string,
    public result: T | null = null,
    bubbles = false,
    cancelable = false,
  ) {
    super(type, bubbles, cancelable);
  }

  override clone(): EventsInternal<T> {
    return new EventsInternal(this.type, this.result, this.bubbles, this.cancelable);
  }
}
