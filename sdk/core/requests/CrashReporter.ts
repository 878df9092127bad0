/*
 * Posts session starts and the page's errors to the address in `settings.crashReports`.
 * `startReports` loads the shared document, then leaves the construction of the reporter to
 * `afterConsent`, so before consent no listener is installed and no frame is measured. From then
 * on errors arrive by `trouble.send` or the window's error event and meet in `report`, which
 * counts them and adds the state of the game. Reports and session messages both go out through
 * `send`.
 */
import { bus } from "../emitter";
import { environment } from "../environment";
import { SdkEvent } from "../events";
import { log } from "../log";
import { topHost } from "../page";
import { inPhoneShell } from "../phoneShell";
import { ServiceProvider } from "../portal";
import type { Services } from "../Services";
import { CommonDocument } from "../saves/CommonDocument";
import { rootLayer } from "../screen/rootLayer";
import { settings } from "../settings";
import { trouble } from "../trouble";
import { afterConsent } from "./consent";
import { requestBytes } from "./request";
import { statistics } from "./statistics";
import { update } from "./update";

/**
 * Joined to the version as text before the conversion to a number: "1.5" becomes 1.5378.
 */
const BUILD = "378";
const API = { version: 1.6 };
const TIME_LIMIT = 20_000;
/** An error may come with every frame. */
const MOST_REPORTS = 5;

/** Tells the publisher which errors players meet, on which devices, once they have agreed to it. */
export class CrashReporter {
  /**
   * Session messages do not count against this.
   */
  private reportsLeft = MOST_REPORTS;
  /**
   * Stands until `startGame` puts the id from the storage here, so earlier messages bear "all".
   */
  private appId = "all";
  private framesPerSecond = 0;
  private readonly driver = nameOfRenderer();

  constructor(
    private readonly services: Services,
    private readonly common: CommonDocument,
    private readonly version: string,
  ) {
    // This session, under "all", is announced by the global SDK alone; the one from `startGame`
    // does not depend on that.
    if (log.isGlobal()) this.send("session", {});
    // Consent may come after the event has passed, so a storage that is ready already must not
    // wait for it.
    if (services.storage.isReady) this.startGame();
    else bus.on(SdkEvent.SDK_INITED, () => this.startGame());
    trouble.send = (message, stack) => this.report(message, stack);
    // An error in a script of another origin may come without its error object, hence the
    // substitute for the stack.
    window.addEventListener("error", ({ message, error }) => {
      this.report(message || "unknown error", error?.stack || "no stack");
    });
    let before = performance.now();
    const measure = (now: number) => {
      // A gap of 20 ms gives 50, and gaps under a sixtieth of a second stop at 60. The value is
      // that of the latest frame, not a mean.
      this.framesPerSecond = Math.min(Math.round(1000 / (now - before)), 60);
      before = now;
      requestAnimationFrame(measure);
    };
    requestAnimationFrame(measure);
  }

  /** From now on the reports are those of a game. */
  private startGame(): void {
    this.appId = this.services.storage.appId;
    this.send("session", {});
  }

  private report(message: string, stack: string): void {
    if (this.reportsLeft === 0) return;
    // Counted before the details are gathered, so a failure in gathering them uses up a report too
    // and cannot repeat without end.
    this.reportsLeft--;
    const { storage, ads } = this.services;
    const [host, screen] = [rootLayer.getHostSize(), rootLayer.getScreenSize()];
    const time = storage.getSessionTime();
    const { userAgent, appVersion, appName } = navigator;
    // Details of the ad provider join on these two screens; elsewhere the spread of `false` adds
    // nothing.
    const showsAd = ["preroll", "midroll"].includes(storage.screen);
    this.send("crash", {
      message,
      subject: "Unhandled error",
      stack,
      driver: this.driver,
      viewport: `${host.width}x${host.height} / ${screen.width}x${screen.height}`,
      fullscreen: document.fullscreenElement !== null,
      locale: environment.language,
      time,
      // The first frames are slow on every device.
      avgfps: time > 1000 ? this.framesPerSecond : 60,
      screen: storage.screen,
      log: statistics.getErrorLog(),
      rest: JSON.stringify({
        bundle: this.appId,
        userAgent,
        appVersion,
        appName,
        ...(showsAd && {
          providerName: ads?.getCurrentProviderName(),
          providerShowTime: ads?.getProviderShowTime(),
          waterFallTime: ads?.getWaterfallTime(),
        }),
      }),
    });
  }

  private send(name: string, more: Record<string, unknown>): void {
    // The newer SDK reports for itself.
    if (update.newer) return;
    const { address, applicationId, key } = settings.crashReports;
    const { appId } = this;
    const details = {
      appId,
      market: marketOf(environment.os),
      version: Number(this.version + BUILD),
      os: environment.os,
      browser: environment.browser,
      device: this.device(),
      ...more,
    };
    // A path at the end of `address` needs its closing slash, or `new URL` replaces its last part.
    // A failed message is dropped without another try.
    requestBytes({
      url: new URL(`functions/${name}`, address).href,
      method: "POST",
      contentType: "application/json",
      headers: [
        { name: "X-Parse-Application-Id", value: applicationId },
        { name: "X-Parse-REST-API-Key", value: key },
        { name: "X-HTTP-Method-Override", value: "POST" },
      ],
      data: { user: { udid: this.common.getUid(), name: trouble.source }, details, api: API },
      timeLimit: TIME_LIMIT,
    }).catch(() => {});
  }

  private device(): string {
    const fixed = this.services.portal.name === ServiceProvider.YANDEX;
    const host = (fixed && settings.portals.yandexDomain) || topHost();
    return `${location.protocol}//${host.replace("www.", "")}`;
  }
}

function marketOf(os: string): string {
  const markets: Record<string, string> = { Android: "android", iOS: "ios" };
  // Inside the app iOS gives "ios"; the same system in a browser gives "html5", as does any system
  // in an app that is not in the table.
  return (inPhoneShell() && markets[os]) || "html5";
}

function nameOfRenderer(): string {
  const context = document.createElement("canvas").getContext("webgl", { antialias: false });
  const names = context?.getExtension("WEBGL_debug_renderer_info");
  // Without WebGL or without this extension there is no name, and the answer is "unknown".
  const name = names && context?.getParameter(names.UNMASKED_RENDERER_WEBGL);
  // Browsers keep a limited number of WebGL contexts alive, so this one is given up at once.
  context?.getExtension("WEBGL_lose_context")?.loseContext();
  return name || "unknown";
}

/** The shared document is there in any case; without an address nobody is told anything. */
export async function startReports(services: Services, version: string): Promise<void> {
  const common = new CommonDocument();
  await common.initializeAsync(services.portal.name);
  if (!settings.crashReports.address) return;
  afterConsent(() => new CrashReporter(services, common, version));
}
