/*
 * Describes the part of Google's video ad player that the SDK calls, and loads its script once for
 * all networks. A caller awaits loadVideoPlayer, then takes the player from videoPlayer, which
 * reads the page's google.ima. The address of the script comes from the settings.
 */
import { log } from "../../core/log";
import { addScript } from "../../core/requests/download";
import { settings } from "../../core/settings";

/** What this SDK uses of Google's player for video ads. */
export interface VideoPlayer {
  AdDisplayContainer: new (place: HTMLElement, video: HTMLVideoElement) => DisplayContainer;
  AdsLoader: new (container: DisplayContainer) => AdsLoader;
  AdsRequest: new () => Record<string, unknown>;
  AdsRenderingSettings: new () => object;
  AdsManagerLoadedEvent: { Type: { ADS_MANAGER_LOADED: string } };
  AdErrorEvent: { Type: { AD_ERROR: string } };
  AdEvent: { Type: Record<AdEventName, string> };
  ViewMode: { NORMAL: string };
}

export type AdEventName =
  | "CONTENT_RESUME_REQUESTED"
  | "LOADED"
  | "STARTED"
  | "COMPLETE"
  | "CLICK"
  | "SKIPPED"
  | "USER_CLOSE";

interface DisplayContainer {
  initialize(): void;
}

interface Source<T> {
  addEventListener(type: string, handler: (event: T) => void): void;
}

interface AdsLoader extends Source<LoaderEvent> {
  requestAds(request: object): void;
  contentComplete(): void;
}

/**
 * Serves both events of the loader, the loaded manager and the error. A caller has to allow for
 * getAdsManager returning nothing.
 */
export interface LoaderEvent {
  getAdsManager(video: HTMLVideoElement, settings: object): AdsManager | undefined;
  getError(): unknown;
}

export interface AdsManager extends Source<PlayerEvent> {
  init(width: number, height: number, mode: string): void;
  resize(width: number, height: number, mode: string): void;
  setVolume(volume: number): void;
  start(): void;
  resume(): void;
  destroy(): void;
}

export interface PlayerEvent {
  getAd(): { isLinear(): boolean };
  getError(): unknown;
}

const page = window as { google?: { ima?: VideoPlayer } };

/**
 * Kept after it settles, so a failed load is also the answer to later calls.
 */
let loading: Promise<void> | undefined;

/**
 * Read anew at each call, because the script sets google.ima only when it runs.
 */
export const videoPlayer = (): VideoPlayer | undefined => page.google?.ima;

/** All networks share the script. */
export async function loadVideoPlayer(): Promise<void> {
  if (videoPlayer()) return;
  // Set before the first await, so calls made at the same time wait for one script.
  loading ??= loadScript();
  await loading;
  // A script can load without leaving a player on the page, so its presence is checked again.
  if (!videoPlayer()) throw new Error("The player for video ads does not start");
}

async function loadScript(): Promise<void> {
  const address = settings.ads.videoPlayer;
  if (address) return addScript(address);
  log.error("No network shows video ads: settings.ads.videoPlayer is empty");
  throw new Error("There is no player for video ads");
}
