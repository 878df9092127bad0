import { register } from "../../kernel/register";
import { device } from "../../kernel/system/device";

export interface MenuItem {
  readonly caption: string | null;
  readonly separatorBefore: boolean;
  readonly enabled: boolean;
  readonly visible: boolean;
  readonly click?: () => void;
}

const PLACING_INTERVAL = 100;
/** From the right and the lower edge of the window, in device pixels. */
const EDGE = 12;
/** Above the quick panel and the statistics. */
const LEVEL = 128;
const TEXT = "#000000";
const NOTE = "#a1a192";
const HIGHLIGHT = "#ebebeb";

const RELEASES = ["mouseup", "touchend", "touchcancel"];
const SWALLOWED = ["touchstart", "touchend", "touchcancel", "mousedown", "mousemove"];

const element = (style: Partial<CSSStyleDeclaration>): HTMLElement => {
  const made = document.createElement("div");
  Object.assign(made.style, style);
  return made;
};

const swallow = (event: Event): void => {
  if (event.cancelable) event.preventDefault();
  event.stopImmediatePropagation();
};

type Event = globalThis.Event;

/**
 * A menu over the page, placed in the window by device pixels. Where the page is shown smaller than
 * these, the menu keeps its size.
 */
export class MenuOverlay {
  static {
    register(MenuOverlay, "asc.menu::ContextMenu", { plain: true });
  }

  private _body: HTMLElement | null = null;
  private _x = 0;
  private _y = 0;
  private _placedFor = "";
  private _timer = 0;
  /** The press that opened the menu ends over it: only what begins later may choose or close. */
  private _isArmed = false;

  get opened(): boolean {
    return this._body?.isConnected ?? false;
  }

  open(parent: HTMLElement | null, items: readonly MenuItem[] | null, x: number, y: number): void {
    this.close();
    if (!parent || !items?.length) return;
    this._body ??= this._createBody();
    this._body.replaceChildren(...items.flatMap((item) => this._createRow(item)));
    parent.append(this._body);
    this._x = Math.trunc(x);
    this._y = Math.trunc(y);
    this._placedFor = "";
    this._isArmed = false;
    this._place();
    this._timer = window.setInterval(this._place, PLACING_INTERVAL);
    window.addEventListener("pointerdown", this._arm, true);
    for (const type of RELEASES) document.addEventListener(type, this._closeOutside);
  }

  close(): void {
    if (!this.opened) return;
    this._body?.remove();
    clearInterval(this._timer);
    window.removeEventListener("pointerdown", this._arm, true);
    for (const type of RELEASES) document.removeEventListener(type, this._closeOutside);
  }

  private readonly _arm = (): void => {
    this._isArmed = true;
  };

  private readonly _closeOutside = (event: Event): void => {
    if (this._isArmed && !this._body?.contains(event.target as Node | null)) this.close();
  };

  private _createBody(): HTMLElement {
    const body = element({
      position: "fixed",
      zIndex: String(LEVEL),
      width: "max-content",
      minWidth: "250px",
      padding: "4px 0",
      boxSizing: "border-box",
      transformOrigin: "0 0",
      border: "1px solid #c8c8c8",
      background: "#ffffff",
      boxShadow: "2px 2px 6px rgba(0, 0, 0, 0.4)",
      font: `9pt ${device.font || "Arial"}`,
      cursor: "default",
      userSelect: "none",
    });
    for (const type of SWALLOWED) body.addEventListener(type, swallow, { passive: false });
    body.addEventListener("contextmenu", swallow);
    return body;
  }

  private _createRow(item: MenuItem): HTMLElement[] {
    const isActive = item.enabled && item.visible;
    const color = item.enabled ? TEXT : NOTE;
    const row = element({
      display: "flex",
      justifyContent: "space-between",
      gap: "24px",
      padding: "4px 24px",
      color,
      visibility: item.visible ? "visible" : "hidden",
    });
    const pieces = (item.caption ?? "").split("\t");
    const label = element({});
    const note = element({ color: NOTE, textAlign: "right", whiteSpace: "nowrap" });
    // Never as markup: captions may come from pages that a program shows.
    label.textContent = pieces[0];
    if (pieces.length > 1) note.textContent = pieces[pieces.length - 1];
    row.append(label, note);

    const highlight = (isOn: boolean): void => {
      row.style.background = isOn ? HIGHLIGHT : "";
      note.style.color = isOn ? color : NOTE;
    };
    // Screens may have both a mouse and touch; a touch that was swallowed sends no mouse events.
    const listen = (types: readonly string[], react: () => void): void => {
      for (const type of types) {
        row.addEventListener(
          type,
          (event) => {
            swallow(event);
            react();
          },
          { passive: false },
        );
      }
    };
    listen(["mouseenter", "touchstart"], () => highlight(isActive));
    listen(["mouseleave", "touchcancel"], () => highlight(false));
    listen(["mouseup", "touchend"], () => {
      if (!isActive || !this._isArmed) return;
      this.close();
      item.click?.();
    });
    if (!item.separatorBefore) return [row];
    return [element({ height: "1px", margin: "4px 0", background: "#d7d7d7" }), row];
  }

  private readonly _place = (): void => {
    const { _body: body } = this;
    if (!body) return;
    const ratio = window.devicePixelRatio > 0 ? window.devicePixelRatio : 1;
    // This element has the size of the window, without scroll bars.
    const { clientWidth, clientHeight } = document.scrollingElement ?? document.documentElement;
    const placedFor = `${ratio} ${clientWidth} ${clientHeight}`;
    if (placedFor === this._placedFor) return;
    this._placedFor = placedFor;
    // One pixel of the device for one of the menu: on dense screens nobody could read that.
    const scale = Math.max(1 / ratio, 1);
    body.style.maxWidth = `${(clientWidth - EDGE / ratio) / scale}px`;
    const width = body.offsetWidth * scale * ratio;
    const height = body.offsetHeight * scale * ratio;
    const left = Math.min(Math.max(this._x, 0), clientWidth * ratio - (width + EDGE));
    const top = Math.min(Math.max(this._y, 0), clientHeight * ratio - (height + EDGE));
    body.style.left = `${left / ratio}px`;
    body.style.top = `${top / ratio}px`;
    body.style.transform = `scale(${scale})`;
  };
}
