import { expect, test } from "vitest";
import { detectEnvironment } from "./environment";
import { domainOf, hostOf } from "./page";

const WEBKIT = "AppleWebKit/537.36 (KHTML, like Gecko)";

test.each([
  [
    `Mozilla/5.0 (Windows NT 10.0; Win64) ${WEBKIT} Chrome/1 Safari/1 Edge/18`,
    "Microsoft Edge",
    "Windows",
    "windows",
  ],
  [`Mozilla/5.0 (Windows NT 6.1) ${WEBKIT} Chrome/1 Safari/1 OPR/9`, "Opera", "Windows", "windows"],
  [
    `Mozilla/5.0 (Linux; Android 14) ${WEBKIT} Chrome/1 Mobile Safari/1`,
    "Chrome",
    "Android",
    "android",
  ],
  [
    "Mozilla/5.0 (iPhone; CPU iPhone OS 17_0 like Mac OS X) Version/17 Safari/1",
    "Safari",
    "iOS",
    "ios",
  ],
  [
    "Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15) Version/17 Safari/1",
    "Safari",
    "Mac OS X",
    "macos",
  ],
  [`Mozilla/5.0 (X11; CrOS x86_64) ${WEBKIT} Chrome/1 Safari/1`, "Chrome", "Linux", "linux"],
  ["Mozilla/5.0 (X11; Linux) Gecko/1 Firefox/130", "Firefox", "Linux", "linux"],
  ["Mozilla/5.0 (compatible) Googlebot", "Own name", "Search Bot", "unknown"],
  ["Something Reader/2", "Reader", "-", "unknown"],
])("%s", (userAgent, browser, os, platform) => {
  const found = detectEnvironment({ userAgent, appName: "Own name", language: "", languages: [] });
  expect(found).toEqual({ browser, os, platform, language: "en-US" });
});

test.each([
  ["https://www3.games.example.com:8080/play", "games.example.com", "example.com"],
  ["http://a.b.example.co.uk/", "a.b.example.co.uk", "example.co.uk"],
  ["file:///game/index.html", "localhost", "localhost"],
])("%s stands on %s, of %s", (address, host, domain) => {
  expect(hostOf(address)).toBe(host);
  expect(domainOf(host)).toBe(domain);
});
