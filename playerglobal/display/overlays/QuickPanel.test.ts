/*
 * Works the corner panel through events sent to its elements: opening it, switching sound off,
 * remembering that choice, and hiding the dots while a button of the program lies beneath them.
 * Clocks are replaced, so animations and periodic looks advance only when a test says so.
 */
import "../../startup/asc";
import { afterEach, expect, test, vi } from "vitest";
import { SoundMixer } from "../../media/SoundMixer";
import { openContext } from "../../render/testing";
import { SharedObject } from "../../services/SharedObject";
import { Sprite } from "../Sprite";
import { Page } from "../stage/Page";
import { bareStage } from "../testing";
import { QuickPanel } from "./QuickPanel";

afterEach(() => {
  vi.restoreAllMocks();
  SoundMixer.__setMute(false);
  // Another test of this page may have put another store in place of the browser's.
  SharedObject.getLocal("asc.panel-data").clear();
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
  // The unknown id makes no button, hence the single child of the box.
  const panel = new QuickPanel({ align: "right", buttons: ["sound", "nonsense"] });
  panel.setViewport(0, 0, 960, 540);
  expect(panel.body.style.transform).toBe("matrix(-0.5, 0, 0, 0.5, 960, 0)");
  const [toggle, box] = panel.body.children;
  expect(box.children.length).toBe(1);
  // Returns the state at the moment of the event, which proves that the panel opens before it
  // tells of the click.
  const onClick = vi.fn(() => panel.showed);
  panel.on("click", onClick);
  fire(toggle, down, up);
  expect(onClick, "tells of an open panel").toHaveReturnedWith(true);
  // Opening takes 200 + 100 ms, so a press at time 0 is ignored and one at 1000 counts.
  fire(box.children[0], down, up);
  expect(SoundMixer.__muted, "while the buttons still move").toBe(false);
  now = 1000;
  fire(box.children[0], down, up);
  expect([SoundMixer.__muted, panel.getSavedState("sound")]).toEqual([true, 1]);
  // Resets the mixer alone: the saved 1 stays, and the constructor of the next panel applies it.
  SoundMixer.__setMute(false);
  new QuickPanel({ buttons: ["sound"] });
  expect(SoundMixer.__muted, "in the next visit").toBe(true);
});

test("the dots give way to buttons of the program, which get a press in time", () => {
  // Has to come before the panel is made, or its interval would run on the real clock.
  vi.useFakeTimers();
  openContext(2, 960, 540);
  const stage = bareStage();
  const page = new Page(0, { parent: document.body }, [960, 540]);
  stage._page = page;
  page.canvas.style.cssText += "width:960px;height:540px";
  Object.assign(stage._viewport, { width: 960, height: 540 });
  const panel = new QuickPanel({ align: "right", buttons: ["sound"] });
  page.inner.append(panel.body);
  panel.setViewport(0, 0, 960, 540);
  const toggle = panel.body.children[0] as HTMLElement;
  const looks = (): string => {
    // Longer than the 250 ms between two looks, so at least one takes place.
    vi.advanceTimersByTime(300);
    return toggle.style.visibility;
  };
  expect(looks()).toBe("");

  const button = new Sprite();
  button.buttonMode = true;
  button.graphics.beginFill(0);
  // At half size and mirrored, the toggle spans x 915 to 960 and y 0 to 72, which this rectangle
  // overlaps.
  button.graphics.drawRect(900, 0, 60, 60);
  stage.addChild(button);
  const pressed = vi.fn();
  page.canvas.addEventListener("mousedown", pressed);
  // No look has taken place since the button was added, so the dots still show. The press itself
  // looks again and is passed on to the canvas.
  fire(toggle, "mousedown");
  expect([pressed.mock.calls.length, panel.showed, looks()]).toEqual([1, false, "hidden"]);
  button.visible = false;
  expect(looks()).toBe("");
  page.outer.remove();
  stage._page = null;
  vi.useRealTimers();
});
