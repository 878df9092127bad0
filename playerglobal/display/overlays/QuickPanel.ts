import { register } from "../../kernel/register";
import { device } from "../../kernel/system/device";
import { SoundMixer } from "../../media/SoundMixer";
import { SharedObject } from "../../services/SharedObject";
import { currentStage } from "../currentStage";
import { extras, type QuickPanel as Panel } from "../extras";
import { addPanel } from "../stage/setup";
import { hasButtonUnder } from "./hasButtonUnder";
import { type Align, placeInCorner } from "./placeInCorner";

const SIDE = 150;
const MARGIN = 12;
const LEVEL = "64";
/** Milliseconds that the box takes to grow, and the buttons to appear. */
const GROW = 200;
const FADE = 100;
/** Milliseconds from one look at what lies under the dots to the next. */
const LOOK = 250;
const GROUND = "white";
const PRESSED = "#e6e6e6";
const SAVED = "asc.panel-data";

const SPEAKER = '<path d="M4 22h12l16-14v44L16 38H4z" fill="#595959" stroke="none"/>';
/** Pictures of 60 x 60 for the two states. */
const ICONS: Readonly<Record<string, readonly [string, string]>> = {
  sound: [
    `${SPEAKER}<path d="M40 20q8 10 0 20M47 12q14 18 0 36"/>`,
    `${SPEAKER}<path d="M40 22l16 16M56 22L40 38"/>`,
  ],
  displayState: [
    '<path d="M6 22V6h16M38 6h16v16M54 38v16H38M22 54H6V38"/>',
    '<path d="M22 6v16H6M54 22H38V6M38 54V38h16M6 38h16v16"/>',
  ],
};

interface Options {
  readonly align?: Align;
  readonly buttons?: readonly unknown[];
}

interface Button {
  readonly id: string;
  readonly body: HTMLElement;
  state: number;
}

/**
 * Three dots in a corner of the stage, which open buttons for sound and full screen. They give way to
 * whatever the program has to be pressed there.
 */
export class QuickPanel implements Panel {
  static instance: QuickPanel | null = null;

  readonly align: Align;
  readonly body = document.createElement("div");
  private readonly _toggle = this._createToggle();
  private readonly _box = document.createElement("div");
  private readonly _buttons: readonly Button[];
  private readonly _listeners = new Map<string, (() => void)[]>();
  private readonly _saved = SharedObject.getLocal(SAVED);
  private _isOpen = false;
  /** Buttons that still move are not to be pressed. */
  private _movesUntil = 0;

  static {
    register(QuickPanel, "asc.panel::ASCPanel", { plain: true });
  }

  constructor({ align = "left", buttons = [] }: Options) {
    this.align = align;
    this.body.style.cssText = `position:absolute;left:0;top:0;transform-origin:0 0;z-index:${LEVEL}`;
    this.body.addEventListener("contextmenu", swallow);
    this._box.style.cssText =
      `position:absolute;left:${MARGIN}px;top:${MARGIN}px;display:flex;overflow:hidden;` +
      `border-radius:5px;background:${GROUND};box-shadow:0 0 30px rgba(0,0,0,0.5)`;
    this._buttons = buttons
      .filter((id): id is string => typeof id === "string" && Object.hasOwn(ICONS, id))
      .filter((id) => id !== "displayState" || (!device.mobile && document.fullscreenEnabled))
      .map((id) => this._createButton(id));
    this._box.append(...this._buttons.map((button) => button.body));
    this.body.append(this._toggle, this._box);
    this.close(false);
    setInterval(() => this._giveWay(), LOOK);
    if (this.getSavedState("sound") === 1) SoundMixer.__setMute(true);
    QuickPanel.instance = this;
  }

  get showed(): boolean {
    return this._isOpen;
  }

  /** Of "open", "close" and "click". */
  on(type: string, listener: () => void): void {
    this._listeners.set(type, [...(this._listeners.get(type) ?? []), listener]);
  }

  open(animated = true): void {
    for (const button of this._buttons) this._draw(button);
    this._show(true, animated);
  }

  close(animated = true): void {
    this._show(false, animated);
  }

  getSavedState(button: string): unknown {
    return (this._saved.data as Record<string, unknown>)[button];
  }

  setViewport(x: number, y: number, width: number, height: number): void {
    const pictures = this._buttons.map((button) => button.body);
    placeInCorner(this.body, pictures, this.align, x, y, width, Math.max(width, height));
  }

