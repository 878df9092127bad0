/*
 * Tests loading, dragging, option lists, windows and script access around HTMLLoader without a
 * real page engine. Before each test a fake engine is provided as the "html" service; it shows
 * pages in iframes and writes what it is told into the shared log, which the tests then compare in
 * order. Much of the work finishes later, so tests poll the log or the document until the expected
 * state is there. The service is withdrawn and the frames are removed after each test.
 */
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from "vitest";
import { Matrix } from "../../display/geometry/Matrix";
import type { Point } from "../../display/geometry/Point";
import { Rectangle } from "../../display/geometry/Rectangle";
import type { Stage } from "../../display/Stage";
import { Event } from "../../events/Event";
import { EventDispatcher } from "../../events/EventDispatcher";
import { HTTPStatusEvent } from "../../events/HTTPStatusEvent";
import { MouseEvent } from "../../events/input/MouseEvent";
import { NativeDragEvent } from "../../events/input/NativeDragEvent";
import { scheduler } from "../../kernel/async";
import { definition } from "../../kernel/definitions";
import { closeSection } from "../../kernel/sections";
import type { ByteArray } from "../../language/ByteArray";
import { ApplicationDomain } from "../../services/ApplicationDomain";
import { URLRequest } from "../../services/URLRequest";
import { URLRequestHeader } from "../../services/URLRequestHeader";
import { loadDeviceFonts } from "../../text/testing";
import { Clipboard } from "../desktop/Clipboard";
import type { NativeWindow } from "../desktop/NativeWindow";
import { CryptContext } from "../security/CryptContext";
import { type HTMLEngine, type HTMLPage, provideService, type ScriptOutcome } from "../services";
import { HTMLHost } from "./HTMLHost";
import { HTMLLoader } from "./HTMLLoader";
import { HTMLPopupWindow } from "./HTMLPopupWindow";
import { HTMLWindowCreateOptions } from "./htmlRecords";
import { JSClipboard } from "./JSClipboard";
import { ResourceLoader } from "./ResourceLoader";
import {
  __HTMLScriptArray,
  __HTMLScriptFunction,
  Package,
  PropertyEnumHelper,
} from "./scriptBridge";

/**
 * Shared by the fake engine and the tests, and renewed before each test, so the order of its lines
 * is the order of the calls.
 */
let log: string[];
/**
 * What the program last handed to scripts.init, kept so that a test can answer as the engine
 * would.
 */
let outcome: ScriptOutcome;
/** What a redirect leads to, if the page follows it. */
let follows = true;
/**
 * Pages in the order of their creation: a loader's own page comes before that of a list opened
 * over it.
 */
let frames: HTMLIFrameElement[];
let ticks: number;

beforeAll(() => {
  closeSection();
  // Calls the scheduler every 5 ms, so that work waiting for it can go on while a test polls.
  ticks = window.setInterval(() => scheduler.resolve(), 5);
});
afterAll(() => clearInterval(ticks));

/** Shows pages in frames, as far as lists of options need them. */
function createPage(loader: HTMLLoader): HTMLPage {
  const frame = document.createElement("iframe");
  frames.push(frame);
  // The loader learns that its page is ready only through this event, as it would from the engine.
  frame.onload = () => loader.dispatchEvent(new Event("complete"));
  return {
    get window() {
      // Null until loadString puts the frame into the document, because a detached iframe has no
      // window. The getter therefore has to ask anew on each read.
      return frame.contentWindow;
    },
    loadString(html: string) {
      frame.srcdoc = `<!doctype html>${html}`;
      document.body.append(frame);
    },
    resize() {},
    paint() {},
    setIsRootContent() {},
    toScreen: (place: Point) => place,
    mouseWheel: () => false,
    requestFocus() {},
  } as unknown as HTMLPage;
}

