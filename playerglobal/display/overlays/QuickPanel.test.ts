import "../../startup/asc";
import { afterEach, expect, test, vi } from "vitest";
import { SoundMixer } from "../../media/SoundMixer";
import { QuickPanel } from "./QuickPanel";

afterEach(() => {
  vi.restoreAllMocks();
  SoundMixer.__setMute(false);
  localStorage.clear();
});

const fire = (target: Element, ...types: string[]): void => {
  for (const type of types) {
    target.dispatchEvent(new globalThis.Event(type, { bubbles: true, cancelable: true }));
  }
};

test.each([
  ["mouse", "mousedown", "mouseup"],
  ["touch", "touchstart", "touchend"],
])("the %s opens the panel and switches sound off for good", (_, down, up) => {
  let now = 0;
  vi.spyOn(performance, "now").mockImplementation(() => now);
  const panel = new QuickPanel({ align: "right", buttons: ["sound", "nonsense"] });
  panel.setViewport(0, 0, 960, 540);
  expect(panel.body.style.transform).toBe("matrix(-0.5, 0, 0, 0.5, 960, 0)");
  const [toggle, box] = panel.body.children;
  expect(box.children.length).toBe(1);
  fire(toggle, down, up);
  expect(panel.showed).toBe(true);
  fire(box.children[0], down, up);
  expect(SoundMixer.__muted, "while the buttons still move").toBe(false);
  now = 1000;
  fire(box.children[0], down, up);
  expect([SoundMixer.__muted, panel.getSavedState("sound")]).toEqual([true, 1]);
  SoundMixer.__setMute(false);
  new QuickPanel({ buttons: ["sound"] });
  expect(SoundMixer.__muted, "in the next visit").toBe(true);
});
