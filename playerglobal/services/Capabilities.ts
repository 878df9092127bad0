/*
 * Answers a program's questions about player and device. Some answers are fixed, some come from
 * `CONSTS`, which `describe` fills once from the detected device, and others are read from the
 * page, the stage or the audio hook when asked. The platform flags in `CONSTS` steer the figures
 * of the screen: `screenDPI` picks a base by them, and `resolution` picks a side and then a unit.
 */
import { Multitouch } from "../events/input/Multitouch";
import { stageHook } from "../events/stageHook";
import { register } from "../kernel/register";
import { settings } from "../kernel/settings";
import { device as detected } from "../kernel/system/device";
import { audioHook } from "./audioHook";

/**
 * Follows the platform code and a space, so on Windows `version` reads "WIN 33,0,2,288".
 */
const PLAYER_VERSION = "33,0,2,288";

/** The first whose text is part of the system's name decides. */
const PLATFORMS: readonly (readonly [system: string, code: string])[] = [
  ["iOS", "IOS"],
  ["Mac OS", "MAC"],
  ["Android", "AND"],
  ["Linux", "LNX"],
  ["Windows", "WIN"],
];
const UNKNOWN_PLATFORM = "UNK";

interface Constants {
  readonly platform: string;
  readonly version: string;
  readonly mobile: boolean;
  readonly browser: string;
  readonly browserEngine: string;
  readonly chakra: boolean;
  readonly iOS: boolean;
  readonly macOS: boolean;
}

/** The player's report on itself and on the device. Figures of the screen are read anew each time. */
export class Capabilities {
  static readonly DPI_DESKTOP = 96;
  static readonly DPI_DESKTOP_MACOS = 113.5;
  static readonly DPI_MOBILE = 134.5;

  /**
   * Runs while the class is being set up. `describe` can stand below because function declarations
   * are hoisted, but the constants it reads must stay above the class, or reading them here would
   * throw.
   */
  static readonly CONSTS: Constants = describe();

  static {
    register(Capabilities, "zovir.system::Capabilities");
  }

  static get isEmbeddedInAcrobat(): boolean {
    return false;
  }

  static get hasEmbeddedVideo(): boolean {
    return false;
  }

  /** Asking makes the audio context if there is none yet. */
  static get hasAudio(): boolean {
    return audioHook.hasAudio();
  }

  static get avHardwareDisable(): boolean {
    return false;
  }

  static get hasAccessibility(): boolean {
    return false;
  }

  /**
   * Leads through `hasMP3` to `hasAudio`, so even this question can make the audio context.
   */
  static get hasAudioEncoder(): boolean {
    return Capabilities.hasMP3;
  }

  static get hasMP3(): boolean {
    return Capabilities.hasAudio;
  }

  static get hasPrinting(): boolean {
    return typeof globalThis.print === "function";
  }

  static get hasScreenBroadcast(): boolean {
    return false;
  }

  static get hasScreenPlayback(): boolean {
    return false;
  }

  static get hasStreamingAudio(): boolean {
    return false;
  }

  static get hasStreamingVideo(): boolean {
    return false;
  }

  static get hasVideoEncoder(): boolean {
    return false;
  }

  static get isDebugger(): boolean {
    return settings.debug;
  }

  static get localFileReadDisable(): boolean {
    return false;
  }

  /**
   * The first answer that is not empty wins. `||` is needed rather than `??`, so that an empty
   * string also passes the question on.
   */
  static get language(): string {
    const { languages, language, userLanguage } = navigator as {
      userLanguage?: string;
    } & Navigator;
    return languages?.[0] || language || userLanguage || "en";
  }

  /**
   * The list is copied, so a caller may change it freely; a missing or empty one becomes a list of
   * the single `language`.
   */
  static get languages(): string[] {
    const { languages } = navigator;
    return languages?.length ? [...languages] : [Capabilities.language];
  }

  static get manufacturer(): string {
    return `Kestrune ${Capabilities.os}`;
  }

  /**
   * A version of "-" counts as none: "Linux" with "-" stays "Linux", while "Windows" with "10"
   * becomes "Windows 10".
   */
  static get os(): string {
    const { os, osVersion } = detected;
    return osVersion === "-" ? os : `${os} ${osVersion}`;
  }

  static get browser(): string {
    return Capabilities.CONSTS.browser;
  }

  static get cpuArchitecture(): string {
    return Capabilities.CONSTS.mobile ? "ARM" : "x86";
  }

  static get playerType(): string {
    return "PlugIn";
  }

  static get serverString(): string {
    return "";
  }

  static get version(): string {
    return Capabilities.CONSTS.version;
  }

  static get isMobile(): boolean {
    return Capabilities.CONSTS.mobile;
  }

  static get systemFontFamily(): string {
    return "Segoe UI";
  }

  static get isCookieEnabled(): boolean {
    return detected.cookies;
  }

