/*
 * Drives the bridge with events of a faked phone shell and compares what follows as one ordered
 * list: calls to the shell and public events both land in `heard`. The bridge is installed once
 * for all the tests, so its listeners, the windows and the reasons for rest carry over from one
 * test to the next, and each test has to end with its window closed.
 */
import { beforeAll, beforeEach, expect, test } from "vitest";
import { bus } from "../core/emitter";
import { PublicEvent } from "../core/events";
import { rootLayer } from "../core/screen/rootLayer";
import { offlineWindow } from "./offlineWindow";
import { installPhoneShellBridge } from "./phoneShellBridge";

const heard: string[] = [];
const parameters: Record<string, string> = {};
/**
 * Cancelable, or else preventDefault() would leave no mark for a test to read in defaultPrevented.
 */
const shellEvent = (name: string) => {
  const event = new Event(name, { cancelable: true });
  document.dispatchEvent(event);
  return event;
};
const button = (text: string) =>
  [...document.querySelectorAll<HTMLElement>("#screen [role=button]")].find(
    ({ textContent }) => textContent?.trim() === text,
  );

beforeAll(async () => {
  // These stand before the bridge is installed, since it asks only then whether it is in a shell.
  Object.assign(window, {
    cordova: {},
    plugins: { insomnia: { keepAwake: () => heard.push("awake") } },
    CustomConfigParameters: { get: (found: (values: object) => void) => found(parameters) },
  });
  Object.assign(navigator, { app: { exitApp: () => heard.push("left") } });
  for (const name of Object.values(PublicEvent)) bus.on(name, () => heard.push(name));
  rootLayer.ensureHost();
  installPhoneShellBridge();
  shellEvent("deviceready");
  await Promise.resolve();
  expect(heard).toEqual(["awake"]);
});

beforeEach(() => {
  // Emptied in place, because the listeners hold this very array.
  heard.length = 0;
});

test("in the background the game rests in silence, until it is seen again", () => {
  shellEvent("pause");
  shellEvent("resume");
  Object.assign(window, { Varnok: { isMuted: true } });
  shellEvent("resume");
  // The second "resume" adds nothing: the rest is over already, and isMuted holds back the
  // unmuting.
  expect(heard).toEqual(["mute", "pause", "resume", "unmute"]);
});

test("the back button asks whether to leave, and the game rests meanwhile", () => {
  expect(shellEvent("backbutton").defaultPrevented).toBe(true);
  button("Yes")!.click();
  button("No")!.click();
  shellEvent("backbutton");
  shellEvent("backbutton");
  // "Yes" only records "left" here, so the window is still there for "No" to close. The last two
  // presses open it and close it again.
  expect(heard).toEqual(["pause", "left", "resume", "pause", "resume"]);
  expect(document.getElementById("screen")).toBeNull();
});

test("an open question keeps the game at rest, though the app comes back", () => {
  shellEvent("backbutton");
  shellEvent("pause");
  shellEvent("resume");
  // The background's reason is lifted, but that of the question still stands.
  expect(heard).not.toContain("resume");
  button("No")!.click();
  expect(heard.at(-1)).toBe("resume");
});

test("the offline window leaves with a tap, or when the network is back", () => {
  offlineWindow.show();
  button("Ok")!.click();
  expect(offlineWindow.isShown).toBe(false);
  offlineWindow.show();
  window.dispatchEvent(new Event("online"));
  expect(document.getElementById("screen")).toBeNull();
});

test("a panel keeps its place in the page, whatever its shape", () => {
  offlineWindow.show();
  const panel = document.getElementById("screen")!.firstElementChild!.getBoundingClientRect();
  expect(panel.width / window.innerWidth).toBeCloseTo(0.4);
  expect(panel.height / panel.width).toBeCloseTo(0.625);
  // Equal margins left and right: in a window 1000 wide the panel runs from 300 to 700, and both
  // add up to 1000.
  expect(panel.x + panel.right).toBeCloseTo(window.innerWidth);
  offlineWindow.hide();
});
