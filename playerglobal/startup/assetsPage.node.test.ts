/*
 * Runs the built program in a real browser and checks what start-up makes of its bundles, whether
 * whole, late, cut short or absent, and how site scripts are loaded. The bundles are put together
 * here byte by byte, served by a test site, and read by the page itself. Tests open a page, call
 * start where they need the program, and compare values fetched from the page. Console output
 * gathers in an array that all tests share and that is renewed before each.
 */
import { readFileSync } from "node:fs";
import { join } from "node:path";
import { deflateSync } from "node:zlib";
import type { Browser, Page } from "playwright";
import { afterEach, beforeAll, beforeEach, expect, test, vi } from "vitest";
import { pageScript } from "../../tools/pageScript";
import { closePages, testBrowser } from "../../tools/testBrowser";
import { TestSite } from "../../tools/testSite";
import type { Sprite } from "../display/Sprite";
import { library, place, sprite } from "../swf/instance/testing";
import {
  BUNDLE_FILE,
  BUNDLE_MAGIC,
  type BundleBody,
  type BundleIndex,
  scriptOf,
} from "./bundleFormat";

vi.setConfig({ testTimeout: 60_000 });

/**
 * The id of the library. Its pathId repeats another letter, so a mix-up of the two would show.
 */
const LIBRARY = `__${"a".repeat(32)}`;
const PATH = "{Toys}/component/library.swf";
const IMAGE = "{Wumbas}/assets/MenuBg.png";
/**
 * Paths count from playerglobal, one folder above this one.
 */
const read = (path: string): Buffer => readFileSync(join(import.meta.dirname, "..", path));

/**
 * Shorter than the time limit of a test, so a poll that gives up can report what it last saw.
 */
const SOON = { timeout: 30_000 };

let browser: Browser;
let script: string;
/**
 * Runs while the module loads. The function may stand further down, but the constants it uses must
 * be set above this line.
 */
const bundle = makeBundle();
const bundleScript = `asc.builtin.receive("${bundle.toString("base64")}")`;
/** The same program, whose library comes after start-up. */
const late = { file: "late.assets", libraries: ["Toys"] };
/**
 * Names a library that no bundle here contains; its file will arrive with an empty index.
 */
const early = { file: "early.assets", libraries: ["Other"] };
const emptyBundle = pack({ next: [early, late] });

// Building the script and starting the browser happen once for all tests. The hook needs a limit
// of its own, because testTimeout does not cover hooks.
beforeAll(async () => {
  script = await pageScript("playerglobal/startup/testing/assetsProgram.ts");
  browser = await testBrowser();
}, 60_000);
afterEach(closePages);

/** A library, a sound, an image, a font, and an image that breaks off. */
function makeBundle(): Buffer {
  // Cart is character 2 and holds character 1 under the name wheel at x 7, which the first test
  // reads back.
  const wheel = sprite(1, []);
  const cart = sprite(2, [place(1, { characterId: 1, instanceName: "wheel", x: 7 })]);
  const swf = Buffer.from(library([wheel, cart], { Cart: 2 }).bytes.__bytes());
  const bodies: Buffer[] = [];
  // Appends a body and returns its place in the file. The calls inside the index run from top to
  // bottom, so the bodies lie in the order of their entries.
  const add = (body: Buffer, isPacked = false): BundleBody => {
    const packed = isPacked ? deflateSync(body) : body;
    bodies.push(packed);
    // The new body is already in the list, so it is left out of the sum: after bodies of 100 and
    // 20 packed bytes the next one starts at 120.
    const offset = bodies.slice(0, -1).reduce((sum, { length }) => sum + length, 0);
    // JSON.stringify drops an undefined member, so the reader finds no method and copies the body
    // as it is.
    const method = isPacked ? "zlib" : undefined;
    return { offset, packed: packed.length, size: body.length, method };
  };
  // The broken picture is cut to 20 bytes before it is added, so its size in the index is 20 too.
  // It passes the size check on unpacking, and the damage shows when the picture is decoded.
  const index: BundleIndex = {
    fonts: [
      {
        key: "{playerglobal}/device|regular::Segoe UI Regular",
        ...add(read("kernel/native/fixtures/font.ttf"), true),
      },
    ],
    libraries: [
      {
        name: "Toys",
        id: LIBRARY,
        pathId: `__${"b".repeat(32)}`,
        file: { key: PATH, ...add(swf, true) },
        fonts: [],
        definitions: ["Cart"],
      },
    ],
    files: [
      {
        key: "{Wumbas}/broken.png",
        ...add(read("kernel/native/fixtures/rgb.png").subarray(0, 20)),
      },
      { key: "{Wumbas}/tone.mp3", ...add(read("media/tone.mp3")) },
      { key: "{Wumbas}/list.xml", ...add(Buffer.from("<list><a/><b/></list>")) },
      { key: IMAGE, width: 16, height: 8, ...add(read("kernel/native/fixtures/rgb.png")) },
    ],
    fragments: ["Wumbas"],
  };
  return pack(index, bodies);
}

