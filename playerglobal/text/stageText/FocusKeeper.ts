import { Sprite } from "../../display/Sprite";
import { FocusEvent } from "../../events/input/FocusEvent";
import { Keyboard } from "../../events/input/Keyboard";
import { KeyboardEvent } from "../../events/input/KeyboardEvent";
import { register } from "../../kernel/register";

const FIRST = 2147483647;
/** The device's own keys, which the stage hears of. */
const DEVICE_KEYS: ReadonlySet<number> = new Set([Keyboard.BACK, Keyboard.MENU, Keyboard.SEARCH]);

/** Has the focus for something of the page that lies over the stage: no key takes it away. */
export class FocusKeeper extends Sprite {
  static {
    register(FocusKeeper, "zovir.__native.display::FocusKeeper");
  }

  constructor() {
    super();
    this.focusRect = false;
    this.tabIndex = -1;
    this.__tabEnabled = true;
    this.addEventListener(FocusEvent.KEY_FOCUS_CHANGE, this.onKeyFocusChange);
    this.addEventListener(KeyboardEvent.KEY_DOWN, this.onKeyDown, false, FIRST);
    this.addEventListener(KeyboardEvent.KEY_UP, this.onKeyUp, false, FIRST);
  }

  onKeyFocusChange(event: FocusEvent): void {
    event.preventDefault();
  }

  onKeyDown(event: KeyboardEvent): void {
    if (!DEVICE_KEYS.has(event.keyCode)) return;
    const goesOn = this.stage?.dispatchEvent(event.clone()) ?? false;
    event.stopImmediatePropagation();
    if (!goesOn) event.preventDefault();
  }

  onKeyUp(event: KeyboardEvent): void {
    if (!DEVICE_KEYS.has(event.keyCode)) return;
    this.stage?.dispatchEvent(event.clone());
    event.stopImmediatePropagation();
  }

  // For devices with elements of their own.
  onNativeFocusOut(): void {}
}
