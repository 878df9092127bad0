/*
 * Drives a real browser against a small program and checks what its stage hears and shows. Events
 * arrive as lines in a global log, which is emptied on reading, so an expectation sees just what
 * came since the last take. Pictures are checked by the colours at chosen points. Some tests share
 * one desktop page and have to leave it usable for the next; those that need another size, touch
 * or a lost GPU context open a page of their own and close it.
 */
import { type BrowserContextOptions, type CDPSession, devices, type Page } from "playwright";
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import type { StageParams } from "./parts";
import { colorsAt, StagePages } from "./testing/stagePage";

const PARAMS: StageParams = { parent: "game", autoSize: 100 };
/**
 * The viewport and the scale factor stand after the spread, so they replace the device's own
 * values.
 */
const PHONE = {
  ...devices["Pixel 5"],
  viewport: { width: 325, height: 500 },
  deviceScaleFactor: 1,
};
const DESKTOP = { viewport: { width: 650, height: 500 } };

// This limit holds for tests and not for hooks, so beforeAll brings its own.
vi.setConfig({ testTimeout: 60_000 });
/** For what the page is waited for. */
const SOON = { timeout: 10_000 };

let pages: StagePages;

beforeAll(async () => {
  pages = await StagePages.start("playerglobal/startup/testing/program.ts");
}, 60_000);
afterAll(() => pages?.close());

const open = (options: BrowserContextOptions, params = PARAMS): Promise<Page> =>
  pages.open(options, params);

/**
 * splice(0) hands over the lines and empties the log in one step, so no line is lost between two
 * takes or read twice.
 */
const takeLog = (page: Page): Promise<string[]> => page.evaluate(() => eventLog.splice(0));

/** A page that other tests use, too. */
async function shareDesktop(): Promise<Page> {
  const page = await pages.share(DESKTOP, PARAMS);
  // A focus left by an earlier test would decide where keys go. The log is emptied after this,
  // since giving up the focus can write lines, too.
  await page.evaluate(() => {
    stage.focus = null;
  });
  await takeLog(page);
  return page;
}

test("the mouse, on a desktop", async () => {
  const page = await shareDesktop();
  // Brings the pointer to A from wherever an earlier test left it; the lines of this move are
  // dropped.
  await page.mouse.move(150, 250);
  await takeLog(page);
  await page.mouse.move(350, 250);
  // P is entered together with C and hears a rollOver, but the mouseOver is C's alone.
  expect(await takeLog(page)).toEqual([
    "A: mouseOut (C)",
    "A: rollOut (C)",
    "C: mouseOver (A)",
    "C: rollOver (A)",
    "P: rollOver (A)",
  ]);
  await page.mouse.move(150, 250);
  await takeLog(page);

  await page.mouse.dblclick(150, 250);
  // The focus moves before the first mouseDown is heard. The second press carries the count 2, and
  // doubleClick comes after the second click, not in place of it.
  expect(await takeLog(page)).toEqual([
    "stage: mouseFocusChange (A)",
    "A: focusIn",
    "A: mouseDown 1",
    "A: mouseUp",
    "A: click",
    "A: mouseDown 2",
    "A: mouseUp",
    "A: click",
    "A: doubleClick",
  ]);
  expect(await page.evaluate("pressedAt")).toEqual([50, 50, 150]);
  expect(await page.evaluate(() => document.body.style.cursor)).toBe("pointer");

  // Pressed on A and let go over C: C hears the mouseUp, A a releaseOutside, and neither a click.
  await page.mouse.down();
  await page.mouse.move(350, 250);
  await takeLog(page);
  await page.mouse.up();
  expect(await takeLog(page)).toEqual(["C: mouseUp", "A: releaseOutside"]);

  await page.mouse.click(350, 250, { button: "right" });
  expect(await takeLog(page)).toEqual([
    "C: rightMouseDown",
    "C: contextMenu",
    "stage: rightClick",
    "C: rightMouseUp",
  ]);

  await page.mouse.wheel(120, 0);
  await page.mouse.wheel(0, 120);
  // The sideways turn leaves no line. Each try of the poll empties the log, so the awaited lines
  // have to come within a single take.
  await expect.poll(() => takeLog(page), SOON).toEqual(["C: mouseWheel -3"]);
  const wheel = await page.evaluate(async () => {
    // Trackpads turn the wheel by parts of a step.
    const part = { wheelDeltaY: 30, clientX: 350, clientY: 250, bubbles: true } as WheelEventInit;
    // Four parts of 30 make the 120 of a whole step, which counts 3 as above; the fifth part must
    // not bring a second line.
    for (let i = 0; i < 5; i++) {
      document.querySelector("canvas")!.dispatchEvent(new WheelEvent("wheel", part));
      await new Promise((resolve) => setTimeout(resolve, 5));
    }
    return eventLog.splice(0);
  });
  expect(wheel).toEqual(["C: mouseWheel 3"]);
});

