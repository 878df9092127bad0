import { NativeTextElement } from "./NativeTextElement";

type Handler<E extends globalThis.Event> = ((event: E) => void) | null;

/** What phones would do to text that they take for prose. */
const PLAIN = {
  autocomplete: "off",
  autocorrect: "off",
  autocapitalize: "off",
  spellcheck: "false",
};

/** A text input of the page. */
export class NativeInput extends NativeTextElement {
  declare readonly _text: HTMLInputElement;
  private _onKey: Handler<globalThis.KeyboardEvent> = null;
  private _onChange: Handler<globalThis.Event> = null;

  constructor() {
    super(document.createElement("input"));
    const input = this._text;
    for (const [name, value] of Object.entries(PLAIN)) input.setAttribute(name, value);
    Object.assign(input.style, { border: "none", background: "none", outline: "none" });
    for (const type of ["keydown", "keyup"] as const) {
      input.addEventListener(type, (event) => this._onKey?.(event));
    }
    // Browsers differ in which of the two comes last when text was composed.
    for (const type of ["input", "compositionend"]) {
      input.addEventListener(type, (event) => this._onChange?.(event));
    }
  }

  setKeyboardHandler(handler: Handler<globalThis.KeyboardEvent>): void {
    this._onKey = handler;
  }

  setChangeHandler(handler: Handler<globalThis.Event>): void {
    this._onChange = handler;
  }

  /** The page stays where it is. */
  setFocus(flag: boolean): void {
    if (flag) this._text.focus({ preventScroll: true });
    else this._text.blur();
  }

  isFocused(): boolean {
    return document.activeElement === this._text;
  }

  getText(): string {
    return this._text.value;
  }

  setText(text: string): void {
    this._text.value = text;
  }
}
