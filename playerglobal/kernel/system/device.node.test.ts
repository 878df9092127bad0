/*
 * Feeds made-up browser reports to `detectDevice` and compares seven of the values it finds;
 * cookies and the plug-in version are left out. A second test pins the Chrome version on Android
 * from which WebAssembly is used. Neither needs a page, since the reports are plain objects.
 */
import { expect, test } from "vitest";
import { type BrowserReport, detectDevice } from "./device";
import { isWebAssemblyUsable } from "./webAssembly";

const WEBKIT = "AppleWebKit/537.36 (KHTML, like Gecko)";

function detect(system: string, rest: string, more: Partial<BrowserReport> = {}) {
  // The user agent is this text behind "Mozilla/", so both fields carry the same words unless
  // `more` replaces one.
  const appVersion = `5.0 (${system}) ${rest}`;
  return detectDevice({
    userAgent: `Mozilla/${appVersion}`,
    appName: "Netscape",
    appVersion,
    platform: "",
    maxTouchPoints: 0,
    cookieEnabled: true,
    ...more,
  });
}

const windows = "Windows NT 10.0; Win64; x64";
const mac = "Macintosh; Intel Mac OS X 10_15_7";
const iPhone = "iPhone; CPU iPhone OS 16_4 like Mac OS X";

// The two Mac rows show what a touch screen changes: with 5 touch points the announced 15.4 gives
// way to the fixed 13.0 and the system becomes iOS. "Sea/3.2" is in no table and takes the path
// for unknown browsers.
test.each([
  [
    detect(windows, `${WEBKIT} Chrome/120.0.1.2 Safari/537.36`),
    ["Chrome", "120.0.1.2", "Chromium", "Windows", "10", "Segoe UI", false],
  ],
  [
    detect(windows, `${WEBKIT} Chrome/64.0 Safari/537.36 Edge/17.17134`),
    ["Microsoft Edge", "17.17134", "Chakra", "Windows", "10", "Segoe UI", false],
  ],
  [
    detect("Linux; Android 13; Pixel 7", `${WEBKIT} Chrome/116.0.0.0 Mobile Safari/537.36`),
    ["Chrome", "116.0.0.0", "Chromium", "Android", "13", "Roboto", true],
  ],
  [
    detect(mac, `${WEBKIT} Version/15.4 Safari/605.1.15`, { platform: "MacIntel" }),
    ["Safari", "15.4", "WebKit", "Mac OS X", "10_15_7", "-apple-system", false],
  ],
  [
    detect(mac, "Version/15.4 Safari/605.1.15", { platform: "MacIntel", maxTouchPoints: 5 }),
    ["Safari", "13.0", "WebKit", "iOS", "13.0", "-apple-system", true],
  ],
  [
    detect(iPhone, `${WEBKIT} Version/16.4 Mobile/15E148 Safari/604.1`),
    ["Safari", "16.4", "WebKit", "iOS", "16.4", "-apple-system", true],
  ],
  [
    detect("Windows NT 6.1; rv:99.0", "Gecko/20100101 Firefox/99.0"),
    ["Firefox", "99.0", "Monkey", "Windows", "7", "Times New Roman", false],
  ],
  [detect("Haiku", "Sea/3.2"), ["Sea", "3.2", "Chromium", "-", "-", "_sans", false]],
])("$browser on $os", (found, expected) => {
  const { browser, browserVersion, browserEngine, os, osVersion, font, mobile } = found;
  expect([browser, browserVersion, browserEngine, os, osVersion, font, mobile]).toEqual(expected);
});

test("WebAssembly is not used where it is known to fail", () => {
  // The limit lies between 92 and 93, so both sides of it are tried.
  const agentOf = (version: number) => `Linux; Android 11 ${WEBKIT} Chrome/${version}.0 Mobile`;
  expect([91, 92, 93].map((version) => isWebAssemblyUsable(agentOf(version)))).toEqual([
    false,
    false,
    true,
  ]);
});