test("what the page has beside or over the stage can be dragged and scrolled", async () => {
  const page = await shareDesktop();
  const slider = page.locator("input[type=range]");
  await page.evaluate(() => {
    const style = "position:fixed;left:0;top:0;width:200px;height:20px;margin:0;z-index:99";
    document.body.insertAdjacentHTML("beforeend", `<input type=range value=0 style="${style}">`);
  });
  await page.mouse.move(5, 10);
  await page.mouse.down();
  await page.mouse.move(100, 10, { steps: 3 });
  await page.mouse.up();
  // A range runs from 0 to 100 by default, so 100 of 200 pixels is about 50; the lower bound
  // leaves room for the width of the thumb.
  expect(Number(await slider.inputValue())).toBeGreaterThan(30);
  const isFree = slider.evaluate(
    (element) =>
      new Promise((tell) => {
        // The window comes last when an event bubbles, so by then a handler on the way would have
        // called preventDefault. The listener has to be added before the dispatch, which runs at
        // once.
        window.addEventListener("wheel", (event) => tell(!event.defaultPrevented), { once: true });
        element.dispatchEvent(
          new WheelEvent("wheel", { deltaY: 1, bubbles: true, cancelable: true }),
        );
      }),
  );
  expect(await isFree).toBe(true);
  // The page is shared: the slider would go on covering the top left corner in later tests.
  await slider.evaluate((element) => element.remove());
});

test("keys go to the object with the focus, else to the stage", async () => {
  const page = await shareDesktop();
  await page.keyboard.press("a");
  // The numbers are the key code and the character code: 65 for the key, 97 for the small letter.
  // An arrow key has no character and gives 0.
  expect(await takeLog(page)).toEqual(["stage: keyDown 65 97", "stage: keyUp 65 97"]);
  await page.mouse.click(350, 250);
  await takeLog(page);
  await page.keyboard.press("ArrowLeft");
  expect(await takeLog(page)).toEqual(["C: keyDown 37 0", "C: keyUp 37 0"]);
  await page.mouse.click(600, 250);
  // Searching for "ocus" finds both spellings, focusOut and mouseFocusChange.
  expect((await takeLog(page)).filter((line) => line.includes("ocus"))).toEqual([
    "C: mouseFocusChange",
    "C: focusOut",
  ]);

  await page.mouse.click(350, 250);
  await page.keyboard.down("b");
  await page.evaluate(() => {
    const { parent } = stage.focus!;
    // removeChildAt runs while bind gets its arguments, so the object leaves now, with the key
    // still down, and comeBack only adds it again. This relies on the focused object being its
    // parent's first child. The call at the end restores the shared page.
    Object.assign(globalThis, {
      comeBack: parent!.addChild.bind(parent, parent!.removeChildAt(0)),
    });
  });
  await takeLog(page);
  await page.keyboard.up("b");
  expect(await takeLog(page), "who has left hears no keys").toEqual(["stage: keyUp 66 98"]);
  await page.evaluate("comeBack()");
});