beforeEach(() => {
  log = [];
  frames = [];
  follows = true;
  const scripts = {
    init: (_object: object, given: ScriptOutcome) => {
      outcome = given;
    },
    // The fraction in 2.9 shows that both length getters cut it down to 2. Other names give an
    // object that remembers its name, from which apply builds texts such as "push(3,4)".
    get: (object: object, name: string) => (name === "length" ? 2.9 : { of: object, name }),
    set: (_object: object, name: string, value: unknown) => log.push(`${name} = ${value}`),
    apply: (method: { name?: string }, _target: unknown, args: readonly unknown[]) =>
      `${method.name || "it"}(${args})`,
    updateDocuments: () => log.push("update"),
  };
  const engine: HTMLEngine = {
    createPage,
    joinPageGroup() {},
    createPopupClient: () => ({
      itemClicked: (index) => log.push(`item ${index}`),
      closed: () => log.push("closed"),
      showOverStage: putOnStage,
      // Removes the newest frame, which is the list's own while it is the last page made.
      hide: () => frames.at(-1)!.remove(),
    }),
    createResourceClient: () => ({
      isSynchronous: false,
      canLoadDataURL: true,
      // Starts the load within init, so the ResourceLoader constructor alone sets it going.
      init: (_cancel, start) => start(),
      receivedRedirect(request, status, _headers, target) {
        const names = request.requestHeaders?.map(({ name }) => name) ?? [];
        log.push(`redirect ${status} ${request.method} ${target} ${names}`);
        // Leads to a file that the test server has, so a followed redirect ends with the lines of
        // an ordinary delivery. Null refuses the redirect.
        return follows ? new URLRequest(`${location.origin}/tsconfig.json`) : null;
      },
      receivedResponse: (status) => log.push(`response ${status}`),
      receivedData: (data: ByteArray) => log.push(`data ${data.length > 0}`),
      receivedDataOfURL: (data, isBase64) =>
        log.push(`${data.readUTFBytes(data.length)} ${isBase64}`),
      receivedAllData: () => log.push("end"),
      didFail: (url) => log.push(`failed ${url.replace(location.origin, "")}`),
      release: (isFinished) => log.push(`release ${isFinished}`),
      trace() {},
    }),
    scripts,
  };
  provideService("html", engine);
});
afterEach(() => {
  provideService("html");
  for (const frame of frames) frame.remove();
});

/**
 * Gives the loader a stage of its own that hides the inherited property, with just the members
 * that a list needs. The height of 150 returns in the check of the list's position.
 */
function putOnStage(loader: HTMLLoader): void {
  const stage = {
    stageWidth: 300,
    stageHeight: 150,
    addEventListener() {},
    removeEventListener() {},
  };
  Object.defineProperty(loader, "stage", { value: stage as unknown as Stage });
}

/**
 * The full order of calls for a load that succeeds. The release comes last, after failures too,
 * which is why tests wait for it.
 */
const DELIVERED = ["response 200", "data true", "end", "release true"];

// Data URLs are split at their first comma: in the third row ";base64," stands behind it and so
// belongs to the data. The marker is found in capitals as well, and the data is handed on still
// encoded, as "YQ==" with true. Without a comma the load fails.
test.each([
  [`${location.origin}/package.json`, DELIVERED],
  ["data:text/plain;BASE64,YQ==", ["YQ== true", "end", "release true"]],
  ["data:text/plain,a;base64,b", ["a;base64,b false", "end", "release true"]],
  ["data:text/plain", ["failed data:text/plain", "release true"]],
  ["mailto:me", ["failed mailto:me", "release true"]],
  ["http://localhost:1/", ["failed http://localhost:1/", "release true"]],
])("a page that wants %s", async (url, expected) => {
  new ResourceLoader(new URLRequest(url), null);
  await expect.poll(() => log.at(-1)).toBe("release true");
  expect(log).toEqual(expected);
});

test("the request says which languages are wanted, unless the page does", () => {
  const request = new URLRequest(`${location.origin}/package.json`);
  // Cancelled at once, as only what the constructor does to the request matters here. The release
  // then reports false.
  new ResourceLoader(request, null).cancel();
  expect(request.requestHeaders?.[0]).toMatchObject({ name: "Accept-Language" });
  expect(request.requestHeaders?.[0].value).toContain(navigator.language);
  const own = new URLRequest(`${location.origin}/package.json`);
  // The lower-case name shows that the search for an existing header ignores case; otherwise a
  // second one would be added.
  own.requestHeaders = [new URLRequestHeader("accept-language", "eo")];
  new ResourceLoader(own, null).cancel();
  expect(own.requestHeaders.map(({ value }) => value)).toEqual(["eo"]);
  expect(log).toEqual(["release false", "release false"]);
  // The address is replaced in the caller's own request object, not in a copy.
  const strange = new URLRequest("javascript:alert(1)");
  new ResourceLoader(strange, null).cancel();
  expect(strange.url).toBe("about:blank");
});

