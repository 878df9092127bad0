import { EventDispatcher } from "../../events/EventDispatcher";
import { register } from "../../kernel/register";

/**
 * [Event(name="preparing", type="zovir.events.Event")]
 * [Event(name="displaying", type="zovir.events.Event")]
 * [Event(name="select", type="zovir.events.Event")]
 */
export class NativeMenu extends EventDispatcher {
  static {
    register(NativeMenu, "zovir.display::NativeMenu");
  }
}

export class NativeMenuItem extends EventDispatcher {
  static {
    register(NativeMenuItem, "zovir.display::NativeMenuItem");
  }

  /** Items of desktop menus keep neither: there are no such menus in a page. */
  constructor(_label = "", _isSeparator = false) {
    super();
  }
}