test("each button that goes down comes up, whatever the others do", async () => {
  const page = await shareDesktop();
  await page.mouse.move(150, 250);
  // The second button is let go first, last, or after the first one, so a state kept for one
  // button alone would lose a release.
  const orders = [
    ["down left", "down right", "up right", "up left"],
    ["down right", "down left", "up right", "up left"],
    ["down left", "down middle", "up left", "up middle"],
  ];
  for (const order of orders) {
    await takeLog(page);
    for (const step of order) {
      // The cast to "left" only satisfies the type; the value can be right or middle as well.
      const [way, button] = step.split(" ") as ["down" | "up", "left"];
      await page.mouse[way]({ button });
    }
    // Keeps the event name with its prefix, so "C: rightMouseDown" becomes "rightMouseDown"; lines
    // without a press or release, such as clicks, add nothing.
    const heard = (await takeLog(page)).flatMap((line) => /\w*mouse(?:Down|Up)/i.exec(line) ?? []);
    // The middle button is expected under the names of the right one: "down middle" becomes
    // "rightMouseDown".
    const wanted = order.map((step) => {
      const name = step.startsWith("down") ? "ouseDown" : "ouseUp";
      return step.endsWith("left") ? `m${name}` : `rightM${name}`;
    });
    expect(heard).toEqual(wanted);
  }
});

type Finger = readonly [id: number, x: number, y: number];
/**
 * Raw protocol events, because the touchscreen of Playwright only taps and cannot hold or add
 * fingers. The fingers given are those on the glass; none are given when they end.
 */
const touch = (session: CDPSession, type: string, ...fingers: Finger[]): Promise<unknown> =>
  session.send("Input.dispatchTouchEvent", {
    type: type as "touchStart",
    touchPoints: fingers.map(([id, x, y]) => ({ id, x, y })),
  });

test("touches, on a phone", async () => {
  // The stage is shown at half its size, from 125 down.
  const page = await open(PHONE);
  const session = await page.context().newCDPSession(page);
  await page.evaluate(() => {
    const touches = asc.definition("zovir.ui::Multitouch") as unknown as { inputMode: string };
    touches.inputMode = "touchPoint";
  });
  // This is (150, 250) of the stage: 150 / 2 = 75 across, and 125 + 250 / 2 = 250 down.
  await touch(session, "touchStart", [5, 75, 250]);
  await touch(session, "touchEnd");
  // One finger is heard both as a mouse and as a touch. The mouse also leaves A at the end, since
  // a lifted finger points at nothing. The browser's id 5 is logged as 0.
  expect(await takeLog(page)).toEqual([
    "A: mouseOver",
    "A: rollOver",
    "stage: rollOver",
    "stage: mouseFocusChange (A)",
    "A: focusIn",
    "A: mouseDown 1",
    "A: touchBegin 0",
    "A: mouseUp",
    "A: click",
    "A: mouseOut",
    "A: rollOut",
    "stage: rollOut",
    "A: touchEnd 0",
    "A: touchTap 0",
  ]);

  await touch(session, "touchStart", [1, 75, 250]);
  await takeLog(page);
  await touch(session, "touchStart", [1, 75, 250], [2, 175, 250]);
  // Only the first finger acts as the mouse, so the second brings no mouseOver or mouseDown. The
  // ids 1 and 2 are logged as 0 and 1.
  expect(await takeLog(page)).toEqual(["C: touchBegin 1"]);
  await touch(session, "touchCancel");
  // Sorted, because the order between the fingers does not matter here. A cancelled touch comes up
  // without a click or a touchTap.
  expect((await takeLog(page)).sort()).toEqual([
    "A: mouseOut",
    "A: mouseUp",
    "A: rollOut",
    "A: touchEnd 0",
    "C: touchEnd 1",
    "stage: rollOut",
  ]);
  await page.close();
});

