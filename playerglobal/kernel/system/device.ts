/** What the browser tells about itself and its device. */
export interface BrowserReport {
  readonly userAgent: string;
  readonly appName: string;
  /**
   * Decides `mobile` and the iOS version; its leading number is also the browser version of last
   * resort.
   */
  readonly appVersion: string;
  readonly platform: string;
  /**
   * Above 0 on a "MacIntel" platform, it turns a Mac into a tablet.
   */
  readonly maxTouchPoints: number;
  /**
   * When absent, a test cookie is written instead; a plain false is taken as the answer.
   */
  readonly cookieEnabled?: boolean;
  readonly plugins?: Readonly<Record<string, { readonly description: string } | undefined>>;
}

export interface Device {
  readonly browser: string;
  /** "Chromium", "WebKit", "Monkey" or "Chakra". */
  readonly browserEngine: string;
  readonly browserVersion: string;
  readonly mobile: boolean;
  /** "-" when it is not known, and so is the version. */
  readonly os: string;
  /**
   * Text, not always a number: "8.1" and "XP" occur for Windows, and Mac OS X keeps its
   * underscores, as in "10_15_7".
   */
  readonly osVersion: string;
  /** Family of the system's user interface. */
  readonly font: string;
  readonly cookies: boolean;
  /** Version of an installed plug-in, or "no check". */
  readonly zovirVersion: string;
}

interface Browser {
  readonly browser: string;
  readonly browserVersion: string;
}

interface System {
  readonly os: string;
  readonly osVersion: string;
}

/** The first row that fits decides: Android also names Linux, and iOS also names Mac OS X. */
const SYSTEMS: readonly (readonly [string, RegExp])[] = [
  ["Windows 10", /Windows 10.0|Windows NT 10.0/],
  ["Windows 8.1", /Windows 8.1|Windows NT 6.3/],
  ["Windows 8", /Windows 8|Windows NT 6.2/],
  ["Windows 7", /Windows 7|Windows NT 6.1/],
  ["Windows Vista", /Windows NT 6.0/],
  ["Windows Server 2003", /Windows NT 5.2/],
  ["Windows XP", /Windows NT 5.1|Windows XP/],
  ["Windows 2000", /Windows NT 5.0|Windows 2000/],
  ["Windows ME", /Win 9x 4.90|Windows ME/],
  ["Windows 98", /Windows 98|Win98/],
  ["Windows 95", /Windows 95|Win95|Windows_95/],
  ["Windows NT 4.0", /Windows NT 4.0|WinNT4.0|WinNT|Windows NT/],
  ["Windows CE", /Windows CE/],
  ["Windows 3.11", /Win16/],
  ["Android", /Android/],
  ["Open BSD", /OpenBSD/],
  ["Sun OS", /SunOS/],
  ["Linux", /Linux|X11/],
  ["iOS", /iPhone|iPad|iPod/],
  ["Mac OS X", /Mac OS X/],
  ["Mac OS", /MacPPC|MacIntel|Mac_PowerPC|Macintosh/],
  ["QNX", /QNX/],
  ["UNIX", /UNIX/],
  ["BeOS", /BeOS/],
  ["OS/2", /OS\/2/],
  ["Search Bot", /nuhk|Googlebot|Yammybot|Openbot|Slurp|MSNBot|Ask Jeeves\/Teoma|ia_archiver/],
];

/** Word in the user agent, name, and the words after which the version stands, the best one first. */
const BROWSERS: readonly (readonly [string, string, ...string[]])[] = [
  ["Opera", "Opera", "Version", "Opera"],
  [" OPR", "Opera", " OPR"],
  ["MSIE", "Microsoft Internet Explorer", "MSIE"],
  ["Edge", "Microsoft Edge", "Edge"],
  ["Chrome", "Chrome", "Chrome"],
  ["Safari", "Safari", "Version", "Safari"],
  ["Firefox", "Firefox", "Firefox"],
  ["Trident/", "Microsoft Internet Explorer", "rv:"],
];

/**
 * Case counts, and one hit anywhere is enough, so Android tablets are mobile too.
 */
const MOBILE = /Mobile|mini|Fennec|Samsung|Android|iPad|iPod|iPhone/;
const PLUG_IN = "Shockwave Zovir";

/**
 * Reads browser and system from the report, corrects them for disguised tablets, and derives
 * engine and font from the corrected values, so that the parts of the answer agree with each
 * other.
 */
export function detectDevice(report: BrowserReport): Device {
  const told = {
    ...browserOf(report),
    ...systemOf(report),
    mobile: MOBILE.test(report.appVersion),
  };
  // The tablet's own version cannot be told from a desktop user agent, so fixed values replace all
  // five fields.
  const found = isDisguisedTablet(report, told.os)
    ? { browser: "Safari", browserVersion: "13.0", os: "iOS", osVersion: "13.0", mobile: true }
    : told;
  return {
    ...found,
    browserEngine: engineOf(found),
    font: fontOf(found),
    cookies: report.cookieEnabled ?? testCookie(),
    zovirVersion: plugInVersion(report),
  };
}