function pack(given: Partial<BundleIndex>, bodies: readonly Buffer[] = []): Buffer {
  const index = { fonts: [], libraries: [], files: [], fragments: [], ...given };
  // Converted to bytes first, since the header counts bytes and not characters. For pack({}) the
  // index takes 53 bytes, which makes a file of 4 + 4 + 53 = 61.
  const text = Buffer.from(JSON.stringify(index));
  const size = Buffer.alloc(4);
  // Little-endian, as readBundle reads it.
  size.writeUInt32LE(text.length);
  return Buffer.concat([Buffer.from(BUNDLE_MAGIC), size, text, ...bodies]);
}

let lines: string[];
beforeEach(() => {
  lines = [];
});

/** The page with what it may load besides its script. */
async function open(files: Record<string, string | Buffer>): Promise<Page> {
  // Adds to the caller's own object, which the site goes on using: a file that a test puts in
  // later can be served. The script stands before the div, so it runs before the game's element
  // exists.
  files["index.html"] = "<meta charset=utf-8><script src=game.js></script><div id=game>";
  files["game.js"] = script;
  const site = await TestSite.start(["."], files);
  const viewport = { width: 650, height: 500 };
  // Through the proxy the test site answers for game.test and other.test, so neither host has to
  // exist.
  const page = await browser.newPage({ viewport, proxy: site.proxy });
  page.on("close", () => site.close());
  // Attached before the page loads, so that early messages are not missed.
  page.on("console", (line) => lines.push(line.text()));
  await page.goto("http://game.test/");
  return page;
}

const start = (page: Page): Promise<void> =>
  page.evaluate(() => {
    // The callback marks the page when the program is up. start does not wait for that, so tests
    // look for the text themselves.
    createStage({ parent: "game" }, null, null, () => document.body.append("started"));
  });

// In the second case the file is missing, in the third the host answers with a page that lacks the
// magic. Both times the download has to turn to the script.
test.each([
  ["file", { [BUNDLE_FILE]: bundle }],
  ["script", { [scriptOf(BUNDLE_FILE)]: bundleScript }],
  [
    "script, in place of a page of the host",
    { [BUNDLE_FILE]: "<!doctype html>", [scriptOf(BUNDLE_FILE)]: bundleScript },
  ],
])("the program finds the bundle's content, which came as a %s", async (_form, files) => {
  const page = await open(files);
  await start(page);
  await page.getByText("started").waitFor();
  // The function runs in the browser and cannot see this module's constants, so both keys are
  // handed over as an argument.
  const found = await page.evaluate(
    ([id, path]) => {
      const [image, cart] = [0, 1].map((place) => program.getChildAt(place));
      const { files, fonts, fragments } = asc.builtin;
      return {
        sizes: [image.width, image.height, (cart as { wheel?: { x: number } }).wheel?.x],
        isOne: files[id] === files[path],
        fonts: Object.values(fonts).map((font) => [font?.fontName, font?.array]),
        sound: files["{Wumbas}/tone.mp3"]?.instance,
        names: [Object.keys(fragments), asc.catalogInfo.global],
      };
    },
    [LIBRARY, PATH],
  );
  // The fragment list shows the order of entry: the library's name and id, then the plain
  // fragment, after playerglobal, which was there before. The font keeps its record, but its bytes
  // are gone.
  expect(found).toEqual({
    sizes: [16, 8, 7],
    isOne: true,
    fonts: [["webfont__0", null]],
    sound: expect.objectContaining({ _bufferReady: 1 }),
    names: [["playerglobal", "Toys", LIBRARY, "Wumbas"], ["Cart"]],
  });
  // The cut picture is reported once and has not kept the program from starting.
  expect(lines.filter((line) => line.includes("broken"))).toHaveLength(1);
});

