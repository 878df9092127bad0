/*
 * Connects a stage text with the events of focus, keys and soft keyboard. From the start the
 * object handles its own focus and soft keyboard events: it stops them and calls an onNative
 * method, which does nothing unless a subclass overrides it. addListenersForASImpl then makes a
 * dispatcher's events reach the stage text as copies, and carries a listener's veto back where the
 * table allows it.
 */
import { Event } from "../../events/Event";
import type { EventDispatcher } from "../../events/EventDispatcher";
import { FullScreenEvent } from "../../events/FullScreenEvent";
import { FocusEvent } from "../../events/input/FocusEvent";
import { KeyboardEvent } from "../../events/input/KeyboardEvent";
import { SoftKeyboardEvent } from "../../events/input/SoftKeyboardEvent";
import { register } from "../../kernel/register";
import { FocusKeeper } from "./FocusKeeper";
import type { StageText } from "./StageText";

/**
 * Select all, cut, copy and paste, when pressed with Ctrl.
 */
const CLIPBOARD_KEYS = "AXCV";

/** Whether a listener of the stage text can prevent what the event leads to. */
const forwarded: Readonly<Record<string, boolean>> = {
  [FocusEvent.FOCUS_OUT]: false,
  [FocusEvent.FOCUS_IN]: false,
  [FocusEvent.KEY_FOCUS_CHANGE]: false,
  [FocusEvent.MOUSE_FOCUS_CHANGE]: true,
  [Event.CHANGE]: false,
  [KeyboardEvent.KEY_DOWN]: true,
  [KeyboardEvent.KEY_UP]: false,
  [SoftKeyboardEvent.SOFT_KEYBOARD_ACTIVATE]: false,
  [SoftKeyboardEvent.SOFT_KEYBOARD_DEACTIVATE]: false,
  [SoftKeyboardEvent.SOFT_KEYBOARD_ACTIVATING]: true,
};

/** Stands on the stage for a stage text, and passes events on to it. */
export class StageTextImpl extends FocusKeeper {
  static {
    register(StageTextImpl, "zovir.text::StageTextImpl");
  }

  constructor() {
    super();
    this.addMyListeners();
  }

  addListenersForASImpl(stageText: StageText, dispatcher: EventDispatcher): void {
    // The object's own handler stops the event at once. Left in place, it would keep focusOut from
    // forwarding listeners added later to this same object.
    this.removeEventListener(FocusEvent.FOCUS_OUT, this.focusOutHandler);
    for (const [type, canPrevent] of Object.entries(forwarded)) {
      dispatcher.addEventListener(type, (event) => {
        // Returning before anything is stopped leaves the shortcut to the dispatcher's other
        // listeners.
        if (type === KeyboardEvent.KEY_DOWN && isClipboardKey(event as KeyboardEvent)) return;
        const copy = event.clone();
        // The copy is meant for the stage text alone, so it must not bubble even if the original
        // does.
        copy._bubbles = false;
        const goesOn = stageText.dispatchEvent(copy);
        // Listeners that come after this one on the dispatcher no longer hear the event.
        event.stopImmediatePropagation();
        // Preventing the copy of a keyDown also prevents the original, while for a keyUp it has no
        // effect.
        if (canPrevent && !goesOn) event.preventDefault();
      });
    }
  }

  addMyListeners(): void {
    this.addEventListener(FocusEvent.FOCUS_OUT, this.focusOutHandler);
    const { SOFT_KEYBOARD_ACTIVATE, SOFT_KEYBOARD_ACTIVATING, SOFT_KEYBOARD_DEACTIVATE } =
      SoftKeyboardEvent;
    this.addEventListener(SOFT_KEYBOARD_ACTIVATE, (event) => {
      event.stopImmediatePropagation();
      this.onNativeSoftKeyboardActivate();
    });
    this.addEventListener(SOFT_KEYBOARD_ACTIVATING, (event) => {
      event.stopImmediatePropagation();
      // The hook answers true to keep the keyboard from opening.
      if (this.onNativeSoftKeyboardActivating()) event.preventDefault();
    });
    this.addEventListener(SOFT_KEYBOARD_DEACTIVATE, (event: SoftKeyboardEvent) => {
      event.stopImmediatePropagation();
      this.onNativeSoftKeyboardDeactivate(event.triggerType);
    });
  }

  focusOutHandler(event: Event): void {
    event.stopImmediatePropagation();
    this.onNativeFocusOut();
  }

  addFullScreenListeners(): void {
    // Without a stage nothing is added, so this has to be called while the object is on it.
    this.stage?.addEventListener(FullScreenEvent.FULL_SCREEN, this.onFullScreenEvent);
  }

  removeFullScreenListeners(): void {
    // This, too, needs the stage: once the object has left it, the listener would stay behind.
    this.stage?.removeEventListener(FullScreenEvent.FULL_SCREEN, this.onFullScreenEvent);
  }

  onFullScreenEvent(_event: FullScreenEvent): void {
    this.onNativeDisplayStateChangeForStage();
  }

  // For devices with text inputs of their own.

  onNativeSoftKeyboardActivate(): void {}

  /**
   * False lets the activation go on.
   */
  onNativeSoftKeyboardActivating(): boolean {
    return false;
  }

  onNativeSoftKeyboardDeactivate(_triggerType: string | null): void {}

  onNativeDisplayStateChangeForStage(): void {}
}

/** The text's own commands stay with it. */
function isClipboardKey({ ctrlKey, keyCode }: KeyboardEvent): boolean {
  // Key codes of letters are those of their capitals: 67 gives "C", which counts with Ctrl and not
  // without. Shift makes no difference.
  return ctrlKey && CLIPBOARD_KEYS.includes(String.fromCharCode(keyCode));
}
