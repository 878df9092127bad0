import type { SDKRectangle } from "../../contract";
import { bus } from "../emitter";
import { SdkEvent } from "../events";
import { pageHost, referrerHost } from "../page";
import { ServiceProvider } from "../portal";
import { svgResource } from "../resources";
import type { Services } from "../Services";
import { limits, settings } from "../settings";
import { rootLayer } from "./rootLayer";

/** Social networks show a loader of their own, and so do two portals. */
const OTHERS_SHOW_ONE = /facebook|odnoklassniki|mailru|wizq|vkontakte/;
const QUIET_PORTALS: readonly string[] = [ServiceProvider.FACEBOOK_INSTANT, ServiceProvider.MSN];

/** The page's own bar, which the splash covers. */
const PAGE_PROGRESS = "#loading";
const PERCENT = "aria-valuenow";
const LOOK_AGAIN = 200;

const BLUE = "#4DC5F2";
/** Percent of the ring that are there before anything is loaded. */
const RING_START = 10;

/**
 * Covers the page until the game has started, but never for longer than a player waits: behind it
 * the game may be ready long before a portal or a service answers.
 */
export class Splash {
  static isShown = false;
  private readonly element = document.createElement("div");
  private readonly spinner = svgResource("ad/loader.svg");
  private readonly ring = svgResource("logo/progressbar.svg");
  private timer: number;
  private isGameReady = false;

  static isWanted(portal: string): boolean {
    const places = [referrerHost(), pageHost(), location.href];
    return !QUIET_PORTALS.includes(portal) && !places.some((place) => OTHERS_SHOW_ONE.test(place));
  }

  constructor(private readonly services: Pick<Services, "ads" | "portal">) {
    this.element.id = "sdk_loader_div";
    const style = { width: "100%", height: "100%", background: "white" };
    // Nobody can mean a button that he does not see.
    Object.assign(this.element.style, { ...style, pointerEvents: "auto" });
    const artwork = svgResource("logo/preloader.svg");
    this.place(artwork, { width: "50%", height: "50%", top: "25%", left: "25%" });
    this.place(this.spinner, { width: "15%", height: "15%", bottom: "16.5%", left: "42.5%" });
    this.place(this.ring, { width: "12.5%", height: "12.5%", bottom: "17.7%", left: "43.8%" });
    this.spinner.querySelector("path")?.setAttribute("fill", BLUE);
    this.ring.querySelector("#bar")?.setAttribute("stroke", BLUE);
    this.ring.querySelector("#progressText")?.setAttribute("fill", BLUE);
    this.fillRing(RING_START);
    this.showRing(false);
    rootLayer.addChild(this.element);
    Splash.isShown = true;

    bus.on(SdkEvent.LOADING_STARTED, () => this.showRing(true));
    bus.on(SdkEvent.COMPLETE, () => this.showRing(false));
    bus.on(SdkEvent.PROGRESS, ([loaded, total]) =>
      this.showProgress(Number(loaded), Number(total)),
    );
    bus.on(SdkEvent.UI_UPDATE_LOADER, ([progress, target]) =>
      this.shrink(progress as number, target as SDKRectangle),
    );
    bus.on(SdkEvent.SDK_GAME_STARTED, () => this.remove());
    this.timer = window.setTimeout(this.giveUp, limits.splash);
    this.followPage();
    this.leaveReadyGame();
  }

  private followPage(): void {
    const bar = document.querySelector(PAGE_PROGRESS);
    if (!bar) return;
    const follow = () => this.showProgress(Number(bar.getAttribute(PERCENT)), 100);
    this.showRing(true);
    follow();
    new MutationObserver(follow).observe(bar, { attributeFilter: [PERCENT] });
    bus.on(SdkEvent.GAME_READY, () => this.showRing(false));
  }

  private async leaveReadyGame(): Promise<void> {
    const decided = opensWithAd(this.services.portal.name) && heard(SdkEvent.SDK_INITED);
    await heard(SdkEvent.GAME_READY);
    await nextPicture();
    await nextPicture();
    this.isGameReady = true;
    await decided;
    clearTimeout(this.timer);
    this.timer = window.setTimeout(this.giveUp, limits.readyGame);
  }

  private place(drawing: SVGSVGElement, style: Partial<CSSStyleDeclaration>): void {
    Object.assign(drawing.style, { position: "absolute", ...style });
    this.element.append(drawing);
  }

  private showRing(visible: boolean): void {
    this.ring.style.visibility = visible ? "visible" : "hidden";
    this.spinner.style.visibility = visible ? "hidden" : "visible";
  }

  /** The number runs ahead at first, so that a slow start looks less slow. */
  private showProgress(loaded: number, total: number): void {
    if (!(loaded >= 0 && total > 0)) return;
    const part = Math.min(loaded / total, 1);
    const percent = Math.trunc(part * 100) / 100;
    const shown = percent >= 0.95 ? 100 : Math.trunc(1 - 99 * percent * (percent - 2));
    const text = this.ring.querySelector("#progressText");
    if (text) text.textContent = String(shown);
    this.fillRing(RING_START + part * (100 - RING_START));
  }

  private fillRing(percent: number): void {
    const bar = this.ring.querySelector("#bar");
    const length = 2 * Math.PI * Number(bar?.getAttribute("r"));
    bar?.setAttribute("stroke-dashoffset", String(((100 - percent) / 100) * length));
  }

  private shrink(progress: number, target: SDKRectangle): void {
    const { clientWidth: width, clientHeight: height } = this.element.parentElement ?? {};
    if (!width || !height) return;
    // The game grows by the same rule.
    const wide = height / width <= target.width / target.height;
    const scale = wide ? width / target.width : height / target.height;
    const size = 1 - (1 - 1 / scale) * progress;
    const [shownWidth, shownHeight] = [Math.trunc(width * size), Math.trunc(height * size)];
    Object.assign(this.element.style, {
      width: `${shownWidth}px`,
      height: `${shownHeight}px`,
      left: `${Math.trunc((width - shownWidth) / 2)}px`,
      top: `${Math.trunc((height - shownHeight) / 2)}px`,
    });
    this.spinner.style.opacity = String(1 - progress);
  }

  /** An ad that is on screen may end first, and nobody waits for a page that still loads. */
  private readonly giveUp = (): void => {
    const isLoading = !this.isGameReady && document.querySelector(PAGE_PROGRESS) !== null;
    if (isLoading || this.services.ads?.getCurrentProviderName()) {
      this.timer = window.setTimeout(this.giveUp, LOOK_AGAIN);
    } else this.remove();
  };

  private remove(): void {
    clearTimeout(this.timer);
    if (!rootLayer.contains(this.element)) return;
    rootLayer.removeChild(this.element);
    Splash.isShown = false;
    bus.emit(SdkEvent.SPLASH_REMOVED);
  }
}

function opensWithAd(portal: string): boolean {
  const isOn = Object.values(settings.ads.configuration).some(Boolean);
  return isOn || portal === ServiceProvider.GAMEDISTRIBUTION;
}

const heard = (event: string) => new Promise((resolve) => bus.on(event, resolve));
const nextPicture = () => new Promise(requestAnimationFrame);

/** Shows what the SDK has to show as soon as the page has a body, unless the game chose a place. */
export function placeOnPage(): void {
  if (document.body) rootLayer.ensureHost();
  else document.addEventListener("DOMContentLoaded", () => rootLayer.ensureHost(), { once: true });
}
