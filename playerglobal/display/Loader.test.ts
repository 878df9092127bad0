/*
 * Runs Loader in a browser against small files: pictures from the fixtures, one drawn on a canvas,
 * and films built in memory. The loader tests start a load, wait through eventsOf for complete or
 * ioError, and then look at the content and its loader info. The runtime, the drawing context and
 * the timer that drives the scheduler are set up before the first load. The file registries are
 * shared by all tests here, so a file that one test leaves released could change what a later one
 * counts.
 */
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import type { Event } from "../events/Event";
import { scheduler } from "../kernel/async";
import { startNative } from "../kernel/native/startNative";
import { ByteArray } from "../language/ByteArray";
import { openContext } from "../render/testing";
import { URLRequest } from "../services/URLRequest";
import { decoders } from "../swf/decoders";
import { place, sprite } from "../swf/instance/testing";
import { SWF } from "../swf/SWF";
import { TagEnd, TagShowFrame } from "../swf/tags/placing/displayList";
import { registeredSWFs } from "../swf/usage";
import { Bitmap } from "./Bitmap";
import "./importFiles";
import { Loader } from "./Loader";
import { releasedSWFs, tidyTimelines } from "./stage/registries";

const IMAGES = import.meta.glob<string>("../kernel/native/fixtures/*", {
  query: "?url",
  import: "default",
  eager: true,
});
/**
 * The key must repeat the glob pattern's relative path exactly; the value is an address to fetch,
 * not the content.
 */
const addressOf = (name: string): string => IMAGES[`../kernel/native/fixtures/${name}`];

let clock: ReturnType<typeof setInterval>;
beforeAll(async () => {
  await startNative();
  openContext(2, 64, 64);
  // Nothing else in these tests drives the scheduler, so work that waits for it moves on only
  // through this timer.
  clock = setInterval(() => scheduler.resolve(), 1);
  vi.spyOn(console, "error").mockImplementation(() => {});
});
afterAll(() => {
  clearInterval(clock);
});

function film(compressed: boolean): ByteArray {
  const swf = new SWF();
  swf.compressed = compressed;
  const clip = sprite(1, [], []);
  // The first test looks for the name "wheel" on the content, and the last one asks for the
  // definition with id 1; change them together.
  swf._tags.push(clip, place(1, { characterId: 1, instanceName: "wheel" }));
  swf._tags.push(new TagShowFrame(), new TagEnd());
  const bytes = new ByteArray();
  swf.publish(bytes);
  return bytes;
}

function rainbow(): string {
  const canvas = document.createElement("canvas");
  const pen = canvas.getContext("2d")!;
  // An unsized canvas is 300 pixels wide, so the hue runs from 0 to 299, one column each. That
  // leaves far more than the ten different pixel values that the first test asks for.
  for (let x = 0; x < canvas.width; x++) {
    pen.fillStyle = `hsl(${x} 90% 50%)`;
    pen.fillRect(x, 0, 1, canvas.height);
  }
  return canvas.toDataURL("image/webp");
}

async function fileOf(name: string): Promise<ByteArray> {
  if (name.endsWith(".swf")) return film(name === "packed.swf");
  const response = await fetch(name.endsWith(".webp") ? rainbow() : addressOf(name));
  return new ByteArray().__fromArrayBuffer(await response.arrayBuffer());
}

/** The types of the events up to the end of the load. */
function eventsOf(loader: Loader): Promise<string[]> {
  const types: string[] = [];
  // The listeners are attached at once, before the caller goes on, so a load may be started right
  // after the call. They stay attached: on a later load they still write to their own old list,
  // and resolving again has no effect.
  return new Promise((resolve) => {
    for (const type of ["construct", "progress", "init", "complete", "ioError"]) {
      loader.contentLoaderInfo.addEventListener(type, (event: Event) => {
        types.push(event.type);
        if (type === "complete" || type === "ioError") resolve(types);
      });
    }
  });
}

const FILES = [
  "rgba.png",
  "baseline.jpg",
  "plain.gif",
  "rgba.jxr",
  "rainbow.webp",
  "plain.swf",
  "packed.swf",
];