test("a touch leaves the mouse as it was, and is not taken for one as well", async () => {
  const page = await open({ ...DESKTOP, hasTouch: true });
  await page.touchscreen.tap(150, 250);
  const clicks = async (): Promise<string[]> =>
    (await takeLog(page)).filter((line) => line.endsWith(" click"));
  // Browsers may send mouse events of their own after a tap; the pause lets them arrive, so that a
  // second click would show in the log.
  await page.waitForTimeout(500);
  expect(await clicks()).toEqual(["A: click"]);
  // Browsers that do not say which mouse events they make of a touch.
  const press = (x: number): Promise<unknown> =>
    page.evaluate((clientX) => {
      for (const type of ["mousedown", "mouseup"]) {
        const event = new globalThis.MouseEvent(type, { clientX, clientY: 255, bubbles: true });
        document.querySelector("canvas")!.dispatchEvent(event);
      }
    }, x);
  await page.touchscreen.tap(150, 250);
  // Ten pixels beside the tap and right after it, this press counts as its echo. The next one, at
  // 350, is too far away for that and must click on C.
  await press(160);
  expect(await clicks()).toEqual(["A: click"]);
  await press(350);
  expect(await clicks()).toEqual(["C: click"]);
  await page.mouse.move(150, 250);
  expect(await takeLog(page)).toContain("A: rollOver");
  await page.close();
});

test("keys and buttons that are let go elsewhere come up", async () => {
  const page = await shareDesktop();
  await page.mouse.click(150, 250);
  await page.keyboard.down("a");
  await takeLog(page);
  await page.evaluate(() => window.dispatchEvent(new globalThis.Event("blur")));
  // The key is still down and no keyup has come from the browser; the blur alone must release it.
  expect(await takeLog(page)).toEqual(["A: keyUp 65 97"]);
  await page.keyboard.down("Meta");
  await page.keyboard.down("ArrowLeft");
  // ArrowLeft is not let go in this test: the end of Meta has to bring its keyUp.
  await page.keyboard.up("Meta");
  expect((await takeLog(page)).at(-1)).toBe("A: keyUp 37 0");

  await page.mouse.down();
  const session = await page.context().newCDPSession(page);
  await takeLog(page);
  // A move that reports no buttons although one went down means that it was let go out of sight.
  // The mouse of Playwright would report the button as held, hence the raw event.
  await session.send("Input.dispatchMouseEvent", {
    type: "mouseMoved",
    x: 350,
    y: 250,
    buttons: 0,
  });
  const log = await takeLog(page);
  expect(log.slice(0, 2)).toEqual(["stage: mouseUp", "A: releaseOutside"]);
  expect(log.join()).toContain("C: rollOver");
});

test("the pointer finds its object on a canvas that is stretched, scrolled or framed", async () => {
  const page = await open(DESKTOP, { ...PARAMS, autoSize: 1000 });
  const clickAt = async (x: number, y: number): Promise<unknown> => {
    await page.mouse.click(x, y);
    return page.evaluate("pressedAt");
  };
  await page.setViewportSize({ width: 325, height: 250 });
  // The old picture fills the page until the new size has come to rest.
  await page.waitForFunction(() => document.querySelector("canvas")!.clientWidth === 325);
  // The stage keeps its 650 pixels while the canvas is shown at half of that, so the click at (75,
  // 125) means (150, 250).
  expect(await page.evaluate(() => stage._viewport.width)).toBe(650);
  expect(await clickAt(75, 125)).toEqual([50, 50, 150]);

  await page.setViewportSize(DESKTOP.viewport);
  await page.evaluate(() => {
    const box = document.createElement("div");
    box.style.cssText = "overflow:auto;height:400px;border:20px solid";
    const game = document.getElementById("game")!;
    game.replaceWith(box);
    box.append(game);
    game.style.cssText = "width:650px;height:500px";
    box.scrollTop = 50;
  });
  // Border and scrolling have to be taken into account: 170 - 20 = 150 across, and 220 - 20 + 50 =
  // 250 down, the same point as before.
  expect(await clickAt(170, 220)).toEqual([50, 50, 150]);
  await page.close();
});

/** Of the marks at the left and right of the top, and the left and right of the bottom. */
const MARKS = ["100", "010", "001", "101"];

/**
 * In pixels of the page, not of the stage; null stands for a mark that is cut off.
 */