function browserOf(report: BrowserReport): Browser {
  const agent = report.userAgent;
  // The order of the rows matters: an Edge user agent also contains "Chrome" and "Safari", and a
  // Chrome one contains "Safari", so the more special word has to come first.
  const row = BROWSERS.find(([word]) => agent.includes(word));
  if (!row) return unknownBrowser(report);
  const [, browser, ...words] = row;
  // For Safari "Version" wins over "Safari", giving 15.4 rather than 605.1.15. If no word is
  // found, the empty one makes the slice start at the second character, "ozilla/5.0", which is no
  // number, and `versionAt` falls back to `appVersion`.
  const word = words.find((each) => agent.includes(each)) ?? "";
  // One character separates the word from the version, except after "rv:".
  const start = agent.indexOf(word) + word.length + (word.endsWith(":") ? 0 : 1);
  return { browser, browserVersion: versionAt(agent.slice(start), report) };
}

/** Takes "Name/1.0" from the end of the user agent. */
function unknownBrowser(report: BrowserReport): Browser {
  const agent = report.userAgent;
  const name = agent.lastIndexOf(" ") + 1;
  const slash = agent.lastIndexOf("/");
  // The last word has no slash, or there is neither space nor slash (0 against -1), so there is no
  // name to cut out.
  if (name >= slash) {
    return { browser: report.appName, browserVersion: leadingNumber(report.appVersion) };
  }
  // "Mozilla/5.0 (Haiku) Sea/3.2" gives "Sea" here and "3.2" below. A name without letters is the
  // same in both cases and is replaced by `appName`.
  const found = agent.slice(name, slash);
  return {
    browser: found.toLowerCase() === found.toUpperCase() ? report.appName : found,
    browserVersion: versionAt(agent.slice(slash + 1), report),
  };
}

function versionAt(text: string, report: BrowserReport): string {
  const version = text.split(/[; )]/, 1)[0];
  return Number.isNaN(Number.parseInt(version, 10)) ? leadingNumber(report.appVersion) : version;
}

function leadingNumber(text: string): string {
  // "5.0 (Windows NT 10.0)" gives "5", as the number drops its trailing zero.
  return String(Number.parseFloat(text));
}

function systemOf({ userAgent, appVersion }: BrowserReport): System {
  const os = SYSTEMS.find(([, words]) => words.test(userAgent))?.[0] ?? "-";
  // The table's name holds the version as well: "Windows 10" splits into "Windows" and "10".
  if (os.startsWith("Windows ")) return { os: "Windows", osVersion: os.slice("Windows ".length) };
  if (os === "Mac OS X" || os === "Android") {
    // The pattern is built from the system's own name, so "Android 13;" gives "13"; without digits
    // after the name, "10.0" is assumed.
    const version = new RegExp(`${os} ([\\d._]+)`).exec(userAgent)?.[1];
    return { os, osVersion: version ?? "10.0" };
  }
  if (os !== "iOS") return { os, osVersion: "-" };
  // "CPU iPhone OS 16_4 like Mac OS X" gives 16 and 4. Both parts must be there to match,
  // otherwise the version is "0.0".
  const [, major = 0, minor = 0] = /OS (\d+)_(\d+)/.exec(appVersion) ?? [];
  return { os, osVersion: `${major}.${minor}` };
}

/** Some tablets present themselves as desktop computers, but those have no touch screen. */
function isDisguisedTablet({ platform, maxTouchPoints }: BrowserReport, os: string): boolean {
  // `os` is what the user agent claims; a device that already says iOS needs no correction.
  if (os !== "Mac OS" && os !== "Mac OS X") return false;
  return platform === "iPad" || (platform === "MacIntel" && maxTouchPoints > 0);
}

function engineOf({ browser, os }: Browser & System): string {
  // Tested first, so that on Apple's systems the system decides and not the browser's name.
  if (browser === "Safari" || os === "Mac OS" || os === "Mac OS X" || os === "iOS") return "WebKit";
  if (browser === "Firefox") return "Monkey";
  // Covers Edge and Internet Explorer by their full names; unknown browsers end up as "Chromium".
  return browser.includes("Microsoft") ? "Chakra" : "Chromium";
}

function fontOf({ os, osVersion }: System): string {
  switch (os) {
    case "Windows":
      // Names such as "XP" or "Vista" become NaN, for which the comparison is false.
      return Number(osVersion) >= 10 ? "Segoe UI" : "Times New Roman";
    case "iOS":
    case "Mac OS":
    case "Mac OS X":
      return "-apple-system";
    case "Android":
      return "Roboto";
    default:
      return "_sans";
  }
}

function testCookie(): boolean {
  // Outside a page, as in Node, there is nothing to write a cookie to.
  if (typeof document === "undefined") return false;
  // biome-ignore lint/suspicious/noDocumentCookie: the question is whether this very way works
  document.cookie = "testcookie";
  return document.cookie.includes("testcookie");
}

function plugInVersion({ plugins }: BrowserReport): string {
  const description = plugins?.[PLUG_IN]?.description ?? "";
  // Needs a space after the version and takes the digits at the very end: "11.2 r202" stays "11.2
  // r202", while "11.2 beta" has none and becomes "11.2 r0". A missing plug-in leaves an empty
  // description, which does not match.
  const found = /(\d+)\.(\d+)\s+[a-z]*(\d*)$/i.exec(description);
  return found ? `${found[1]}.${found[2]} r${found[3] || 0}` : "no check";
}

const UNKNOWN: BrowserReport = {
  userAgent: "",
  appName: "",
  appVersion: "",
  platform: "",
  maxTouchPoints: 0,
};

/** The device that the program runs on, looked at once. */
export const device = detectDevice(
  (globalThis.navigator as unknown as BrowserReport | undefined) ?? UNKNOWN,
);