// Relative targets are resolved against the first address before the client is asked. For file:
// and app: targets it is not asked at all, so no redirect line appears even though follows is
// true. A failure names the first address, not the target.
test.each([
  ["/other?a=1", true, [`redirect 300 GET ${location.origin}/other?a=1 `, ...DELIVERED]],
  ["/other", false, [`redirect 300 GET ${location.origin}/other `, "failed /x", "release true"]],
  ["file:///etc/passwd", true, ["failed /x", "release true"]],
  ["app:/secret", true, ["failed /x", "release true"]],
])("a redirect to %s (followed: %s)", async (target, isFollowed, expected) => {
  follows = isFollowed;
  const loader = new ResourceLoader(new URLRequest(`${location.origin}/x`), null);
  const stream = (loader as unknown as { _stream: { close(): void } & EventTargetLike })._stream;
  // Ends the real request, so that only the event sent by hand below decides the result. Browsers
  // follow redirects themselves and do not show a 302 to scripts.
  stream.close();
  const event = new HTTPStatusEvent("httpResponseStatus", false, false, 302);
  event.responseHeaders = [new URLRequestHeader("Location", target)];
  stream.dispatchEvent(event);
  await expect.poll(() => log.at(-1)).toBe("release true");
  expect(log).toEqual(expected);
});
interface EventTargetLike {
  dispatchEvent(event: Event): boolean;
}

test("the verifier of signatures gets what it fetches, at once if it has to", async () => {
  const context = new CryptContext();
  const url = `${location.origin}/package.json`;
  const whole = context._fetchSync(url).length;
  expect(whole).toBeGreaterThan(100);
  // The length from the synchronous fetch serves as the measure for the later one. A failed fetch
  // still calls back, with null, so a caller is not left waiting.
  const later = new Promise<ByteArray | null>((resolve) => context._fetch(url, resolve));
  expect((await later)?.length).toBe(whole);
  expect(await new Promise((resolve) => context._fetch("http://localhost:1/", resolve))).toBeNull();
});

test("a loader tells of its page's troubles and moves", async () => {
  // Printed texts land in the log, where the first exception shows up and the second, whose event
  // was prevented, does not.
  const trace = vi.spyOn(console, "log").mockImplementation((...texts) => log.push(texts.join()));
  const loader = new HTMLLoader();
  const frame = { functionName: "f", sourceURL: "a.js", line: 3 };
  const exception = { toString: () => "Oh", stackTrace: [frame] };
  loader._uncaughtJSException(exception);
  expect(log.splice(0).join()).toContain("Oh\nf at a.js : 3");
  loader.addEventListener("uncaughtScriptException", (event) => event.preventDefault());
  loader._uncaughtJSException(exception);
  expect(log).toEqual([]);
  loader.addEventListener("locationChange", (event: Event & { location?: string }) => {
    log.push(String(event.location));
  });
  loader._setLocation("http://a/");
  // The second address comes before the event for the first is sent, so the listener runs once and
  // sees only the last.
  loader._setLocation("http://b/");
  await expect.poll(() => log).toEqual(["http://b/"]);
  trace.mockRestore();

  loader.x = 5;
  expect(loader._isSimpleMatrix()).toBe(true);
  loader.rotation = 90;
  expect(loader._isSimpleMatrix()).toBe(false);
  // This matrix maps x,y to -y,x. The corners 1,2 and 4,6 become -2,1 and -6,4, so the box starts
  // at -6,1 and width and height change places.
  const turned = HTMLLoader.transformRect(new Rectangle(1, 2, 3, 4), new Matrix(0, 1, -1, 0));
  expect(String(turned)).toBe("(x=-6, y=1, w=4, h=3)");
});

test("the picture of a dragged link is as wide as its text, up to a limit", async () => {
  await loadDeviceFonts();
  const widthFor = (title: string): number => HTMLLoader.dragImageForLink("a", title).width;
  // The third title has 300 characters, enough to run into the limit of 320 pixels.
  const widths = [widthFor("Title"), widthFor("A longer title"), widthFor("Very long ".repeat(30))];
  expect(widths[0]).toBeGreaterThan(30);
  expect(widths[1]).toBeGreaterThan(widths[0]);
  expect(widths[2]).toBe(320);
});