type Place = readonly [x: number, y: number];
/** Scale mode, alignment, size of the page, and where the four marks are seen. */
const FITS: readonly (readonly [string, string, Place, (Place | null)[]])[] = [
  [
    "showAll",
    "",
    [650, 900],
    [
      [5, 205],
      [645, 205],
      [5, 695],
      [645, 695],
    ],
  ],
  [
    "showAll",
    "TL",
    [650, 800],
    [
      [5, 5],
      [645, 5],
      [5, 495],
      [645, 495],
    ],
  ],
  [
    "exactFit",
    "",
    [325, 750],
    [
      [5, 15],
      [320, 15],
      [5, 735],
      [320, 735],
    ],
  ],
  ["noBorder", "BR", [325, 500], [null, [315, 5], null, [320, 495]]],
  [
    "noScale",
    "R",
    [700, 550],
    [
      [55, 30],
      [695, 30],
      [55, 520],
      [695, 520],
    ],
  ],
];

test("scale modes and alignments put the stage where it belongs, also after a resize", async () => {
  // A size that no row of the table has, so the first row is a real resize, too.
  const page = await open({ viewport: { width: 640, height: 480 } });
  // For "showAll" at 650 × 900 the picture is 500 high, and half of the spare 400 lies above it:
  // the mark at 5 is seen at 205. For "noScale" with "R" at 700 × 550, the spare 50 across lies at
  // the left and the spare 50 down is halved: (5, 5) is seen at (55, 30).
  for (const [scaleMode, align, [width, height], places] of FITS) {
    // The void keeps evaluate from sending the stage itself back as the result.
    await page.evaluate((settings) => void Object.assign(stage, settings), { scaleMode, align });
    await page.setViewportSize({ width, height });
    // Neighbouring rows can have the same width, and then this passes at once; the poll on the
    // colours waits for the rest.
    await page.waitForFunction((wanted) => stage._viewport.width === wanted, width);
    const seen = places.flatMap((place, i) => (place ? [[place, MARKS[i]] as const] : []));
    await expect
      .poll(() => colorsAt(page, ...seen.map(([place]) => place)), SOON)
      .toEqual(seen.map(([, color]) => color));
    // In the other modes the stage keeps its size and is only scaled, so there is nothing to
    // announce.
    const resizes = (await takeLog(page)).includes("stage: resize");
    expect(resizes).toBe(scaleMode === "noScale");
  }
  expect(await page.evaluate(() => [stage.stageWidth, stage.stageHeight])).toEqual([700, 550]);
  await page.close();
});

test("a program made for landscape is shown turned on a phone that is held upright", async () => {
  const mobile = { orientation: "landscape", maximize: false };
  const page = await open(PHONE, { ...PARAMS, mobile });
  // 500 × 325 pixels, seen from the side: the top is at the right.
  const marks = [
    [322, 42],
    [322, 458],
    [3, 42],
    [3, 458],
  ] as const;
  // The scale is 325 / 500 = 0.65, so the picture is 422.5 long with 38.75 free at each end. The
  // mark at (5, 5) lies 38.75 + 3.25 = 42 down and about 3 from the right edge, at 322.
  await expect.poll(() => colorsAt(page, ...marks), SOON).toEqual(MARKS);
  const session = await page.context().newCDPSession(page);
  // The middle of A, at (150, 250) of the stage.
  await touch(session, "touchStart", [0, 162, 136]);
  expect(await takeLog(page)).toContain("A: mouseDown 1");
  // With the phone held sideways the picture is no longer turned, so the same marks are found from
  // the top left.
  await page.setViewportSize({ width: 500, height: 325 });
  await expect.poll(() => takeLog(page), SOON).toContain("stage: orientationChange landscape");
  await expect
    .poll(() => colorsAt(page, [42, 3], [458, 3], [42, 322], [458, 322]), SOON)
    .toEqual(MARKS);
  await page.close();
});

