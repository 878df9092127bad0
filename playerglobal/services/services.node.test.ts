/*
 * Runs the network, storage and file services in a real browser page and checks the results from
 * Node. One local server delivers the start page, records what arrives under /record/ and hands
 * other addresses to Vite, which serves the modules. The page merges those modules into one global
 * object, and the functions given to page.evaluate use it inside the browser, so that only
 * serialisable arguments and results cross over. The tests share one page, its local storage and
 * the list of received requests; open() loads the page anew and empties the list.
 */
import { readFileSync } from "node:fs";
import { createServer, type IncomingMessage, type ServerResponse } from "node:http";
import type { AddressInfo } from "node:net";
import type { Page } from "playwright";
import { createServer as createVite, type ViteDevServer } from "vite";
import { afterAll, beforeAll, expect, test } from "vitest";
import { closePages, testBrowser } from "../../tools/testBrowser";
import type { Event } from "../events/Event";
import type * as async from "../kernel/async";
import type * as clock from "../kernel/time";
import type * as ByteArrayModule from "../language/ByteArray";
import type * as xml from "../language/xml/XML";
import type * as filter from "./files/FileFilter";
import type * as file from "./files/FileReference";
import type * as files from "./files/FileReferenceList";
import type * as navigation from "./navigateToURL";
import type * as sharedObject from "./SharedObject";
import type * as loader from "./URLLoader";
import type * as request from "./URLRequest";
import type * as header from "./URLRequestHeader";
import type * as variables from "./URLVariables";

/** What the page offers to the functions that run in it. */
declare const services: typeof async &
  typeof clock &
  typeof ByteArrayModule &
  typeof xml &
  typeof filter &
  typeof file &
  typeof files &
  typeof navigation &
  typeof sharedObject &
  typeof loader &
  typeof request &
  typeof header &
  typeof variables;

/**
 * PAGE adds the folder in front and the file ending behind each name. What a test takes from
 * services must be listed here as well, since the declaration above gives types and loads nothing.
 */
const MODULES = [
  "kernel/async",
  "kernel/time",
  "language/ByteArray",
  "language/xml/XML",
  ...["navigateToURL", "SharedObject", "URLLoader", "URLRequest", "URLRequestHeader"].map(
    (name) => `services/${name}`,
  ),
  "services/URLVariables",
  ...["FileFilter", "FileReference", "FileReferenceList"].map((name) => `services/files/${name}`),
];
/**
 * The interval resolves the scheduler every 5 milliseconds, so that tests can simply wait for
 * events. The global object is set after all the imports, which makes its presence the sign that
 * the page is ready.
 */
const PAGE = `<!doctype html><body><script type="module">
import { scheduler } from "/playerglobal/kernel/async.ts";
const modules = await Promise.all(${JSON.stringify(MODULES)}.map((name) =>
  import("/playerglobal/" + name + ".ts")));
setInterval(() => scheduler.resolve(), 5);
globalThis.services = Object.assign({}, ...modules);
</script>`;

interface Received {
  readonly method?: string;
  readonly url?: string;
  readonly headers: IncomingMessage["headers"];
  readonly body: string;
}
let received: Received[] = [];

/**
 * The start page is met by its exact address only. Vite is created before the server begins to
 * listen, so the handler finds it at the first request.
 */
const server = createServer(async (incoming, response) => {
  if (incoming.url === "/") response.setHeader("content-type", "text/html").end(PAGE);
  else if (incoming.url?.startsWith("/record/")) await record(incoming, response);
  else vite.middlewares(incoming, response);
});
let vite: ViteDevServer;
let page: Page;

beforeAll(async () => {
  // In middleware mode Vite opens no port of its own, and the custom type leaves the HTML to the
  // server above. Without discovery, no newly found dependency is bundled in the middle of a run.
  vite = await createVite({
    configFile: false,
    logLevel: "error",
    appType: "custom",
    optimizeDeps: { noDiscovery: true },
    server: { middlewareMode: true, hmr: false, ws: false },
  });
  // Port 0 lets the system choose a free one. open() reads it from the server, so listening must
  // have begun before.
  await new Promise<void>((resolve) => server.listen(0, "127.0.0.1", resolve));
  page = await (await testBrowser()).newPage();
  await open();
}, 60_000);