  static get screenColor(): string {
    return "color";
  }

  /**
   * The scale of the stage, or 1 while there is no stage. `__getPixelAspectRatio` is another
   * figure, taken from the browser.
   */
  static get pixelAspectRatio(): number {
    return stageHook.current?.scale ?? 1;
  }

  /**
   * The ratio counts on mobile devices and Macs only. A Mac with a ratio of 2 gives 113.5 * 2 =
   * 227, while a Windows desktop stays at 96 whatever its ratio.
   */
  static get screenDPI(): number {
    const { mobile, macOS } = Capabilities.CONSTS;
    const dpi = Capabilities.__getDPIConst();
    return mobile || macOS ? dpi * Capabilities.__getPixelAspectRatio() : dpi;
  }

  /** The sides change places while the stage turns the page to hold its orientation. */
  static get screenResolutionX(): number {
    return stageHook.current?.isTurned
      ? Capabilities.__getScreenResolutionY()
      : Capabilities.__getScreenResolutionX();
  }

  static get screenResolutionY(): number {
    return stageHook.current?.isTurned
      ? Capabilities.__getScreenResolutionX()
      : Capabilities.__getScreenResolutionY();
  }

  static get touchscreenType(): string {
    return Multitouch.maxTouchPoints > 0 ? "finger" : "none";
  }

  static get hasIME(): boolean {
    return false;
  }

  static get hasTLS(): boolean {
    return false;
  }

  static get maxLevelIDC(): string | null {
    return null;
  }

  static get supports32BitProcesses(): boolean {
    return true;
  }

  static get supports64BitProcesses(): boolean {
    return true;
  }

  static hasMultiChannelAudio(_type: string): boolean {
    return Capabilities.hasAudio;
  }

  /** Device pixels per pixel of the page. */
  static __getPixelAspectRatio(): number {
    const { deviceXDPI = 0, deviceYDPI = 0 } = screen as {
      deviceXDPI?: number;
      deviceYDPI?: number;
    };
    // A ratio of 0 or NaN falls through to the older DPI fields: 144 by 144 gives 144 / 96 = 1.5.
    // When those are missing too, the root is 0 and the answer 1, so a product with it never
    // becomes 0.
    return Number(devicePixelRatio) || Math.sqrt(deviceXDPI * deviceYDPI) / 96 || 1;
  }

  static __getDPIConst(): number {
    const { mobile, macOS } = Capabilities.CONSTS;
    if (mobile) return Capabilities.DPI_MOBILE;
    return macOS ? Capabilities.DPI_DESKTOP_MACOS : Capabilities.DPI_DESKTOP;
  }

  static __getScreenResolutionX(): number {
    return resolution("width", "height");
  }

  static __getScreenResolutionY(): number {
    return resolution("height", "width");
  }
}

function describe(): Constants {
  const { os, mobile, browser, browserEngine } = detected;
  // The search is case-sensitive and takes the first match: "Mac OS X" gives "MAC", and the
  // `macOS` flag below follows from that code.
  const platform = PLATFORMS.find(([system]) => os.includes(system))?.[1] ?? UNKNOWN_PLATFORM;
  return {
    platform,
    version: `${platform} ${PLAYER_VERSION}`,
    mobile,
    browser,
    browserEngine,
    chakra: browserEngine === "Chakra",
    iOS: platform === "IOS",
    macOS: platform === "MAC",
  };
}

type Side = "width" | "height";

/** One side of the screen, or on mobile devices of the window, as the window is held. */
function resolution(side: Side, other: Side): number {
  const { mobile, macOS, browser, chakra } = Capabilities.CONSTS;
  const { outerWidth: width, outerHeight: height } = window;
  // An outer size of 0 by 0 is no usable answer, so the screen stands in for the window.
  const outer = width === 0 && height === 0 ? screen : { width, height };
  // Sides are kept when screen and window are both wide or both high, else exchanged. With a
  // screen of 1920 by 1080 and a window of 800 by 1000, asking for the width gives 1080. A square
  // counts as neither wide nor high, so it exchanges them too.
  const screenSide =
    (isWide(screen) && isWide(outer)) || (isHigh(screen) && isHigh(outer)) ? side : other;
  const length = mobile ? outer[side] : screen[screenSide];
  // In these cases the length is scaled up to device pixels: 1440 at a ratio of 2 becomes 2880.
  // Elsewhere it is returned as read.
  const isInPagePixels = mobile || macOS || browser === "Firefox" || chakra;
  return isInPagePixels ? length * Capabilities.__getPixelAspectRatio() : length;
}

/**
 * These constants are set after the class, so `resolution` must not be called while the class is
 * being set up.
 */
const isWide = ({ width, height }: Record<Side, number>): boolean => width > height;
const isHigh = ({ width, height }: Record<Side, number>): boolean => width < height;
