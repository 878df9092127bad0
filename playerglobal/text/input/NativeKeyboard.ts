import { currentStage } from "../../display/currentStage";
import { measure } from "../../display/engine/bounds";
import { extras } from "../../display/extras";
import { Rectangle } from "../../display/geometry/Rectangle";
import { isInteractiveElement } from "../../display/stage/pageFocus";
import { Event } from "../../events/Event";
import { EventDispatcher } from "../../events/EventDispatcher";
import { Keyboard } from "../../events/input/Keyboard";
import { register } from "../../kernel/register";
import { Capabilities } from "../../services/Capabilities";
import { REDO, UNDO } from "../field/editing";
import { TextField } from "../field/TextField";
import { NativeInput } from "./NativeInput";
import { NativeKeyboardEvent } from "./NativeKeyboardEvent";

/** Phones enlarge the page for inputs with smaller letters, in pixels of the page. */
const LEAST_FONT_SIZE = 16;
/**
 * Always stands in the input. Keyboards of phones that find nothing to erase may keep the press to
 * themselves, and others tell only of what is gone: losing it is a press of Backspace.
 */
const ERASABLE = "\u200b";
/** The input's own caret stays behind that. */
const CARET_KEYS = new Set(
  "Backspace Delete ArrowLeft ArrowRight ArrowUp ArrowDown Home End".split(" "),
);
/** Of keys whose press belongs to an input method. */
const COMPOSING_KEY = 229;
/** Between what is typed in and the keyboard of a phone, in pixels of the page. */
const ROOM_ABOVE_KEYBOARD = 8;
/** What takes less of the window's height is a bar of the browser. */
const LEAST_KEYBOARD = 120;
const UNMOVED = "0px";

const bounds = new Rectangle();

/** The hidden input of the page. While it has the focus, phones show their keyboard. */
export class NativeKeyboard extends EventDispatcher {
  static _instance: NativeKeyboard | null = null;

  _nativeInput!: NativeInput;
  /** Shows what is being composed. */
  private _composer!: TextField | null;

  static {
    register(NativeKeyboard, "zovir.__native.text::NativeKeyboard");
  }

  static getInstance(): NativeKeyboard {
    NativeKeyboard._instance ??= new NativeKeyboard();
    return NativeKeyboard._instance;
  }

  constructor() {
    super();
    this._composer = null;
    this._nativeInput = new NativeInput();
    this._nativeInput.setTransform(0, 0, 0, 0, 0, 0);
    const update = (): void => this.__updateTransform();
    window.addEventListener("scroll", update);
    const { _text: input } = this._nativeInput;
    input.addEventListener("focus", () => this._clear());
    input.addEventListener("blur", () => {
      // Browsers offer to keep what is left in an input for passwords.
      this._nativeInput.setText("");
      update();
    });
    this.__connect();
  }

  show(): void {
    this.__connect();
    const input = this._nativeInput;
    const size = LEAST_FONT_SIZE * Capabilities.__getPixelAspectRatio();
    input.setTextFormat("Times", size, 0, false, false, false, "left", 0, 0, 0, 0);
    this._hidePassword();
    input.setFocus(true);
    this.__updateTransform();
  }

  hide(): void {
    this._nativeInput.setFocus(false);
  }

  isFocused(): boolean {
    return this._nativeInput.isFocused();
  }

  /** Called in every frame: where the input is matters only while it is in use. */
  __updateTransform(): void {
    const stage = currentStage.current;
    const page = stage?._page;
    if (!stage || !page) return;
    const target = this.isFocused() ? stage.focus : null;
    // In full screen, browsers hold the outer element in its place.
    const { style } = page.inner;
    if (target === null) {
      if (style.top !== UNMOVED) style.top = UNMOVED;
      return;
    }
    this._hidePassword();
    const ratio = Capabilities.__getPixelAspectRatio();
    const { width, height } = page.canvas;
    measure(target.__internal, target.__internal.__getRenderTransform(), bounds);
    const x = Math.min(Math.max(bounds.x, 0), width);
    const y = Math.min(Math.max(bounds.y, 0), height);
    this._nativeInput.setTransform(0, 0, 0, 0, x, y);
    // The keyboard of a phone lies over the page, which moves up to show what is typed in.
    const edge = page.canvas.getBoundingClientRect().top;
    const right = Math.min(bounds.x + bounds.width, width);
    const bottom = Math.min(bounds.y + bounds.height, height);
    const { angle } = stage._orientation;
    const turned = angle === 90 ? [x, right] : [width - right, width - x];
    const [from, to] = angle === 0 ? [y, bottom] : turned;
    const hidden = hiddenPart(edge + from / ratio, edge + to / ratio);
    const shift = Math.round(Number.parseFloat(style.top) - hidden);
    const top = shift < 0 ? `${shift}px` : UNMOVED;
    if (top !== style.top) style.top = top;
  }

