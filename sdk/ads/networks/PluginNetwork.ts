import { inPhoneShell } from "../../core/phoneShell";
import type { Members } from "../../core/saves/storedDocument";
import { settings } from "../../core/settings";
import type { AdRun, AdStatus } from "../AdRun";
import { type Channel, param } from "../configuration";
import type { Network } from "../NetworkAdapter";

type Answer = AdStatus | undefined;

/** A network that an app's plug-in shows above the page. */
export interface PluginRow<Plugin = never> {
  /** Its name on the page. */
  readonly plugin: string;
  readonly eventTarget: EventTarget;
  /** What its events mean for the ad that runs. */
  readonly events: Readonly<Record<string, AdStatus>>;
  readonly params: Readonly<Record<string, string>>;
  start(plugin: Plugin, network: PluginNetwork): unknown;
  /** The answer may also come as an event. */
  load(plugin: Plugin, ad: PluginAd, network: PluginNetwork): Answer;
  show(plugin: Plugin, ad: PluginAd, network: PluginNetwork): Answer;
  setPersonalizedAds?(plugin: Plugin, on: boolean): void;
}

export interface PluginAd {
  readonly rewarded: boolean;
  readonly params: Members;
}

export class PluginNetwork implements Network {
  /** Plug-ins ask for ads that are not chosen for the player, unless he has agreed. */
  readonly carriesRefusal: boolean;
  readonly hasRecords = false;
  readonly closeAfter = { loading: -1, showing: -1 };
  /** What the plug-in has ready, by names of its own. */
  readonly ready: { rewarded?: string; interstitial?: string } = {};
  private run: AdRun | undefined;
  private loaded = () => {};

  constructor(
    private readonly row: PluginRow,
    private readonly provider: Members,
    readonly channels: readonly Channel[],
  ) {
    this.carriesRefusal = row.setPersonalizedAds !== undefined;
  }

  async start(): Promise<void> {
    if (!inPhoneShell()) throw new Error("Plug-ins need an app");
    await deviceReady;
    if (!this.plugin) throw new Error(`The app has no ${this.row.plugin}`);
    // What an event says of the ads that are ready is known before the ad that runs hears of it.
    const starting = this.row.start(this.plugin, this);
    for (const [name, status] of Object.entries(this.row.events)) {
      this.row.eventTarget.addEventListener(name, () => this.hear(status));
    }
    await starting;
  }

  load(run: AdRun, loaded: () => void): void {
    this.run = run;
    this.loaded = loaded;
    this.hear(this.row.load(this.plugin, adOf(run), this));
  }

  show(run: AdRun): void {
    this.hear(this.row.show(this.plugin, adOf(run), this));
  }

  setPersonalizedAds(on: boolean): void {
    if (this.plugin) this.row.setPersonalizedAds?.(this.plugin, on);
  }

  setting(name: string): string {
    const account = settings.ads.accounts[param(this.provider, "name")];
    return param(this.provider, name, this.row.params[name] || account?.[name]);
  }

  /** The setting may be a text, and "0" or "false" then: test ads earn nothing. */
  get isTesting(): boolean {
    return /^(1|true)$/.test(this.setting("testAd"));
  }

  /** False once the game has gone on without the ad. */
  get isAwaited(): boolean {
    return this.run?.over === false;
  }

  readonly hear = (status: Answer): void => {
    const { run } = this;
    if (!run || !status) return;
    if (status === "AD_LOADED") this.loaded();
    else if (status === "AD_STARTED") run.tell("AD_VISIBLE", "AD_STARTED");
    else if (status !== "AD_VISIBLE" && status !== "AD_CLICKED") run.end(status);
  };

  private get plugin(): never {
    return (window as unknown as Record<string, never>)[this.row.plugin];
  }
}

const adOf = ({ channel }: AdRun): PluginAd => ({
  rewarded: channel.type === "rewarded",
  params: channel.params,
});

/** The event comes once, and may be over when the first network starts. */
const deviceReady = new Promise<void>((resolve) => {
  document.addEventListener("deviceready", () => resolve(), { once: true });
});
