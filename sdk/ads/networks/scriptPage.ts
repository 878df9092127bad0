/**
 * Describes to the type checker the objects that ad scripts and portals put on window, and hands
 * out window itself under that description as page. Every entry of Page is optional, since a
 * script may not have run yet; callers test for an entry before they use it. Nothing is checked at
 * run time.
 */
interface Source {
  /**
   * A handler whose argument is typed never accepts functions with an argument of any type.
   */
  addEventListener(name: string, handler: (value?: never) => void): void;
}

/** What the networks' scripts put on the page. */
export interface Page {
  Vijs?: { init(script?: HTMLScriptElement): void; setAD(options: object): { show(): void } };
  FAPI?: { initialized?: boolean; invokeUIMethod(name: string): void };
  CrazyGames?: { CrazySDK: { getInstance(): Source & { init(): void; requestAd(): void } } };
  YaGames?: { init(): Promise<Yandex> };
  FBInstant?: FacebookGames;
  iConsole?: { ads: { show(options: object): void } };
  avPlayer?: new (
    options: object,
  ) => {
    on(name: string, handler: () => void): void;
    setAdVolume(volume: number): void;
    play(options: object): void;
    resize(width: number, height: number): void;
    close(): void;
  };
  __ark_ads__?: { AdVideo: new () => { render(options: object): void } };
  invokeApplixirVideoUnit?: (options: object) => void;
  LSM_Slot?: (options: object) => LifestreetSlot;
  cpmstarinstream?: { instreamAds: object[] };
  cpmstar_instreamAd?: (Source & { initAd(): void }) | null;
}

export interface Yandex {
  adv: { showFullscreenAdv(options: { callbacks: object }): void };
}

interface FacebookGames {
  getSupportedAPIs(): string[];
  getInterstitialAdAsync(id: string): Promise<FacebookAd>;
  getRewardedVideoAsync(id: string): Promise<FacebookAd>;
}

export interface FacebookAd {
  loadAsync(): Promise<void>;
  showAsync(): Promise<void>;
}

export interface LifestreetSlot {
  state(): string;
  show(): void;
  destroy(): void;
}

export interface StreamPlayer {
  hasAds: boolean;
  muted: boolean;
  on(name: string, handler: () => void): void;
  play(): void;
  pause(): void;
  skipAd(): void;
  resize(width: number, height: number): void;
}

/**
 * This is window, not a copy, so what is written to it becomes a global that scripts can call. The
 * Record part allows names that are put together at run time.
 */
export const page = window as unknown as Page & Record<string, unknown>;