test("embedded files become the classes that sources ask for", async () => {
  const page = await open({ [BUNDLE_FILE]: bundle });
  await start(page);
  await page.getByText("started").waitFor();
  const found = await page.evaluate(async (library) => {
    type Made = { length: number; fontName: string; numChildren: number; getChildAt(at: 0): Made };
    const meta = (source: string, more: Record<string, string> = {}) =>
      asc.getMeta(
        "Embed",
        Object.entries({ source, ...more }).map(([key, value]) => ({ key, value })),
      ) as unknown as { new (): Made; data: { children(): { length(): number } } };
    const clip = new (meta(library))();
    // The library's content appears some time after the instance is made, so the test looks again
    // at each frame.
    while (clip.getChildAt(0).numChildren === 0) await new Promise(requestAnimationFrame);
    return [
      new (meta("{Wumbas}/list.xml", { mimeType: "application/octet-stream" }))().length,
      meta("{Wumbas}/list.xml").data.children().length(),
      new (meta("{Wumbas}/tone.mp3"))().length > 0,
      new (meta(library, { symbol: "Cart" }))().numChildren,
      meta(library, { symbol: "Coach" }),
      new (meta("any.ttf", { fontName: "Unknown" }))().fontName,
      asc.getMeta("Event", [{ key: "source", value: library }]),
      meta("{Wumbas}/missing.png"),
    ];
  }, PATH);
  // 21 is the length of list.xml in bytes (6 + 4 + 4 + 7), 2 its child elements, and 1 the wheel
  // inside Cart. The nulls belong to an unknown symbol, an unknown font, a tag other than Embed,
  // and a missing file.
  expect(found).toEqual([21, 2, true, 1, null, null, null, null]);
  expect(lines).toContain(`Can't find symbol "Coach" in "${PATH}".`);
});

test("a library that follows is there as soon as a program waits for it", async () => {
  const files: Record<string, Buffer> = { [BUNDLE_FILE]: emptyBundle, [early.file]: pack({}) };
  const page = await open(files);
  // Not awaited yet, because the file that the page waits for is put in place further down.
  const arrivals = page.evaluate(async () => {
    await new Promise((ready) => createStage({ parent: "game" }, null, null, ready));
    const { libraryReady, whenLibraryReady } = libraries;
    const found: unknown[] = [libraryReady("Toys"), libraryReady("Unknown")];
    const wait = async (name: string): Promise<void> => {
      await whenLibraryReady(name);
      found.push(name, libraryReady(name));
    };
    await Promise.all([wait("Other"), wait("Toys")]);
    const Cart = asc.definition("Cart") as new () => Sprite;
    return [...found, new Cart().numChildren];
  });
  // The first try fails.
  await expect.poll(() => lines.join(), SOON).toContain(late.file);
  // From here on a repeated request finds the library.
  files[late.file] = bundle;
  // Toys is listed and awaited after Other but is ready first. Unknown counts as ready at once,
  // since no delivery names it.
  expect(await arrivals).toEqual([false, true, "Toys", true, "Other", true, 1]);
});

// Half a bundle still begins with the magic, so the download accepts it, and the loss has to be
// noticed while reading.
test.each([
  ["without its bundle", {}],
  ["with half of it", { [BUNDLE_FILE]: bundle.subarray(0, bundle.length / 2) }],
])("%s the program ends with a message", async (_, files) => {
  const page = await open(files);
  await start(page);
  const text = (): Promise<string> => page.innerText("#game");
  // Polled, because the message may appear after start has returned.
  await expect.poll(text, SOON).toContain("could not be loaded");
});

test("scripts of the site run once, and fragments must bring their classes", async () => {
  const page = await open({
    "count.js": "globalThis.count = (globalThis.count ?? 0) + 1;",
    "fragments/good.js": "asc.builtin.fragments.good = { timestamp: 1 };",
    "fragments/bad.js": "throw 'broken off';",
  });
  const outcomes = await page.evaluate(async () => {
    const { script } = asc;
    // Turns a rejection into its message, so that one failure does not end the whole evaluation.
    const outcomeOf = (load: Promise<void>): Promise<string> =>
      load.then(
        () => "loaded",
        (error) => error.message,
      );
    // Three requests for one file, two in a list and one beside it, must run it once. The 5 is no
    // path, and loading is expected to succeed all the same.
    const twice = [script.load(["count.js", 5, "count.js"]), script.load("count.js")];
    await Promise.all(twice);
    return [
      (globalThis as { count?: number }).count,
      await outcomeOf(script.loadFragment("good")),
      await outcomeOf(script.loadFragment(["good", "bad"])),
      await outcomeOf(script.load("missing.js")),
      await outcomeOf(script.load("http://other.test/count.js")),
    ];
  });
  // bad.js throws before it enters its fragment, so the complaint is about the classes and not
  // about the download. The script of other.test is refused while the program comes from game.test
  // alone.
  expect(outcomes).toEqual([
    1,
    "loaded",
    "fragments/bad.js has not brought its classes.",
    "http://game.test/missing.js could not be loaded.",
    "http://other.test/count.js is no script of this site.",
  ]);
  // A page may take the program from another site, and with it what lies beside it there.
  await page.addScriptTag({ url: "http://other.test/game.js" });
  // The address refused above is now accepted. No expectation is needed, since a rejection would
  // fail the test.
  await page.evaluate(() => asc.script.load("http://other.test/count.js"));
});