afterAll(async () => {
  await closePages();
  await vite.close();
  server.close();
});

/**
 * The origin stays the same during a run, so local storage outlives the new load, while the state
 * of the modules does not.
 */
async function open(): Promise<void> {
  received = [];
  await page.goto(`http://127.0.0.1:${(server.address() as AddressInfo).port}/`);
  await page.waitForFunction(() => "services" in globalThis);
}

/** Answers with the status that the address ends with. */
async function record(incoming: IncomingMessage, response: ServerResponse): Promise<void> {
  let body = "";
  for await (const chunk of incoming) body += chunk;
  const { method, url, headers } = incoming;
  // Recorded before the answer goes out, so that a test finds the entry once its load has ended.
  received.push({ method, url, headers, body });
  // Takes the number before the query or the end: "/record/200?x=1" gives 200.
  const status = Number(url?.match(/\/(\d+)(?:\?|$)/)?.[1]);
  // Status 0 cuts the connection, so the browser gets no answer at all. For 204 and 304 Node sends
  // no body, whatever is passed to end.
  if (status === 0) incoming.socket.destroy();
  else response.writeHead(status, { "x-answer": "yes" }).end(status === 200 ? "a=1&a=2" : "no");
}

// Each row holds the status, the events that must come last and the data left in the loader.
test.each([
  [200, ["progress", "complete"], "a=1&a=2"],
  [201, ["progress", "complete"], "no"],
  [204, ["progress", "complete"], ""],
  [304, ["ioError"], ""],
  [404, ["ioError"], "no"],
  [500, ["ioError"], "no"],
  [0, ["securityError"], ""],
])("status %s ends a load with its events", async (status, expected, data) => {
  const result = await page.evaluate(async (address) => {
    const target = new services.URLLoader();
    const types: string[] = [];
    const note = (event: Event) => types.push(event.type);
    for (const type of ["httpStatus", "progress", "complete", "ioError", "securityError"]) {
      target.addEventListener(type, note);
    }
    target.load(new services.URLRequest(address));
    // Counts the events told during load itself. The test expects 0: a program may add its
    // listeners after the call.
    const inCall = types.length;
    // The pattern fits complete, ioError and securityError, but neither httpStatus nor progress,
    // so the loop ends with the load.
    while (!/complete|rror/.test(types.at(-1) ?? "")) await new Promise((go) => setTimeout(go, 5));
    return { types, inCall, data: target.data };
  }, `record/${status}`);
  const ends = result.types.filter((type) => type !== "httpStatus");
  expect(result.types.indexOf("httpStatus")).toBe(0);
  // Only the last events are compared, because a body may report progress more than once:
  // progress, progress, complete passes as well.
  expect([result.inCall, ends.slice(-expected.length), result.data]).toEqual([0, expected, data]);
});

test("sends method, headers and body as the request says", async () => {
  // The page is not loaded anew here, so entries of earlier tests must go first.
  received = [];
  await page.evaluate(async () => {
    const { URLLoader, URLRequest, URLRequestHeader, URLVariables, ByteArray } = services;
    const bytes = new ByteArray();
    bytes.writeUTFBytes("bytes");
    // The first address holds a backslash, which must arrive as a slash, and a query, which the
    // variables must extend with "&". A plain object is expected to arrive as JSON.
    const requests = [
      ["GET", "record\\200?x=1", new URLVariables("a=1 2")],
      ["POST", "record/200", new URLVariables("a=1 2&a=3")],
      ["PUT", "record/200", bytes],
      ["POST", "record/200", { score: 7 }],
    ] as const;
    for (const [method, url, data] of requests) {
      const one = Object.assign(new URLRequest(url), { method, data });
      one.requestHeaders?.push(
        new URLRequestHeader("X-HTTP-Method-Override", "DELETE"),
        new URLRequestHeader("X-Own", "own"),
      );
      const target = new URLLoader(one);
      // Waiting for each answer keeps the requests in the order of the list, on which the
      // comparison below depends.
      await new Promise((resolve) => target.addEventListener("complete", resolve));
    }
  });
  expect(received.map(({ method, url, body }) => [method, url, body])).toEqual([
    ["GET", "/record/200?x=1&a=1%202", ""],
    ["POST", "/record/200", "a=1%202&a=3"],
    ["PUT", "/record/200", "bytes"],
    ["POST", "/record/200", '{"score":7}'],
  ]);
  // The second request carried variables by POST, so it must have the form type. The program's own
  // header arrives, the one that would override the method does not.
  const { headers } = received[1];
  expect(headers["content-type"]).toBe("application/x-www-form-urlencoded");
  expect([headers["x-own"], headers["x-http-method-override"]]).toEqual(["own", undefined]);
});

