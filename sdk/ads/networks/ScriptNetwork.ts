import type { Services } from "../../core/Services";
import type { Members } from "../../core/saves/storedDocument";
import { settings } from "../../core/settings";
import type { AdRun } from "../AdRun";
import { param } from "../configuration";
import type { Network } from "../NetworkAdapter";
import { overlay } from "../overlay";
import { loadVideoPlayer } from "./videoPlayer";

/** A network that brings a script of its own to the page, or stands there with its portal. */
export interface ScriptRow {
  /** What comes behind the network's address in the settings. Portals bring their scripts themselves. */
  readonly script?: (network: ScriptNetwork) => string;
  readonly attributes?: readonly string[];
  /** Its script expects Google's player for video ads. */
  readonly needsVideoPlayer?: true;
  /** Whether the script is there. */
  readonly isReady?: () => boolean;
  /** Settings and what they are without an entry. */
  readonly params?: Readonly<Record<string, string>>;
  /** Players get the configured close button always, or only for an ad that is shown. */
  readonly closes?: "always" | "shown";
  /** The network allows no close button before this time. */
  readonly earliestClose?: number;
  readonly hasNoRecords?: true;
  start?(network: ScriptNetwork, script?: HTMLScriptElement): unknown;
  /** Fails when there is no ad. */
  load?(run: AdRun, network: ScriptNetwork): Promise<unknown>;
  show(run: AdRun, network: ScriptNetwork): void;
}

const KINDS = ["preroll", "midroll", "rewarded", "interstitial"];

export class ScriptNetwork implements Network {
  readonly carriesRefusal = false;
  readonly hasRecords: boolean;
  readonly closeAfter: Network["closeAfter"];
  private run: AdRun | undefined;

  constructor(
    readonly name: string,
    private readonly row: ScriptRow,
    private readonly provider: Members,
    readonly services: Services,
  ) {
    this.hasRecords = !row.hasNoRecords;
    const time = Number.parseInt(param(provider, "closeBtnTimeout", "-1"), 10);
    const after = time === -1 ? time : Math.max(time, row.earliestClose ?? time);
    this.closeAfter = {
      loading: row.closes === "always" ? after : -1,
      showing: row.closes ? after : -1,
    };
  }

  async start(): Promise<void> {
    const { row } = this;
    const missing = Object.keys(settings.ads.accounts[this.name] ?? {}).find(
      (name) => !this.setting(name),
    );
    if (missing) throw new Error(`The account at ${this.name} has no ${missing}`);
    let script: HTMLScriptElement | undefined;
    if (!row.isReady?.() && row.script) {
      if (row.needsVideoPlayer) await loadVideoPlayer();
      const attributes = (row.attributes ?? []).map((name) => [name, this.setting(name)]);
      script = await loadScript(this.address + row.script(this), Object.fromEntries(attributes));
    }
    if (row.isReady && !row.isReady()) throw new Error(`${this.name} is not on this page`);
    await row.start?.(this, script);
  }

  load(run: AdRun, loaded: () => void): void {
    this.run = run;
    if (!this.row.load) {
      loaded();
      return;
    }
    this.row.load(run, this).then(
      loaded,
      run.heard((reason) => run.end("NO_AD", this.hasRecords ? reason : undefined)),
    );
  }

  show(run: AdRun): void {
    this.row.show(run, this);
  }

  /** The network's server. Switched off, it fails before any request. */
  get address(): string {
    const address = settings.ads.networks[this.name] ?? "";
    if (!address.startsWith("https://")) throw new Error(`${this.name} has no address`);
    return address;
  }

  /** A setting of the network; placements may have their own, like "midroll_unitid". */
  setting(name: string, placement = ""): string {
    const otherwise = this.row.params?.[name] || settings.ads.accounts[this.name]?.[name];
    return param(this.provider, `${placement}_${name}`, param(this.provider, name, otherwise));
  }

  /** For events that a network tells all ads of: the one that runs hears them. */
  hear<T extends unknown[]>(action: (run: AdRun, ...values: T) => void): (...values: T) => void {
    return (...values) => {
      const { run } = this;
      run?.heard(() => action(run, ...values))();
    };
  }

  /** Where an ad is shown, for as long as it runs. */
  addPlace(run: AdRun, id = `${this.name}Div`): HTMLDivElement {
    const place = overlay.addPlace();
    place.id = id;
    run.atEnd(() => place.remove());
    return place;
  }
}

/** One of the four kinds that networks know. */
export const kindOf = ({ channel }: AdRun): string =>
  KINDS.includes(channel.placement) ? channel.placement : "interstitial";

/** Some scripts look for their own element while they start, so it stays until then. */
export function loadScript(
  address: string,
  attributes: Record<string, string> = {},
): Promise<HTMLScriptElement> {
  const script = document.createElement("script");
  for (const [name, value] of Object.entries(attributes)) script.setAttribute(name, value);
  return new Promise<HTMLScriptElement>((resolve, reject) => {
    script.onload = () => resolve(script);
    script.onerror = () => reject(new Error("Unknown error"));
    script.src = address;
    document.head.append(script);
  }).finally(() => script.remove());
}
