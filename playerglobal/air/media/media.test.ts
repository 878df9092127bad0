import { afterAll, afterEach, beforeAll, expect, test } from "vitest";
import { Rectangle } from "../../display/geometry/Rectangle";
import { Sprite } from "../../display/Sprite";
import { Stage } from "../../display/Stage";
import type { Page } from "../../display/stage/Page";
import type { ErrorEvent } from "../../events/ErrorEvent";
import { Event } from "../../events/Event";
import { FocusEvent } from "../../events/input/FocusEvent";
import { Keyboard } from "../../events/input/Keyboard";
import { KeyboardEvent } from "../../events/input/KeyboardEvent";
import { scheduler } from "../../kernel/async";
import { time } from "../../kernel/time";
import { CameraUI } from "./camera";
import { StageWebView } from "./StageWebView";
import { StageWebViewImpl } from "./StageWebViewImpl";

let ticks: number;
beforeAll(() => {
  ticks = window.setInterval(() => scheduler.resolve(), 5);
});
afterAll(() => clearInterval(ticks));

const hosts: HTMLElement[] = [];
afterEach(() => {
  for (const host of hosts.splice(0)) host.remove();
});

function openStage(): Stage {
  const stage = new Stage();
  const inner = document.body.appendChild(document.createElement("div"));
  hosts.push(inner);
  stage._page = { inner } as unknown as Page;
  return stage;
}
const completed = (view: StageWebView): Promise<unknown> =>
  new Promise((resolve) => view.addEventListener(Event.COMPLETE, resolve));

test("a web page lies over the stage, where the view port is", async () => {
  const stage = openStage();
  stage.__internal.__matrix.__setTo(1, 0, 0, 1, 100, 40);
  const first = new StageWebView();
  const view = new StageWebView();
  view.loadURL(`${location.origin}/www/index.html`);
  view.viewPort = new Rectangle(10, 20, 300, 200);
  expect(view.location).toBe("about:blank");
  view.stage = stage;
  const frame = stage._page!.inner.querySelector("iframe")!;
  const ratio = devicePixelRatio;
  const place = (): number[] => {
    const { left, top, width, height } = frame.getBoundingClientRect();
    const origin = stage._page!.inner.getBoundingClientRect();
    return [left - origin.left, top - origin.top, width, height].map(Math.round);
  };
  expect(getComputedStyle(frame).position).toBe("absolute");
  stage._page!.inner.style.position = "relative";
  expect(place()).toEqual([10 + 100 / ratio, 20 + 40 / ratio, 300, 200]);
  view.viewPort = new Rectangle(0, 0, 100, 50);
  expect(place()).toEqual([100 / ratio, 40 / ratio, 100, 50]);
  const { sID } = StageWebView;
  expect([frame.style.zIndex, stage.__stageWebViews]).toEqual([String(32 + sID), [view]]);

  const done = completed(view);
  view.reload();
  await done;
  expect([view.location, view.title]).toEqual([`${location.origin}/www/index.html`, "3 Wumbas"]);
  view.viewPort = null;
  expect([frame.isConnected, stage.__stageWebViews.length]).toEqual([false, 0]);
  view.dispose();
  first.dispose();
  const uses = [
    () => view.loadURL("a"),
    () => {
      view.viewPort = new Rectangle();
    },
    () => {
      view.stage = stage;
    },
  ];
  for (const use of uses) expect(use).toThrow();
  expect([view.location, view.title]).toEqual(["about:blank", ""]);
});

test("what a program shows as a text does not reach the game", async () => {
  const view = new StageWebView();
  view.viewPort = new Rectangle(0, 0, 100, 100);
  view.stage = openStage();
  const answers: unknown[] = [];
  window.addEventListener("message", ({ data }) => answers.push(data));
  const script = `
    let reached = "game";
    try { parent.document.title } catch { reached = "nothing" }
    parent.postMessage(reached, "*")`;
  view.loadString(`<title>News</title><script>${script}</script>`);
  await completed(view);
  await expect.poll(() => answers).toEqual(["nothing"]);
  expect(view.title).toBe("News");
  view.loadURL(`javascript:${script}`);
  view.loadString(`<script>parent.postMessage("later", "*")</script>`);
  await expect.poll(() => answers).toContain("later");
  expect(answers).not.toContain("game");
});

test("a web page keeps the focus, and leaves the device's keys to the stage", () => {
  const stage = new Stage();
  const keeper = new StageWebViewImpl();
  stage.addChild(keeper);
  const child = keeper.addChild(new Sprite());
  const heard: number[] = [];
  stage.addEventListener("keyDown", (event: KeyboardEvent) => {
    heard.push(event.keyCode);
    event.preventDefault();
  });
  const press = (key: number): boolean =>
    keeper.dispatchEvent(new KeyboardEvent("keyDown", false, true, 0, key));
  expect([press(Keyboard.A), press(Keyboard.BACK), heard]).toEqual([true, false, [Keyboard.BACK]]);
  keeper.dispatchEvent(new FocusEvent("focusOut", false, false, child));
  expect(stage.focus).toBe(keeper);
});

test("the device's camera program is missed once for calls that follow each other", () => {
  const camera = new CameraUI();
  const told: unknown[] = [];
  camera.addEventListener("error", (event: ErrorEvent) => {
    told.push([event.text, event.errorID]);
  });
  for (const type of ["IMAGE", null]) {
    expect(() => camera.launch(type as string)).toThrow(expect.objectContaining({ errorID: 2004 }));
  }
  const wait = (milliseconds: number): void => {
    time.advance(milliseconds);
    scheduler.resolve();
  };
  time.stop();
  camera.launch("image");
  wait(19);
  camera.launch("video");
  wait(19);
  expect(told).toEqual([]);
  wait(1);
  wait(100);
  expect(told).toEqual([["unavailable", 2014]]);
  time.release();
});