  __onNativeKeyboard(source: globalThis.KeyboardEvent): void {
    if (source.type !== "keydown" || source.isComposing || source.keyCode === COMPOSING_KEY) return;
    if (CARET_KEYS.has(source.key)) source.preventDefault();
    this._tell(NativeKeyboardEvent.KEY_DOWN, source, "");
  }

  /** Composed text is handed over when it is finished, all other text at once. */
  __onNativeChange(source: globalThis.Event): void {
    const content = this._nativeInput.getText();
    const text = content.replaceAll(ERASABLE, "");
    if ((source as InputEvent).isComposing && source.type !== "compositionend") {
      this._composer ??= focusedField();
      this._composer?.__compose(text);
      return;
    }
    const composer = this._composer;
    this._composer = null;
    this._clear();
    // The browser can only bring back what was handed over before.
    if ((source as InputEvent).inputType?.startsWith("history")) return;
    // The focus has moved on: what was composed stays as it was shown.
    if (composer !== null && composer !== focusedField()) return;
    composer?.__compose("");
    if (text !== "") this._tell(NativeKeyboardEvent.TEXT_INPUT, source, text);
    else if (content === "" && composer === null) {
      const press = { key: "Backspace", code: "Backspace", keyCode: Keyboard.BACKSPACE };
      const key = new globalThis.KeyboardEvent("keydown", press);
      this._tell(NativeKeyboardEvent.KEY_DOWN, key, "");
    }
  }

  /** Phones remember the words of other inputs. */
  private _hidePassword(): void {
    const { _text: input } = this._nativeInput;
    const type = focusedField()?._displayAsPassword ? "password" : "text";
    if (input.type !== type) input.type = type;
  }

  /** The caret goes to the end of a text that is new. */
  private _clear(): void {
    this._nativeInput.setText("");
    this._nativeInput.setText(ERASABLE);
  }

  /** Before there is a stage, there is no place for the input. */
  __connect(): void {
    const inner = currentStage.current?._page?.inner;
    const input = this._nativeInput;
    if (!inner || inner.contains(input.body)) return;
    inner.append(input.body);
    input.setKeyboardHandler((event) => this.__onNativeKeyboard(event));
    input.setChangeHandler((event) => this.__onNativeChange(event));
    // Also for texts that can be selected but not edited, which do not use the input.
    for (const type of CLIPBOARD_COMMANDS) document.addEventListener(type, sendCommand);
    document.addEventListener("keydown", sendShortcut);
    // What is being composed belongs to where the caret was before the press.
    window.addEventListener("pointerdown", () => this._finish(), true);
  }

  private _finish(): void {
    if (this._composer === null) return;
    this.hide();
    this._nativeInput.setFocus(true);
  }

  __disconnect(): void {
    const input = this._nativeInput;
    if (!input.body.isConnected) return;
    input.body.remove();
    input.setKeyboardHandler(null);
    input.setChangeHandler(null);
    for (const type of CLIPBOARD_COMMANDS) document.removeEventListener(type, sendCommand);
    document.removeEventListener("keydown", sendShortcut);
  }

  private _tell(type: string, source: globalThis.Event, text: string): void {
    const event = new NativeKeyboardEvent(type, false, false, text);
    event._base = source;
    this.dispatchEvent(event);
  }
}

const CLIPBOARD_COMMANDS = [Event.COPY, Event.CUT, Event.PASTE];

function focusedField(): TextField | null {
  const target = currentStage.current?.focus;
  return target instanceof TextField ? target : null;
}

/** Commands of the page are for the field that has the focus, unless the page has one of its own. */
function sendCommand(source: globalThis.Event, type = source.type): void {
  const field = focusedField();
  const isHidden = NativeKeyboard.getInstance().isFocused();
  if (field === null || !(isHidden || !isInteractiveElement(source.target))) return;
  const command = new Event(type);
  command._base = source;
  field.__dispatchInteractive(command);
  source.preventDefault();
}

/** By letter; with Shift, by the capital. */
const SHORTCUTS: Readonly<Record<string, string>> = {
  a: Event.SELECT_ALL,
  z: UNDO,
  Z: REDO,
  y: REDO,
};

function sendShortcut(source: globalThis.KeyboardEvent): void {
  const { ctrlKey, metaKey, altKey, shiftKey, key } = source;
  if (!(ctrlKey || metaKey) || altKey) return;
  const command = SHORTCUTS[shiftKey ? key.toUpperCase() : key.toLowerCase()];
  if (command !== undefined) sendCommand(source, command);
}

/**
 * How much of the field lies under the keyboard of a phone, in pixels of the page: less than nothing
 * when there is room left, and the least number without a keyboard.
 */
function hiddenPart(top: number, bottom: number): number {
  const view = window.visualViewport;
  if (!view || window.innerHeight - view.height * view.scale < LEAST_KEYBOARD) {
    return Number.NEGATIVE_INFINITY;
  }
  const under = bottom + ROOM_ABOVE_KEYBOARD - view.offsetTop - view.height;
  return Math.min(under, top - view.offsetTop);
}

extras.keyboard = NativeKeyboard.getInstance();
