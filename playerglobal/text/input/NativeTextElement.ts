import { CSSColor } from "../../kernel/utils/CSSColor";
import { Capabilities } from "../../services/Capabilities";

/** The height of a line, as a share of the font's size. */
const LINE_HEIGHT = 1.185;

/** How wide the page's scroll bars are. */
function measureScrollBar(): number {
  const probe = document.createElement("div");
  probe.style.cssText = "position:absolute;overflow:scroll;width:99px;height:99px";
  document.documentElement.append(probe);
  const width = probe.offsetWidth - probe.clientWidth;
  probe.remove();
  return width;
}

/** Text of the page, laid over the stage. Lengths are in pixels of the display. */
export class NativeTextElement {
  readonly body = document.createElement("div");
  readonly SCROLL_SHIFT = measureScrollBar();
  _width = 100;
  _height = 100;
  _lineHeight = 0;
  private _transform = "";

  constructor(readonly _text: HTMLElement) {
    const { body } = this;
    body.style.cssText =
      "position:absolute;left:0;top:0;overflow:hidden;transform-origin:left top;margin:0";
    _text.style.cssText =
      "position:relative;overflow:scroll;box-sizing:border-box;padding:0;white-space:pre-wrap";
    // Its scroll bars lie outside of what is seen, and stay there.
    body.addEventListener("scroll", () => body.scrollTo(0, 0));
    body.append(_text);
    this.setTransform(1, 0, 0, 1, 0, 0);
    this.setSelectable(true);
    this.setTextFormat("Times", 12, 0, false, false, false, "left", 0, 0, 0, 0);
    this.setSize(100, 100);
  }

  setTransform(a: number, b: number, c: number, d: number, tx: number, ty: number): void {
    const ratio = Capabilities.__getPixelAspectRatio();
    const transform = `matrix(${[a, b, c, d, tx / ratio, ty / ratio]})`;
    if (transform === this._transform) return;
    this._transform = transform;
    this.body.style.transform = transform;
  }

  setTextFormat(
    family: string,
    size: number,
    color: number,
    bold: boolean,
    italic: boolean,
    underline: boolean,
    align: string,
    leftMargin: number,
    rightMargin: number,
    _indent: number,
    leading: number,
  ): void {
    const ratio = Capabilities.__getPixelAspectRatio();
    this._lineHeight = Math.ceil(LINE_HEIGHT * Math.trunc(size)) + leading;
    Object.assign(this._text.style, {
      font: `${bold ? "bold " : ""}${italic ? "italic " : ""}${size / ratio}px ${family}`,
      color: CSSColor.hexToString(color & 0xffffff),
      textDecoration: underline ? "underline" : "none",
      textAlign: align,
      marginLeft: `${leftMargin / ratio}px`,
      marginRight: `${rightMargin / ratio}px`,
      textIndent: "0",
      lineHeight: `${this._lineHeight / ratio}px`,
    });
  }

  /** An input inside of a page that cannot be selected takes no keys on some phones, unless it says so. */
  setSelectable(flag: boolean): void {
    const value = flag ? "text" : "none";
    this._text.style.userSelect = value;
    this._text.style.setProperty("-webkit-user-select", value);
  }

  setSize(width: number, height: number): void {
    this._width = width;
    this._height = height;
    const ratio = Capabilities.__getPixelAspectRatio();
    const shift = this.SCROLL_SHIFT / ratio;
    const size = { width: `${width / ratio + shift}px`, height: `${height / ratio + shift}px` };
    Object.assign(this.body.style, size);
    Object.assign(this._text.style, size, { left: `${shift}px`, top: `${shift}px` });
  }
}