test("full screen is taken on a press and given back", async () => {
  const page = await shareDesktop();
  await page.evaluate(() => {
    // Browsers grant full screen only during a user's action, so the state is set inside a handler
    // of the release.
    addEventListener("mouseup", () => (stage.displayState = "fullScreen"), { once: true });
  });
  await page.mouse.click(600, 250);
  await expect.poll(() => takeLog(page), SOON).toContain("stage: fullScreen true");
  // In full screen the stage's element hangs directly in the body of the page; afterwards it has
  // to be back in its parent.
  expect(
    await page.evaluate(() => [stage.displayState, stage.body?.parentElement?.tagName]),
  ).toEqual(["fullScreen", "BODY"]);
  await page.evaluate(() => (stage.displayState = "normal"));
  await expect.poll(() => takeLog(page), SOON).toContain("stage: fullScreen false");
  expect(await page.evaluate(() => stage.body?.parentElement?.id)).toBe("game");
  await expect
    .poll(() => colorsAt(page, [5, 5], [645, 5], [5, 495], [645, 495]), SOON)
    .toEqual(MARKS);
});

test("a hidden page lets go of the mouse and the focus, and time stands still", async () => {
  const page = await open(PHONE);
  const session = await page.context().newCDPSession(page);
  await touch(session, "touchStart", [0, 75, 250]);
  await takeLog(page);
  const ticks = await page.evaluate(async () => {
    let count = 0;
    const hide = (isHidden: boolean): void => {
      // An own property hides the getter that the document inherits. It must be configurable, or
      // the second call could not change it.
      Object.defineProperty(document, "hidden", { value: isHidden, configurable: true });
      document.dispatchEvent(new globalThis.Event("visibilitychange"));
    };
    // This is the program's timer, which has to stop, while the plain setTimeout below goes on
    // measuring real time.
    asc.async.setInterval(() => count++, 1);
    hide(true);
    await new Promise((resolve) => setTimeout(resolve, 200));
    const hidden = count;
    hide(false);
    await new Promise((resolve) => setTimeout(resolve, 300));
    return [hidden, count > 0];
  });
  expect(ticks).toEqual([0, true]);
  const log = await takeLog(page);
  // The finger is still down when the page is hidden, so the press ends as a releaseOutside,
  // without a click.
  expect(log.slice(0, 4)).toEqual([
    "stage: mouseUp",
    "A: releaseOutside",
    "A: mouseOut",
    "A: rollOut",
  ]);
  expect(log.slice(-3)).toEqual(["A: focusOut", "stage: deactivate", "stage: activate"]);
  await page.close();
});

test("a lost GPU context leads to a screen with a button that loads the page anew", async () => {
  const page = await open(DESKTOP);
  await page.evaluate(() => {
    const canvas = document.querySelector("canvas")!;
    canvas.getContext("webgl2")!.getExtension("WEBGL_lose_context")!.loseContext();
  });
  const button = page.getByRole("button", { name: "Continue" });
  await button.waitFor();
  const isPaused = await page.evaluate(() => {
    Object.defineProperty(document, "hidden", { configurable: true, value: true });
    document.dispatchEvent(new globalThis.Event("visibilitychange"));
    // The page now counts as hidden, which would pause a running stage; this one must no longer
    // react.
    return stage._clock.isPaused;
  });
  expect(isPaused, "a stopped stage hears of the page").toBe(false);

  // With its own clock the page can be moved on by five seconds below without waiting for them.
  await page.clock.install();
  // After a crash browsers refuse new contexts for a while.
  await page.addInitScript(() => {
    const give = HTMLCanvasElement.prototype.getContext as (...args: unknown[]) => null;
    HTMLCanvasElement.prototype.getContext = function (this: HTMLCanvasElement, ...args) {
      // The mark lies in sessionStorage because that outlasts a reload of the tab, as a variable
      // would not.
      const isRefused = args[0].includes("webgl") && sessionStorage.getItem("gpu") !== "back";
      return isRefused ? null : give.apply(this, args);
    };
  });
  // Waiting starts before the click, since a load that is over sooner would be missed.
  let loaded = page.waitForEvent("load");
  await button.click();
  await loaded;
  await page.evaluate((params) => createStage(params), PARAMS);
  await page.getByText("switched off its graphics for the moment").waitFor();
  await page.getByRole("button", { name: "Try again" }).waitFor();
  loaded = page.waitForEvent("load");
  await page.evaluate(() => sessionStorage.setItem("gpu", "back"));
  // Nobody presses "Try again": once contexts are given again, the passing of time alone must load
  // the page.
  await page.clock.fastForward(5000);
  await loaded;
  await page.close();
});
