import { bus } from "../core/emitter";
import { SdkEvent } from "../core/events";
import { svgResource } from "../core/resources";
import { rootLayer } from "../core/screen/rootLayer";
import { Splash } from "../core/screen/Splash";
import { say } from "../core/texts";

const FADE = 300;
const WHOLE = { position: "absolute", left: "0px", top: "0px", width: "100%", height: "100%" };

/** What covers the game while an ad is sought and shown. Hidden, it takes no touch. */
class Overlay {
  /** Where networks put what they show. */
  readonly layer = document.createElement("div");
  gameStarted = false;
  readonly video = document.createElement("video");
  private root: HTMLElement | undefined;
  private readonly backdrop = document.createElement("div");
  private readonly loader = svgResource("ad/loader.svg");
  private closeButton: HTMLElement | undefined;
  private closeTimer = 0;
  /** No ad is to be seen yet. */
  private isSearching = false;
  private alpha = 0.5;

  constructor() {
    bus.on(SdkEvent.SDK_GAME_STARTED, () => {
      this.gameStarted = true;
    });
    bus.on(SdkEvent.SPLASH_REMOVED, () => {
      if (this.isSearching) this.showSearch();
    });
    bus.on(SdkEvent.UI_UPDATE_THEME, ([theme, alpha, color]) =>
      this.setTheme(String(theme), Number(alpha), String(color)),
    );
    this.setTheme("dark", this.alpha, "default");
  }

  show(): void {
    const root = this.place();
    // Whatever moves in the page loads its frames anew.
    if (rootLayer.getChildIndex(root) < rootLayer.numChildren - 1) rootLayer.addChild(root);
    root.style.display = "block";
    this.endSearch();
    this.isSearching = true;
    this.backdrop.hidden = true;
    // The splash says as well that the player has to wait.
    if (!Splash.isShown) this.showSearch();
  }

  private showSearch(): void {
    this.backdrop.hidden = false;
    this.setLoader(true);
    this.backdrop.animate({ opacity: [0, this.alpha] }, FADE);
    this.loader.animate({ opacity: [0, 1] }, { duration: FADE, delay: FADE, fill: "backwards" });
  }

  hide(): void {
    this.removeCloseButton();
    this.endSearch();
    if (this.root) this.root.style.display = "none";
  }

  /** From now on the ad itself is to be seen. */
  endSearch(): void {
    this.isSearching = false;
    this.setLoader(false);
  }

  /** Browsers let only those pages sound that the player has touched. */
  maySound(): boolean {
    const isSafari = /^((?!chrome|android).)*safari/i.test(navigator.userAgent);
    return !isSafari && (navigator.userActivation?.hasBeenActive ?? false);
  }

  /** An element for one ad, over all that lies there. It is in the page, for scripts look for it. */
  addPlace<T extends HTMLElement = HTMLDivElement>(
    element: T = document.createElement("div") as unknown as T,
  ): T {
    Object.assign(element.style, WHOLE, { border: "none" });
    this.place();
    this.layer.append(element);
    return element;
  }

  /**
   * Lets the player close an ad after some milliseconds. While the game still starts nobody looks for
   * a button: there the ad ends by itself, unless the button is `forced`.
   */
  offerClose(time: number, forced: boolean, close: () => void): void {
    this.removeCloseButton();
    if (!(time >= 0)) return;
    this.closeTimer = window.setTimeout(() => {
      if (this.gameStarted || forced) this.addCloseButton(close);
      else close();
    }, time);
  }

  removeCloseButton(): void {
    clearTimeout(this.closeTimer);
    this.closeButton?.remove();
    this.closeButton = undefined;
  }

  addCloseButton(close: () => void): void {
    this.removeCloseButton();
    const button = document.createElement("button");
    button.setAttribute("aria-label", say("Close"));
    Object.assign(button.style, {
      position: "absolute",
      top: "2vmin",
      right: "2vmin",
      width: "max(7.5vmin, 32px)",
      height: "max(7.5vmin, 32px)",
      padding: "0px",
      border: "none",
      background: "transparent",
      cursor: "pointer",
      zIndex: "1",
    });
    button.append(svgResource("ad/close.svg"));
    button.addEventListener("click", close);
    this.root?.append(button);
    this.closeButton = button;
  }

  private place(): HTMLElement {
    this.root ??= this.build();
    if (!rootLayer.contains(this.root)) rootLayer.addChild(this.root);
    return this.root;
  }

  private build(): HTMLElement {
    const root = document.createElement("div");
    const style = { overflow: "hidden", pointerEvents: "auto", display: "none" };
    Object.assign(root.style, WHOLE, style);
    for (const part of [this.backdrop, this.video, this.layer]) Object.assign(part.style, WHOLE);
    // No ad lies above the button that closes it.
    this.layer.style.isolation = "isolate";
    Object.assign(this.loader.style, {
      position: "absolute",
      left: "40%",
      top: "40%",
      width: "20%",
      height: "20%",
    });
    this.video.style.display = "none";
    for (const part of [this.video, this.layer]) {
      part.addEventListener("selectstart", (event) => event.preventDefault());
    }
    root.append(this.backdrop, this.loader, this.video, this.layer);
    return root;
  }

  private setLoader(visible: boolean): void {
    this.loader.style.display = visible ? "block" : "none";
    if (visible) this.loader.unpauseAnimations();
    else this.loader.pauseAnimations();
  }

  private setTheme(theme: string, alpha: number, color: string): void {
    const light = theme === "light";
    this.alpha = alpha;
    Object.assign(this.backdrop.style, {
      background: light ? "white" : "black",
      opacity: String(alpha),
    });
    const plain = light ? "#000000" : "#ffffff";
    const fill = color && color !== "default" ? color : plain;
    this.loader.querySelector("path")?.setAttribute("fill", fill);
  }
}

export const overlay = new Overlay();