test("saves come back after a reload, and survive a store that is full", async () => {
  const outcome = await page.evaluate(async () => {
    const save = services.SharedObject.getLocal("game", "test");
    Object.assign(save.data, { numberLevel: 7, done: [1, 2], name: "Вумба" });
    const results = [save.flush()];
    const codes: unknown[] = [];
    // Added after the first flush, yet it must hear of that flush too: the result is returned at
    // once, the event comes later.
    save.addEventListener("netStatus", (event) => {
      codes.push((event as Event & { info: { code: string } }).info.code);
    });
    // Six million characters are more than the browser's local storage takes for one origin, so
    // this flush returns "pending" and ends with the failure event.
    save.data.large = "x".repeat(6_000_000);
    results.push(save.flush());
    while (codes.length < 2) await new Promise(requestAnimationFrame);
    return { results, codes };
  });
  expect(outcome.results).toEqual(["flushed", "pending"]);
  expect(outcome.codes).toEqual(["SharedObject.Flush.Success", "SharedObject.Flush.Failed"]);
  // After the new load the data can come from storage only. It has no "large", so the failed save
  // has left the earlier entry in place.
  await open();
  const data = await page.evaluate(() => services.SharedObject.getLocal("game", "test").data);
  expect(data).toEqual({ numberLevel: 7, done: [1, 2], name: "Вумба" });
});

test("an entry in AMF0 is read, a broken one stays stored", async () => {
  const found = await page.evaluate(() => {
    const old = services.SharedObject.getLocal("old", "test");
    old.objectEncoding = 0;
    old.data.level = 3;
    old.flush();
    // The key is the second argument of getLocal, a hyphen and the first one, so this is the entry
    // that "broken" reads. It must yield empty data and size 0 without being overwritten.
    localStorage.setItem("test-broken", "/////w==");
    const broken = services.SharedObject.getLocal("broken", "test");
    const size = broken.size;
    return {
      old: services.SharedObject.getLocal("old", "test").data,
      broken: broken.data,
      size,
      stored: localStorage.getItem("test-broken"),
    };
  });
  expect(found).toEqual({ old: { level: 3 }, broken: {}, size: 0, stored: "/////w==" });
});

test("a link opens by a form, one field for each value; scripts stay out", async () => {
  await page.evaluate(() => {
    const { navigateToURL, URLRequest, URLVariables } = services;
    // Browsers drop leading spaces and line breaks when they parse an address, so this one would
    // count as a script. The title would show that it ran.
    navigateToURL(new URLRequest(" java\nscript:document.title='run'"), "_self");
    const link = new URLRequest("record/200?a=1&a=2");
    // A field called "submit" hides the form's own submit method, so the form must be sent in a
    // way that does not depend on that name. The variables come before the values of the address.
    link.data = new URLVariables("submit=b");
    navigateToURL(link, "_self");
  });
  await page.waitForURL("**/record/200?*");
  expect(received.at(-1)?.url).toBe("/record/200?submit=b&a=1&a=2");
  expect(await page.title()).not.toBe("run");
});

