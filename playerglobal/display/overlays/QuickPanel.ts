import { Event } from "../../events/Event";
import { register } from "../../kernel/register";
import { device } from "../../kernel/system/device";
import { SoundMixer } from "../../media/SoundMixer";
import { SharedObject } from "../../services/SharedObject";
import { currentStage } from "../currentStage";
import { extras, type QuickPanel as Panel } from "../extras";
import { hasButtonUnder } from "./hasButtonUnder";
import { type Color, cssColor, withDefaults } from "./options";
import { type Align, placeInCorner } from "./placeInCorner";

const LEVEL = 64;
/** Milliseconds from one look at what lies under the dots to the next. */
const LOOK = 250;
const SAVED = "asc.panel-data";
/** The sound's saved state. */
const MUTED = 1;

/** Pages may give others. Sizes are in the pixels of a page that is 1920 long, times in ms. */
const CONFIG = {
  size: { panel: { width: 150, height: 150, corner: 5 }, icon: { width: 60, height: 60 } },
  margin: { panel: { x: 12, y: 12 } },
  color: {
    main: "white",
    icon: 0x595959,
    buttonSelect: 0xe6e6e6,
    shadowToggle: "black",
    shadowPanel: "rgba(0,0,0,0.5)",
  } satisfies Record<string, Color>,
  /** The box grows, then the buttons appear; a press colours their ground. */
  time: { panelShow: 200, buttonsShow: 100, buttonsSelect: 100 },
};

const SPEAKER = '<path d="M4 22h12l16-14v44L16 38H4z" fill="currentColor" stroke="none"/>';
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
  readonly zIndex?: number;
  readonly buttons?: readonly unknown[];
  readonly config?: unknown;
}

interface Button {
  readonly id: string;
  readonly body: HTMLElement;
}

/**
 * Three dots in a corner of the stage, which open buttons for sound and full screen. They give way to
 * whatever the program has to be pressed there.
 */
export class QuickPanel implements Panel {
  static instance: QuickPanel | null = null;

  readonly align: Align;
  readonly body = document.createElement("div");
  private readonly _config: typeof CONFIG;
  private readonly _toggle: HTMLElement;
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

  constructor({ align = "left", zIndex = LEVEL, buttons = [], config }: Options) {
    this.align = align;
    this._config = withDefaults(CONFIG, config);
    const { size, margin, color } = this._config;
    this.body.style.cssText = `position:absolute;left:0;top:0;transform-origin:0 0;z-index:${zIndex}`;
    this.body.addEventListener("contextmenu", swallow);
    this._toggle = this._createToggle();
    this._box.style.cssText =
      `position:absolute;left:${margin.panel.x}px;top:${margin.panel.y}px;display:flex;` +
      `overflow:hidden;border-radius:${size.panel.corner}px;background:${cssColor(color.main)};` +
      `box-shadow:0 0 30px ${cssColor(color.shadowPanel)}`;
    this._buttons = buttons
      .filter((id): id is string => typeof id === "string" && Object.hasOwn(ICONS, id))
      .filter((id) => id !== "displayState" || (!device.mobile && document.fullscreenEnabled))
      .map((id) => this._createButton(id));
    this._box.append(...this._buttons.map((button) => button.body));
    this.body.append(this._toggle, this._box);
    this.close(false);
    setInterval(() => this._giveWay(), LOOK);
    QuickPanel.instance = this;
    if (this.isMuted) this._applyMute();
  }

  get showed(): boolean {
    return this._isOpen;
  }

  /**
   * The player wants no sound of the whole page. Programs with a speaker of their own show it there, and
   * can take it back: the dots may have given way. The stage tells of each change with "muteChange".
   */
  get isMuted(): boolean {
    return this.getSavedState("sound") === MUTED;
  }
  set isMuted(value: boolean) {
    (this._saved.data as Record<string, unknown>).sound = value ? MUTED : 0;
    this._saved.flush();
    this._applyMute();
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
    const { size, color, time } = this._config;
    const [grow, fade] = animated ? [time.panelShow, time.buttonsShow] : [0, 0];
    this._isOpen = isOpen;
    this._movesUntil = performance.now() + grow + fade;
    const { style } = this._box;
    // The buttons come when the box has grown, and go before it shrinks.
    style.transition = `width ${grow}ms, height ${grow}ms`;
    style.transitionDelay = `${isOpen ? 0 : fade}ms`;
    style.width = `${isOpen ? size.panel.width * this._buttons.length : 0}px`;
    style.height = `${isOpen ? size.panel.height : 0}px`;
    for (const { body } of this._buttons) {
      const delay = isOpen ? grow : 0;
      body.style.transition = `opacity ${fade}ms ${delay}ms, background ${time.buttonsSelect}ms`;
      body.style.opacity = isOpen ? "1" : "0";
      body.style.background = cssColor(color.main);
    }
    this._tell(isOpen ? "open" : "close");
  }

  private _applyMute(): void {
    SoundMixer.__setMute(this.isMuted);
    for (const button of this._buttons) this._draw(button);
    currentStage.current?.dispatchEvent(new Event("muteChange"));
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
    const { main, shadowToggle } = this._config.color;
    const toggle = document.createElement("div");
    toggle.style.cssText = "position:absolute;width:90px;height:144px;cursor:pointer";
    for (const top of [36, 56, 76]) {
      const dot = document.createElement("div");
      dot.style.cssText =
        `position:absolute;left:40px;top:${top}px;width:14px;height:14px;border-radius:50%;` +
        `background:${cssColor(main)};box-shadow:0 0 6px ${cssColor(shadowToggle)}`;
      toggle.append(dot);
    }
    listen(toggle, PRESSES, (event) => {
      if (this._giveWay()) {
        // What has come under the dots since the last look gets the press.
        const Kind = event.constructor as typeof globalThis.Event;
        currentStage.current?._page?.canvas.dispatchEvent(new Kind(event.type, event));
        return;
      }
      this.open();
      // Listeners ask whether the panel is open.
      this._tell("click");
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
    const { size, color } = this._config;
    const { width, height, corner } = size.panel;
    const body = document.createElement("div");
    body.style.cssText =
      `flex:none;width:${width}px;height:${height}px;border-radius:${corner}px;cursor:pointer;` +
      "display:flex;align-items:center;justify-content:center";
    const button: Button = { id, body };
    const isReady = (): boolean => this._isOpen && performance.now() >= this._movesUntil;
    listen(body, PRESSES, () => {
      if (isReady()) body.style.background = cssColor(color.buttonSelect);
    });
    listen(body, RELEASES, () => {
      if (!isReady()) return;
      body.style.background = cssColor(color.main);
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
    this.isMuted = !this.isMuted;
  }

  private _draw(button: Button): void {
    const isWhole = (currentStage.current?.displayState ?? "normal") !== "normal";
    const isOn = button.id === "displayState" ? isWhole : this.isMuted;
    const { size, color } = this._config;
    button.body.style.color = cssColor(color.icon);
    button.body.innerHTML =
      `<svg width="${size.icon.width}" height="${size.icon.height}" viewBox="0 0 60 60" ` +
      `fill="none" stroke="currentColor" stroke-width="5">${ICONS[button.id][Number(isOn)]}</svg>`;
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
