import { Keyboard } from "../../events/Keyboard";
import { KeyboardEvent } from "../../events/KeyboardEvent";
import { TextEvent } from "../../events/TextEvent";
import { debugFlags } from "../../render/debugFlags";
import { WGLRender2D } from "../../render/WGLRender2D";
import { setPublicScope } from "../engine/dirty";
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

export function onKeyEvent(stage: Stage, source: globalThis.KeyboardEvent): void {
  if (stage.__stageKeyboardDisable) return;
  setPublicScope(1);
  const isDown = source.type === "keydown";
  // The hidden input tells of its own presses.
  if (isDown && extras.keyboard?.isFocused()) return;
  const type = isDown ? KeyboardEvent.KEY_DOWN : KeyboardEvent.KEY_UP;
  const event = makeKeyEvent(type, source);
  if (!takeDebugKey(event)) {
    if (SCROLLING.has(event._keyCode) && !isTyping(stage, source)) {
      preventScrollByKey(stage, source);
    }
    (stage.__focus ?? stage).__dispatch(event);
  }
  KeyboardEvent.__pool.release(event);
}

function makeKeyEvent(type: string, source: globalThis.KeyboardEvent): KeyboardEvent {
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

/** Text fields live in a room above; "input" are those that can be edited. */
interface MaybeText {
  readonly _type?: string;
}

/** In a text field of the program, or in one that the page has beside the stage. */
function isTyping(stage: Stage, source: globalThis.KeyboardEvent): boolean {
  if ((stage.__focus as MaybeText | null)?._type === "input") return true;
  return isInteractiveElement(source.target);
}

/** Key presses and typed text of the hidden input. */
export function onTypedEvent(stage: Stage, typed: TypedEvent): void {
  if (stage.__stageKeyboardDisable) return;
  setPublicScope(1);
  const target = stage.__focus ?? stage;
  if (typed._type === "keydown") {
    const event = makeKeyEvent(
      KeyboardEvent.KEY_DOWN,
      typed._base as unknown as globalThis.KeyboardEvent,
    );
    target.__dispatchInteractive(event);
    KeyboardEvent.__pool.release(event);
  } else if (typed._type === "textinput") {
    const event = TextEvent.__pool.get();
    event.__init(TextEvent.TEXT_INPUT, false, false, typed._text);
    event._base = typed._base;
    target.__dispatchInteractive(event);
    TextEvent.__pool.release(event);
  }
}

/** Opens the keyboard of phones for objects that need one, and closes it after them. */
export function updateKeyboard(stage: Stage): void {
  const { keyboard } = extras;
  if (keyboard === null || stage.__stageKeyboardDisable || !isDocumentFocused()) return;
  const element = document.activeElement;
  if (isInteractiveElement(element) && !stage.__body!.contains(element)) return;
  const isRequired = isKeyboardRequired(stage.__focus);
  if (isRequired === keyboard.isFocused()) return;
  if (isRequired) keyboard.show();
  else keyboard.hide();
}

function isKeyboardRequired(focus: InteractiveObject | null): boolean {
  return focus?.__isKeyboardRequired() ?? false;
}

/** While the renderer shows its debug view, all keys are for it. */
function takeDebugKey(event: KeyboardEvent): boolean {
  if (!debugFlags.renderDebug) return false;
  if (event._type === KeyboardEvent.KEY_DOWN) WGLRender2D.__onDebugKeyEvent(event);
  return true;
}