test("a chosen file is read and sent", async () => {
  // The test before has left the page at the server's answer, where there are no services.
  await open();
  // The wait begins before the page opens the chooser, so the event cannot be missed. The
  // evaluation is not awaited yet, since it ends only after the files are set further down.
  const choosing = page.waitForEvent("filechooser");
  const sending = page.evaluate(async () => {
    const { FileFilter, FileReference, URLLoader, URLRequest } = services;
    const chosen = new FileReference();
    const told: string[] = [];
    const tell = ({ type }: Event) => told.push(type);
    for (const type of ["select", "cancel", "open", "complete", "ioError"]) {
      chosen.addEventListener(type, tell);
    }
    const before = [chosen.name, chosen.size];
    // Nothing is chosen yet, so this load must fail; it accounts for the ioError at the head of
    // the told events.
    chosen.load();
    chosen.browse([new FileFilter("Pictures", "*.png"), new FileFilter("Texts", "*.txt")]);
    await new Promise((resolve) => chosen.addEventListener("select", resolve));
    // Browsers give the focus back after the choice, or before it.
    window.dispatchEvent(new globalThis.Event("focus"));
    chosen.load();
    await new Promise((resolve) => chosen.addEventListener("complete", resolve));
    const request = new URLRequest("record/200");
    Object.assign(request, { method: "POST", data: chosen.data });
    const sent = new URLLoader(request);
    await new Promise((resolve) => sent.addEventListener("complete", resolve));
    const { scheduler, time } = services;
    time.stop();
    // Moves the program's clock on at once, so that a cancel still pending after the focus event
    // would show up among the told events.
    time.advance(2000);
    scheduler.resolve();
    time.release();
    return { before, told, file: [chosen.name, chosen.size, chosen.type, chosen.extension] };
  });
  const chooser = await choosing;
  const input = chooser.element();
  expect([await input.getAttribute("accept"), chooser.isMultiple()]).toEqual([".png,.txt", false]);
  const buffer = Buffer.from("Wumbas für alle");
  await chooser.setFiles({ name: "my.save.txt", mimeType: "text/plain", buffer });
  // The size counts bytes: the text has 15 characters, and "ü" takes two bytes, which makes 16.
  // Type and extension come from what follows the last dot.
  expect(await sending).toEqual({
    before: [undefined, 0],
    told: ["ioError", "select", "open", "complete"],
    file: ["my.save.txt", 16, ".txt", "txt"],
  });
  expect(received.at(-1)?.body).toBe("Wumbas für alle");
});

test("several files at once, or none", async () => {
  // Sets the given files in the chooser and returns the event that came first with the names in
  // the list. Without names the choice is empty, which must count as cancel.
  const choose = async (...names: string[]): Promise<unknown> => {
    const choosing = page.waitForEvent("filechooser");
    const told = page.evaluate(async () => {
      const list = new services.FileReferenceList();
      const outcome = new Promise<string>((resolve) => {
        for (const type of ["select", "cancel"]) list.addEventListener(type, () => resolve(type));
      });
      list.browse();
      return [await outcome, list.fileList?.map(({ name }) => name)];
    });
    const buffer = Buffer.from("x");
    await (await choosing).setFiles(names.map((name) => ({ name, mimeType: "", buffer })));
    return told;
  };
  expect(await choose("c", "a.b", "b")).toEqual(["select", ["c", "a.b", "b"]]);
  expect(await choose()).toEqual(["cancel", []]);
});

test("bytes, texts and XML are saved as downloads", async () => {
  const save = async (kind: "bytes" | "text" | "xml"): Promise<unknown> => {
    const downloading = page.waitForEvent("download");
    const told = await page.evaluate((wanted) => {
      const bytes = new services.ByteArray();
      // The zero byte in the middle shows that the content is not cut there.
      bytes.writeUTFBytes("a\0b");
      const data = { bytes, text: "größer", xml: new services.XML("<a><b/></a>") }[wanted];
      const file = new services.FileReference();
      const types: string[] = [];
      for (const type of ["open", "complete", "ioError"]) {
        file.addEventListener(type, () => types.push(type));
      }
      file.save(data, wanted === "bytes" ? null : `my.${wanted}`);
      // A number cannot be saved. The error stands last in the list although nothing is awaited,
      // so open and complete must have been told during the first save.
      try {
        file.save(7);
      } catch (error) {
        types.push(String(error));
      }
      return types;
    }, kind);
    const download = await downloading;
    // path() waits until the download has ended, so the content is complete when it is read.
    const content = readFileSync(await download.path(), "utf8");
    return [...told, download.suggestedFilename(), content];
  };
  const events = ["open", "complete", "ArgumentError: invalid data"];
  // Without a name the file is called "saved_file".
  expect(await save("bytes")).toEqual([...events, "saved_file", "a\0b"]);
  expect(await save("text")).toEqual([...events, "my.text", "größer"]);
  expect(await save("xml")).toEqual([...events, "my.xml", "<a>\n  <b/>\n</a>"]);
});