test("what is dragged over a page is the page's while it is there", () => {
  const seen: unknown[] = [];
  const engine = createPage;
  provideService("html", {
    createPage: (loader: HTMLLoader) =>
      Object.assign(Object.create(engine(loader)), {
        toScreen: (place: Point) => place,
        drag(type: string, ...input: readonly unknown[]) {
          const transfer = input.at(-1);
          seen.push(type, transfer instanceof JSClipboard ? transfer.types.join() : transfer);
          // When the drag leaves, the page gets null in place of a clipboard, so there is nothing
          // to answer.
          if (!(transfer instanceof JSClipboard)) return;
          // The page's answer travels back to the program as the dropAction of the event, which
          // the test reads after sending.
          transfer.dropEffect = "copy";
          transfer.propagationStopped = type === "nativeDragDrop";
        },
      }),
  } as unknown as HTMLEngine);
  const sprite = new HTMLLoader().getChildAt(0)!;
  const clipboard = new Clipboard();
  clipboard.setData("air:text", "a");
  const send = (type: string): NativeDragEvent => {
    const event = new NativeDragEvent(type, false, true, 1, 2, null, clipboard);
    sprite.dispatchEvent(event);
    return event;
  };
  expect(send("nativeDragEnter").dropAction).toBe("copy");
  for (const type of ["nativeDragOver", "nativeDragDrop", "nativeDragExit"]) send(type);
  expect(seen).toEqual([
    "nativeDragEnter",
    "text/plain",
    "nativeDragOver",
    "text/plain",
    "nativeDragDrop",
    "text/plain",
    "nativeDragExit",
    null,
  ]);
});

test("a list of options is laid out, shows labels as they are, and tells what was clicked", async () => {
  const owner = new HTMLLoader();
  putOnStage(owner);
  const popup = new HTMLPopupWindow(owner);
  popup.beginPopulate();
  popup.addOption("<img src=x onerror=alert(1)>", 0, false, false, false);
  popup.addOption("second", 1, true, false, true);
  popup.addOption("third", 2, true, true, false);
  popup.show(10, 10, 100);
  // Index 1, since the owner's page was created first. The document is fetched on each call, as
  // loading replaces it.
  const page = (): Document => frames[1].contentDocument!;
  await expect.poll(() => page().getElementById("popupItemsRoot")?.style.position).toBe("absolute");
  const items = [...page().querySelectorAll("#popupItemsRoot > div")];
  expect(items.map((item) => [item.className, item.textContent])).toEqual([
    ["PopupItem", "<img src=x onerror=alert(1)>"],
    ["SelectedGroupPopupItem", "second"],
    ["DisabledPopupItem", "third"],
  ]);
  // Equal gaps above and below mean that twice the top plus the height gives the stage height: a
  // list 60 high would start at 45.
  const { height, top } = page().getElementById("popupItemsRoot")!.style;
  popup.updateSelectedItem(0);
  // Choosing the disabled third option must leave its class as it is, and the first has to be
  // selectable again afterwards.
  popup.updateSelectedItem(2);
  popup.updateSelectedItem(0);
  expect(items.map((item) => item.className)).toEqual([
    "SelectedPopupItem",
    "GroupPopupItem",
    "DisabledPopupItem",
  ]);
  // Short lists stand in the middle.
  expect(2 * Number.parseFloat(top) + Number.parseFloat(height)).toBeCloseTo(150, 0);
  // A click on a disabled option neither reports nor closes; one on an enabled option reports its
  // index first and then closes.
  (items[2] as HTMLElement).click();
  expect(popup.isActive()).toBe(true);
  (items[1] as HTMLElement).click();
  expect([popup.isActive(), log]).toEqual([false, ["item 1", "closed"]]);
  // Closing a closed list does nothing, so "closed" is not reported twice.
  popup.close();
  expect(log.length).toBe(2);
  popup.show(10, 10, 100);
  // The list can be shown again after closing, and turning the wheel over the owner's page closes
  // it.
  owner.getChildAt(0)!.dispatchEvent(new MouseEvent("mouseWheel"));
  expect(popup.isActive()).toBe(false);
});