  private _show(isOpen: boolean, animated: boolean): void {
    this._isOpen = isOpen;
    this._movesUntil = animated ? performance.now() + GROW + FADE : 0;
    const { style } = this._box;
    // The buttons come when the box has grown, and go before it shrinks.
    const boxDelay = isOpen ? 0 : FADE;
    style.transition = animated
      ? `width ${GROW}ms ${boxDelay}ms, height ${GROW}ms ${boxDelay}ms`
      : "";
    style.width = `${isOpen ? SIDE * this._buttons.length : 0}px`;
    style.height = `${isOpen ? SIDE : 0}px`;
    for (const { body } of this._buttons) {
      body.style.transition = animated ? `opacity ${FADE}ms ${isOpen ? GROW : 0}ms` : "";
      body.style.opacity = isOpen ? "1" : "0";
      body.style.background = GROUND;
    }
    this._tell(isOpen ? "open" : "close");
  }

  private _giveWay(): boolean {
    const isFree = this._isOpen || !hasButtonUnder(this._toggle);
    this._toggle.style.visibility = isFree ? "" : "hidden";
    return !isFree;
  }

  private _tell(type: string): void {
    for (const listener of this._listeners.get(type) ?? []) listener();
  }

  private _createToggle(): HTMLElement {
    const toggle = document.createElement("div");
    toggle.style.cssText = "position:absolute;width:90px;height:144px;cursor:pointer";
    for (const top of [36, 56, 76]) {
      const dot = document.createElement("div");
      dot.style.cssText =
        `position:absolute;left:40px;top:${top}px;width:14px;height:14px;border-radius:50%;` +
        `background:${GROUND};box-shadow:0 0 6px black`;
      toggle.append(dot);
    }
    listen(toggle, PRESSES, (event) => {
      if (this._giveWay()) {
        // What has come under the dots since the last look gets the press.
        const Kind = event.constructor as typeof globalThis.Event;
        currentStage.current?._page?.canvas.dispatchEvent(new Kind(event.type, event));
        return;
      }
      this._tell("click");
      this.open();
      // The next press that is not for a button closes the panel.
      const onPress = (event: globalThis.Event): void => {
        if (this._box.contains(event.target as Node)) return;
        window.removeEventListener("pointerdown", onPress, true);
        if (this._isOpen) this.close();
      };
      setTimeout(() => window.addEventListener("pointerdown", onPress, true));
    });
    return toggle;
  }

  private _createButton(id: string): Button {
    const body = document.createElement("div");
    body.style.cssText =
      `flex:none;width:${SIDE}px;height:${SIDE}px;border-radius:5px;cursor:pointer;` +
      "display:flex;align-items:center;justify-content:center";
    const button: Button = {
      id,
      body,
      state: id === "sound" ? Number(this.getSavedState(id)) || 0 : 0,
    };
    const isReady = (): boolean => this._isOpen && performance.now() >= this._movesUntil;
    listen(body, PRESSES, () => {
      if (isReady()) body.style.background = PRESSED;
    });
    listen(body, RELEASES, () => {
      if (!isReady()) return;
      body.style.background = GROUND;
      this._press(button);
    });
    return button;
  }

  private _press(button: Button): void {
    const stage = currentStage.current;
    if (button.id === "displayState") {
      if (stage) stage.displayState = stage.displayState === "normal" ? "fullScreen" : "normal";
      this.close(false);
      return;
    }
    button.state = 1 - button.state;
    SoundMixer.__setMute(button.state === 1);
    (this._saved.data as Record<string, unknown>)[button.id] = button.state;
    this._saved.flush();
    this._draw(button);
  }

  private _draw(button: Button): void {
    const isWhole = (currentStage.current?.displayState ?? "normal") !== "normal";
    const state = button.id === "displayState" ? Number(isWhole) : button.state;
    button.body.innerHTML =
      '<svg width="60" height="60" fill="none" stroke="#595959" stroke-width="5">' +
      `${ICONS[button.id][state]}</svg>`;
  }
}

const PRESSES = ["mousedown", "touchstart"];
const RELEASES = ["mouseup", "touchend"];

/** Swallowed touches send no mouse events, and the game hears of neither. */
function listen(
  target: HTMLElement,
  types: readonly string[],
  react: (event: globalThis.Event) => void,
): void {
  for (const type of types) {
    const onEvent = (event: globalThis.Event): void => {
      swallow(event);
      react(event);
    };
    target.addEventListener(type, onEvent, { passive: false });
  }
}

function swallow(event: globalThis.Event): void {
  if (event.cancelable) event.preventDefault();
  event.stopPropagation();
}

Object.assign(globalThis.asc, { panel: { ASCPanel: QuickPanel } });
extras.panel = (params) => new QuickPanel(params as Options);
const stage = currentStage.current;
if (stage?._page) {
  addPanel(stage, stage._page);
  stage._orientation.apply(stage._page);
}
