/*
 * Shows a question with buttons on a layer over the page and keeps it fitted to the window. `show`
 * makes the layer, lays it out and listens for resizes; `hide` undoes this, and the layer's
 * presence is what marks the dialog as shown. `layOut` rebuilds the whole panel each time from one
 * of two tables of proportions, so nothing inside the panel outlives a resize.
 */
import { svgResource } from "../core/resources";
import { rootLayer } from "../core/screen/rootLayer";
import { say } from "../core/texts";

/**
 * `text` is put through `say` before it is shown, and `art` names a drawing in the `ExitWnd`
 * folder.
 */
interface DialogButton {
  readonly text: string;
  readonly color: string;
  readonly art: string;
  press(): void;
}

/** Parts of the panel's width or height, sideways and upright. */
const SIDEWAYS = {
  panel: { width: 0.4, ratio: 0.625 },
  message: { width: 0.71875, height: 0.285, top: 0.15 },
  button: { width: 0.28125, height: 0.1825, font: 0.09125, line: 0.165 },
};
/**
 * The panel is square here, so parts of its width and of its height are the same length.
 */
const UPRIGHT = {
  panel: { width: 2200 / 4500, ratio: 1 },
  message: { width: 1850 / 2200, height: 0.25, top: 270 / 2200 },
  button: { width: 960 / 2200, height: 400 / 2200, font: 200 / 2200, line: 0.175 },
};

const percent = (part: number): string => `${part * 100}%`;

/**
 * A question in the middle of the page, over everything, with one or two buttons: side by side on a
 * wide page, and stacked on a tall one.
 */
export class Dialog {
  private layer: HTMLElement | undefined;
  /**
   * A field, not a method, so that adding and removing the listener name the same function.
   */
  private readonly fit = (): void => this.layOut();

  /** The size of the message's letters, as a part of the panel's height. */
  constructor(
    private readonly message: string,
    private readonly font: { readonly sideways: number; readonly upright: number },
    private readonly buttons: readonly DialogButton[],
  ) {}

  get isShown(): boolean {
    return this.layer !== undefined;
  }

  show(): void {
    // A second call changes nothing, which keeps one layer and one listener.
    if (this.layer) return;
    this.layer = box({ width: "100%", height: "100%", top: "0px", left: "0px" });
    this.layer.id = "screen";
    this.layer.style.pointerEvents = "auto";
    // Laid out before it joins the page, so it never appears empty.
    this.layOut();
    rootLayer.addChild(this.layer);
    window.addEventListener("resize", this.fit);
  }

  hide(): void {
    rootLayer.removeChild(this.layer);
    this.layer = undefined;
    window.removeEventListener("resize", this.fit);
  }

  private layOut(): void {
    let [width, height] = [window.innerWidth, window.innerHeight];
    const host = rootLayer.getHostSize();
    // A phone that is being turned may still tell the window's old shape.
    if (host.width > host.height && width < height) [width, height] = [height, width];
    // A square window counts as upright.
    const sideways = width > height;
    const { panel, message, button } = sideways ? SIDEWAYS : UPRIGHT;
    // Both sizes follow from the width alone: a window of 1000 by 600 gives a panel of 400 by 250,
    // placed at left 300 and top 175.
    const panelWidth = width * panel.width;
    const panelHeight = panelWidth * panel.ratio;
    const frame = box({
      width: `${panelWidth}px`,
      height: `${panelHeight}px`,
      left: `${(width - panelWidth) / 2}px`,
      top: `${(height - panelHeight) / 2}px`,
      // Letters inside are measured in heights of the panel.
      font: `${panelHeight}px sans-serif`,
      textAlign: "center",
    });
    frame.append(art(sideways ? "panel_hor" : "panel_vert"));
    const words = box({
      width: percent(message.width),
      height: percent(message.height),
      top: percent(message.top),
      left: percent((1 - message.width) / 2),
      fontSize: `${sideways ? this.font.sideways : this.font.upright}em`,
      lineHeight: "1.15",
      color: "#585858",
    });
    words.textContent = say(this.message);
    frame.append(words);
    const count = this.buttons.length;
    // The free width is shared evenly around the buttons. Two sideways buttons leave (1 - 0.5625)
    // / 3, about 0.146, so they start at about 0.146 and 0.573; a single one starts at about
    // 0.359, in the middle.
    const gap = (1 - count * button.width) / (count + 1);
    for (const [i, { text, color, art: picture, press }] of this.buttons.entries()) {
      // Upright buttons stack from the bottom: the last lies at about 0.727 of the height, and one
      // before it 0.25 higher, at about 0.477.
      const place = box({
        width: percent(button.width),
        height: percent(button.height),
        left: percent(sideways ? gap + i * (gap + button.width) : (1 - button.width) / 2),
        top: percent(sideways ? 0.6 : 1600 / 2200 - 0.25 * (count - 1 - i)),
        cursor: "pointer",
      });
      // The line height counts in letter sizes, so dividing by the font makes the line
      // `button.line` of the panel's height: sideways 0.165, a little less than the button's
      // 0.1825.
      const label = box({
        width: "100%",
        fontSize: `${button.font}em`,
        lineHeight: String(button.line / button.font),
        color,
      });
      label.textContent = say(text);
      place.setAttribute("role", "button");
      place.append(art(picture), label);
      // `press` was taken out of its button object and is called without it, so it must not rely
      // on `this`.
      place.addEventListener("click", press);
      frame.append(place);
    }
    // The old panel goes together with its click listeners, so presses do not add up over resizes.
    this.layer?.replaceChildren(frame);
  }
}

function box(style: Partial<CSSStyleDeclaration>): HTMLElement {
  const element = document.createElement("div");
  // `style` comes second, so a caller could replace the position.
  Object.assign(element.style, { position: "absolute", ...style });
  return element;
}

function art(name: string): SVGSVGElement {
  const drawing = svgResource(`ExitWnd/${name}.svg`);
  // Lets the drawing stretch to its box, whose proportions may differ from its own.
  drawing.setAttribute("preserveAspectRatio", "none");
  Object.assign(drawing.style, {
    position: "absolute",
    left: "0px",
    width: "100%",
    height: "100%",
  });
  return drawing;
}