test("a page opens windows like its own, which say whose they are", () => {
  // Filled by show and also handed out as the window order, so open[0] is the root window and
  // open[1] the one opened from it.
  const open: NativeWindow[] = [];
  const stages = new Map<NativeWindow, Stage>();
  const newStage = (): Stage => {
    const stage = Object.assign(new EventDispatcher(), {
      displayState: "normal",
      stageWidth: 0,
      stageHeight: 0,
      // Putting the loader on this stage sets its stage property, through which windowOf can find
      // the window again.
      addChild: (loader: HTMLLoader) => Object.defineProperty(loader, "stage", { value: stage }),
    });
    return stage as unknown as Stage;
  };
  const nothing = (): void => {};
  provideService("windows", {
    restoresLater: false,
    order: open,
    create: (window) => stages.set(window, newStage()),
    stageOf: (window) => stages.get(window) ?? null,
    windowOf: (stage) => [...stages].find(([, each]) => each === stage)?.[0] ?? null,
    close: nothing,
    show: (window) => open.push(window),
    activate: nothing,
    setState: nothing,
    setBounds: nothing,
    toFront: nothing,
    toBack: nothing,
    place: () => true,
  });
  const first = HTMLLoader.createRootWindow();
  const host = first.htmlHost!;
  first.userAgent = "me";
  host.updateTitle("Shop");
  // Left out, x stays NaN and the window opens at 0. The new page also takes over the opener's
  // user agent, and its title begins with the opener's.
  const options = Object.assign(new HTMLWindowCreateOptions(), { y: 5, width: 200 });
  const second = host.createWindow(options)!;
  const { x, y, width, title } = open[1];
  expect([x, y, width, title, second.userAgent]).toEqual([0, 5, 200, "Shop: ", "me"]);
  second.htmlHost!.updateTitle("Basket");
  expect(open[1].title).toBe("Shop: Basket");
  // The host already has a loader of its own, so it refuses another one.
  expect(() => second.htmlHost!.setHTMLControl(first)).toThrow(
    expect.objectContaining({ errorID: 2004 }),
  );
  second.htmlHost!.windowClose();
  expect([open[1].closed, second.htmlHost!.windowRect]).toEqual([true, null]);
  // A host made with false opens no windows and answers null instead of throwing.
  expect(new HTMLHost(false).createWindow(options)).toBeNull();
  provideService("windows");
});

test("scripts of a page find the program's classes by walking through its packages", () => {
  const root = new Package(null, null, ApplicationDomain.currentDomain) as never as Tree;
  // Neither zovir nor zovir.html names a definition, so each read gives a deeper Package until the
  // full path finds the class.
  expect(root.zovir.html.HTMLLoader).toBe(definition("zovir.html::HTMLLoader"));
  // A package claims to have any name, since a deeper package could always follow, yet it lists
  // none.
  expect(["anything" in root, Object.keys(root)]).toEqual([true, []]);
  expect(() => Object.assign(root, { zovir: 1 })).toThrow(
    expect.objectContaining({ errorID: 2089 }),
  );
  expect(() => new Package(root as never, null, null)).toThrow("Only the root package");
});
interface Tree {
  readonly [name: string]: Tree;
}

test("the program reaches functions and arrays of a page's scripts", async () => {
  const method = new __HTMLScriptFunction();
  expect([typeof method, method.length, method.call(null, 1, 2)]).toEqual([
    "function",
    2,
    "it(1,2)",
  ]);
  expect(() => Object.assign(method, { prototype: {} })).toThrow("cannot set the prototype");
  const list = new __HTMLScriptArray() as never as unknown[];
  // The setter only passes the value on, which the log shows; reading still gives what the engine
  // says, 2.
  list.length = 5;
  expect([
    Array.prototype.isPrototypeOf.call(Array.prototype, list),
    list.length,
    list.push(3, 4),
  ]).toEqual([true, 2, "push(3,4)"]);
  expect(() => outcome.throwJSObjectDead()).toThrow(expect.objectContaining({ errorID: 3210 }));
  outcome.operationComplete();
  // Both calls start the same timer, so a single "update" follows.
  outcome.operationComplete();
  await expect.poll(() => log).toEqual(["length = 5", "update"]);

  const names = new PropertyEnumHelper(
    (collect) => ["a", "b", 3].forEach(collect),
    (name) => `<${name}>`,
  );
  const seen: unknown[] = [];
  // An index is twice the position plus one, so the three names have 1, 3 and 5. After 5 the next
  // position, 3, lies past the end and gives 0, which stops the loop.
  for (let at = names.nextNameIndex(0); at !== 0; at = names.nextNameIndex(at)) {
    seen.push(at, names.nextName(at), names.nextValue(at));
  }
  expect(seen).toEqual([1, "a", "<a>", 3, "b", "<b>", 5, "3", "<3>"]);
});
