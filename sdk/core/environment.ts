/**
 * Works out the player's browser, system, platform and language from the navigator, once, while
 * the module loads, and shares the result as `environment`. Two tables are searched from the top
 * and the first hit wins, so moving an entry can change the answer. A browser missing from its
 * table is named by the tail of its user agent.
 */
export const DevicePlatform = {
  WINDOWS: "windows",
  MACOS: "macos",
  IOS: "ios",
  ANDROID: "android",
  LINUX: "linux",
  UNKNOWN: "unknown",
} as const;

export interface Environment {
  readonly browser: string;
  readonly os: string;
  readonly platform: string;
  readonly language: string;
}

/** The order decides: browsers name their relatives too. */
const BROWSERS: readonly (readonly [string, string])[] = [
  ["Opera", "Opera"],
  [" OPR", "Opera"],
  ["MSIE", "Microsoft Internet Explorer"],
  ["Edge", "Microsoft Edge"],
  ["Chrome", "Chrome"],
  ["Safari", "Safari"],
  ["Firefox", "Firefox"],
  ["Trident/", "Microsoft Internet Explorer"],
];

/** Here too: Android names Linux, and an iPhone names Mac OS X. */
const SYSTEMS: readonly (readonly [RegExp, string, string])[] = [
  [
    /Windows (NT|XP|ME|CE|[12789])|Win(dows_| )?9[58x]|WinNT|Win16/,
    "Windows",
    DevicePlatform.WINDOWS,
  ],
  [/Android/, "Android", DevicePlatform.ANDROID],
  [/OpenBSD/, "Open BSD", DevicePlatform.UNKNOWN],
  [/SunOS/, "Sun OS", DevicePlatform.UNKNOWN],
  [/Linux|X11/, "Linux", DevicePlatform.LINUX],
  [/iPhone|iPad|iPod/, "iOS", DevicePlatform.IOS],
  [/Mac OS X/, "Mac OS X", DevicePlatform.MACOS],
  [/MacPPC|MacIntel|Mac_PowerPC|Macintosh/, "Mac OS", DevicePlatform.MACOS],
  [/QNX/, "QNX", DevicePlatform.UNKNOWN],
  [/UNIX/, "UNIX", DevicePlatform.UNKNOWN],
  [/BeOS/, "BeOS", DevicePlatform.UNKNOWN],
  [/OS\/2/, "OS/2", DevicePlatform.UNKNOWN],
  [
    /nuhk|Googlebot|Yammybot|Openbot|Slurp|MSNBot|Ask Jeeves\/Teoma|ia_archiver/,
    "Search Bot",
    DevicePlatform.UNKNOWN,
  ],
];

type Browser = Pick<Navigator, "userAgent" | "appName" | "language" | "languages">;

export function detectEnvironment(navigator: Browser): Environment {
  const { userAgent, appName, language, languages } = navigator;
  // A user agent with "Linux; Android 13" hits the Android entry before the Linux one, and gives
  // os "Android" with platform "android".
  const system = SYSTEMS.find(([pattern]) => pattern.test(userAgent));
  // Without a hit the system is "-" and its platform "unknown". `||` lets an empty language fall
  // through to the next source, which `??` would keep.
  return {
    browser:
      BROWSERS.find(([mark]) => userAgent.includes(mark))?.[1] ?? ownName(userAgent, appName),
    os: system?.[1] ?? "-",
    platform: system?.[2] ?? DevicePlatform.UNKNOWN,
    language: languages?.[0] || language || "en-US",
  };
}

/** An unknown browser names itself last, as in "Name/1.0". */
function ownName(userAgent: string, appName: string): string {
  // "Foo/2.0 Bar/1.0" gives "Bar"; a last word without a slash gives "".
  const name = /(?:^| )([^ ]*)\/[^ ]*$/.exec(userAgent)?.[1] ?? "";
  // Both cases agree where no letter has two of them, as in "" or "5", and then `appName` stands
  // in.
  return name.toLowerCase() === name.toUpperCase() ? appName : name;
}

export const environment = detectEnvironment(navigator);
