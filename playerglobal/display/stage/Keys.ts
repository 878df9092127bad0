import { Keyboard } from "../../events/input/Keyboard";
import { KeyboardEvent } from "../../events/input/KeyboardEvent";
import { TextEvent } from "../../events/TextEvent";
import { debugFlags } from "../../render/debugFlags";
import { WGLRender2D } from "../../render/WGLRender2D";
import { extras, type TypedEvent } from "../extras";
import type { InteractiveObject } from "../InteractiveObject";
import type { Stage } from "../Stage";
import { isDocumentFocused, isInteractiveElement } from "./pageFocus";
import { preventScrollByKey } from "./pageScroll";

/** Keys with which the page scrolls. */
const SCROLLING: ReadonlySet<number> = new Set([
  Keyboard.LEFT,
  Keyboard.RIGHT,
  Keyboard.UP,
  Keyboard.DOWN,
  Keyboard.SPACE,
]);

/** Text fields live in a room above; "input" are those that can be edited. */
interface MaybeText {
  readonly _type?: string;
}

/** The keys of the page and of the hidden input, for the object that has the focus. */
export class Keys {
  /** No event is sent. */
  isDisabled = false;
  /** The presses of the keys that are down. */
  private readonly _held = new Map<string, globalThis.KeyboardEvent>();

  constructor(private readonly _stage: Stage) {}

  handle(source: globalThis.KeyboardEvent): void {
    if (this.isDisabled) return;
    if (source.type === "keyup") {
      this._held.delete(nameOf(source));
      this._send(KeyboardEvent.KEY_UP, source);
      // While this one is down, macOS tells nobody that others come up.
      if (source.key === "Meta") this.letGo();
      return;
    }
    this._held.set(nameOf(source), source);
    // The hidden input tells of its own presses.
    if (!extras.keyboard?.isFocused()) this._send(KeyboardEvent.KEY_DOWN, source);
  }

  /** Releases all keys when the page no longer hears of them. */
  letGo(): void {
    const held = [...this._held.values()];
    this._held.clear();
    for (const source of held) this._send(KeyboardEvent.KEY_UP, source);
  }

  private _send(type: string, source: globalThis.KeyboardEvent): void {
    const event = makeEvent(type, source);
    if (!takeDebugKey(event)) {
      if (SCROLLING.has(event._keyCode) && !this._isTyping(source)) {
        preventScrollByKey(this._stage, source);
      }
      this._target.__dispatch(event);
    }
    KeyboardEvent.__pool.release(event);
  }

  private get _target(): InteractiveObject {
    return this._stage.focus ?? this._stage;
  }

  /** In a text field of the program, or in one that the page has beside the stage. */
  private _isTyping(source: globalThis.KeyboardEvent): boolean {
    if ((this._stage.focus as MaybeText | null)?._type === "input") return true;
    return isInteractiveElement(source.target);
  }

  /** Takes key presses and typed text of the hidden input. */
  handleTyped(typed: TypedEvent): void {
    if (this.isDisabled) return;
    if (typed._type === "keydown") {
      const source = typed._base as unknown as globalThis.KeyboardEvent;
      const event = makeEvent(KeyboardEvent.KEY_DOWN, source);
      this._target.__dispatchInteractive(event);
      KeyboardEvent.__pool.release(event);
    } else if (typed._type === "textinput") {
      const event = TextEvent.__pool.get();
      event.__init(TextEvent.TEXT_INPUT, false, false, typed._text);
      event._base = typed._base;
      this._target.__dispatchInteractive(event);
      TextEvent.__pool.release(event);
    }
  }

  /**
   * Opens the keyboard of phones for objects that need one, and closes it after them. Phones open it
   * only at the end of a tap, and again when the player had closed it.
   */
  updateKeyboard(afterTap = false): void {
    const { keyboard } = extras;
    if (keyboard === null || this.isDisabled || !isDocumentFocused()) return;
    if (this._stage._touches.isDown && !afterTap) return;
    const element = document.activeElement;
    if (isInteractiveElement(element) && !this._stage._page!.outer.contains(element)) return;
    const { focus } = this._stage;
    const isRequired = focus?.__isKeyboardRequired() ?? false;
    if (isRequired && afterTap) keyboard.hide();
    if (isRequired === keyboard.isFocused()) return;
    if (isRequired) keyboard.show();
    else keyboard.hide();
  }
}

/** Keys of one kind, as the two for shift, differ in their code only. */
function nameOf({ code, keyCode }: globalThis.KeyboardEvent): string {
  return code || String(keyCode);
}

function makeEvent(type: string, source: globalThis.KeyboardEvent): KeyboardEvent {
  const event = KeyboardEvent.__pool.get();
  event.__init(
    type,
    true,
    false,
    Keyboard.__getCharCode(source),
    source.keyCode,
    source.location,
    source.ctrlKey,
    source.altKey,
    source.shiftKey,
  );
  event._base = source;
  return event;
}

/** While the renderer shows its debug view, all keys are for it. */
function takeDebugKey(event: KeyboardEvent): boolean {
  if (!debugFlags.renderDebug) return false;
  if (event._type === KeyboardEvent.KEY_DOWN) WGLRender2D.__onDebugKeyEvent(event);
  return true;
}