test.each(FILES)("%s is shown whole, and refused when its end is missing", async (name) => {
  const file = await fileOf(name);
  const loader = new Loader();
  const ended = eventsOf(loader);
  loader.loadBytes(file);
  expect((await ended).at(-1)).toBe("complete");
  const { content, contentLoaderInfo } = loader;
  expect(loader.getChildAt(0)).toBe(content);
  expect(content!.loaderInfo).toBe(contentLoaderInfo);
  expect(contentLoaderInfo.width).toBeGreaterThan(1);
  if (content instanceof Bitmap) {
    // JPEG has no alpha channel, so it alone must give an opaque bitmap.
    expect(content.bitmapData!.transparent).toBe(name !== "baseline.jpg");
    expect(new Set(content.bitmapData!.__getPixels()).size).toBeGreaterThan(10);
  } else expect(content).toHaveProperty("wheel");

  const half = new ByteArray();
  half.writeBytes(file, 0, Math.floor(file.length / 2));
  const refused = eventsOf(loader);
  loader.loadBytes(half);
  expect((await refused).at(-1)).toBe("ioError");
  // The same loader still showed the whole file before, so this also proves that a refused load
  // takes the earlier content away.
  expect([loader.content, loader.numChildren]).toEqual([null, 0]);
});

test("a file is loaded by its address, by the browser where the runtime cannot decode it", async () => {
  const loader = new Loader();
  let ended = eventsOf(loader);
  loader.load(new URLRequest(addressOf("rgb.png")));
  expect(await ended).toEqual(["progress", "init", "complete"]);
  const drawing = "<svg xmlns='http://www.w3.org/2000/svg' width='20' height='10'/>";
  ended = eventsOf(loader);
  loader.load(new URLRequest(`data:image/svg+xml,${encodeURIComponent(drawing)}`));
  await ended;
  // One child, not two: the drawing has replaced the picture loaded before it.
  expect([loader.contentLoaderInfo.width, loader.numChildren]).toEqual([20, 1]);
  ended = eventsOf(loader);
  loader.load(new URLRequest("no such file"));
  expect(await ended).toEqual(["ioError"]);
});

test("only the last of several loads arrives", async () => {
  const loader = new Loader();
  const svg = new ByteArray();
  svg.writeUTFBytes("<svg xmlns='http://www.w3.org/2000/svg' width='20' height='10'/>");
  loader.loadBytes(svg);
  loader.load(new URLRequest(addressOf("rgb.png")));
  // Attached after two loads have begun, so anything that they still report would show up in this
  // list and break the comparison.
  const ended = eventsOf(loader);
  loader.loadBytes(film(true));
  expect(await ended).toEqual(["construct", "progress", "progress", "init", "complete"]);
  // Gives late results of the first two loads time to arrive before the child is looked at again.
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect([loader.numChildren, loader.content]).toEqual([1, loader.getChildAt(0)]);
  expect(loader.contentLoaderInfo.contentType).toBe("application/x-shockwave-zovir");
});

test("an unloaded file waits for its next use, and goes when nothing uses it", async () => {
  const loader = new Loader();
  loader.loadBytes(film(false));
  await eventsOf(loader);
  const { uid } = loader._swf!;
  loader.unload();
  expect(releasedSWFs.items.map((swf) => swf.uid)).toContain(uid);
  loader.loadBytes(film(false));
  await eventsOf(loader);
  // The same bytes get the same number again, and the file has left the released list because it
  // is in use once more.
  expect([loader._swf!.uid, releasedSWFs.size]).toEqual([uid, 0]);

  const other = new Loader();
  other.loadBytes(film(true));
  await eventsOf(other);
  const { uid: stopped } = other._swf!;
  other.unloadAndStop();
  tidyTimelines();
  // The first film is still shown by its loader and stays registered; the second was released and
  // unused when the tidying ran.
  expect([uid!, stopped!].map((each) => registeredSWFs.has(each))).toEqual([true, false]);
});

test("files import the classes of others without showing them", async () => {
  const address = URL.createObjectURL(new Blob([film(true).__bytes()]));
  // Calls the decoder without a Loader; a reported error rejects the promise and so fails the
  // test.
  const swf = await new Promise<object>((complete, error) =>
    decoders.file!.load(address, { complete, error }),
  );
  expect((swf as SWF).getDefinitionTag(1)).not.toBeNull();
});
