/*
 * Tests paths, files, streams, clipboard transfers and file promises against a disk that is only a
 * map from path to text. Time is faked as well: the clock stands still until a test moves it, and
 * queued events and timers run when the scheduler is resolved. Promises are played by TextPromise,
 * which logs the calls it gets and serves as its own data source, so that a test can compare both
 * the log and the disk.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { Event } from "../../events/Event";
import { EventDispatcher } from "../../events/EventDispatcher";
import { HTTPStatusEvent } from "../../events/HTTPStatusEvent";
import { ProgressEvent } from "../../events/ProgressEvent";
import { scheduler } from "../../kernel/async";
import { Error } from "../../kernel/errors/Error";
import { register } from "../../kernel/register";
import { ByteArray } from "../../language/ByteArray";
import type { IDataInput } from "../../language/IDataInput";
import { Clipboard } from "../desktop/Clipboard";
import { NativeDragOptions } from "../desktop/dragging";
import { JSClipboard } from "../html/JSClipboard";
import { MediaPromise } from "../media/MediaPromise";
import { provideService } from "../services";
import { File, FileMode } from "./File";
import { FileStream } from "./FileStream";
import { normalizePath, relativePath, type Separator } from "./paths";
import { FilePromiseManager, IFilePromise } from "./promises";
import { StorageVolumeInfo } from "./volumes";

/**
 * Only ever grows and is not set back between tests, so the clock never runs backwards.
 */
let now = 1e6;
/** By path; a folder is whatever a path goes through. */
let disk: Map<string, string>;
let isFull = false;
beforeEach(() => {
  vi.spyOn(performance, "now").mockImplementation(() => now);
  disk = new Map();
  provideService("files", {
    exists: (path) => disk.has(path),
    isDirectory: (path) => [...disk.keys()].some((each) => each.startsWith(`${path}/`)),
    remove(path) {
      if (!disk.delete(path)) throw new Error(`There is no ${path}.`);
    },
    open(path, mode) {
      // Only reading demands that the file exists; the other modes create a missing one.
      if (mode === "read" && !disk.has(path)) throw new Error(`There is no ${path}.`);
      if (mode === "write" || !disk.has(path)) disk.set(path, "");
      // Each opening has its own flag, so closing one leaves other openings of the same path
      // usable.
      let isOpen = true;
      const text = (): string => disk.get(path)!;
      return {
        read: () => new TextEncoder().encode(text()),
        write(bytes, position) {
          if (isFull || !isOpen) throw new Error(`${path} takes no more.`);
          // What stands behind the written range is kept: "2" at 4 in "one two" gives "one 2wo".
          // Positions count bytes but the text is cut by characters, so the texts in these tests
          // have to be ASCII.
          const after = text().slice(position + bytes.length);
          disk.set(path, text().slice(0, position) + new TextDecoder().decode(bytes) + after);
        },
        truncate: (length) => disk.set(path, text().slice(0, length)),
        close() {
          isOpen = false;
        },
      };
    },
  });
});
afterEach(() => {
  provideService("files");
  vi.restoreAllMocks();
  // A test that fails while the disk is full must not pass that on to the next one.
  isFull = false;
});

// Without clamping, ".." climbs to the root and stops there; clamped, the given path itself is the
// floor. In the fifth row both ".." are ignored at /a/b, then c is entered and left again, and d
// gives /a/b/d.
test.each<[Separator, string, string[], boolean, string]>([
  ["/", "/a/b/../c", [], false, "/a/c"],
  ["/", "/../a/./", [], false, "/a"],
  ["/", "", [], false, "/"],
  ["/", "/a/b", ["..", "..", "c"], false, "/c"],
  ["/", "/a/b", ["..", "..", "c", "..", "d"], true, "/a/b/d"],
  ["\\", "C:/a/../b", [], false, "C:\\b"],
  ["\\", "C:", [], false, "C:\\"],
  ["\\", "a/b", [], false, "\\a\\b"],
  ["\\", "\\\\server\\a", ["..", "..", "b"], false, "\\\\server\\b"],
  ["\\", "", [], false, "\\"],
])("with %s, the path %s and %j (clamped: %s) is %s", (separator, path, more, clamp, result) => {
  expect(normalizePath(path, separator, more, clamp)).toBe(result);
});

// Climbing needs common ground. From /mnt/x/a to /mnt/y only "" and "mnt" agree, which is not
// enough below a mount folder, so there is no way; to /mnt/x/b the volume agrees too, which gives
// "../b".
test.each<[Separator, string, string, boolean, string | null]>([
  ["/", "/a/b", "/a/b/c/d", false, "c/d"],
  ["/", "/a/b", "/a/c", false, null],
  ["/", "/a/b", "/a/c", true, "../c"],
  ["/", "/mnt/x/a", "/mnt/y", true, null],
  ["/", "/mnt/x/a", "/mnt/x/b", true, "../b"],
  ["\\", "C:\\a", "D:\\a", true, null],
  ["\\", "\\\\one\\a", "\\\\two\\a", true, null],
  ["\\", "C:\\a\\b", "C:\\c", true, "../../c"],
  ["\\", "E:\\", "E:\\a", false, "a"],
])("with %s, the way from %s to %s (climbing: %s) is %s", (separator, from, to, climbs, way) => {
  expect(relativePath(from, to, separator, climbs)).toBe(way);
});

test("nothing leads out of the program's folders", () => {
  const storage = File.applicationStorageDirectory;
  expect(storage.resolvePath("saves/one").nativePath).toBe("/app-storage/saves/one");
  expect(storage.resolvePath("../../etc").nativePath).toBe("/app-storage");
  // A folder whose name only begins the same is another one.
  expect(storage.resolvePath("../app-storage-2/x").nativePath).toBe("/app-storage");
  // The escaped separators count as real ones: a is entered and left, the second ".." stops at the
  // program's folder, and b is added there.
  expect(new File("app:/a%2F..%2F..%2Fb").nativePath).toBe("/app/b");
  // relativePath by itself would answer "../app" for these two folders, so the null depends on a
  // check that File makes.
  expect(storage.getRelativePath(File.applicationDirectory, true)).toBeNull();
  // The separator is shared by all files, so it has to be put back even when an expectation fails.
  File._separator = "\\";
  try {
    expect(new File("app-storage:/..%5C..%5Cx").nativePath).toBe("\\app-storage\\x");
    expect(new File("file:///C:/a%20b").url).toBe("file:///C:/a%20b");
  } finally {
    File._separator = "/";
  }
});

test("addresses lead to files and back", () => {
  for (const url of ["app-storage:/", "app:/a%20b/c", "file:///", "file:///a%3F/b"]) {
    expect(new File(url).url).toBe(url);
  }
  // The scheme may be in capitals, and the query and fragment are dropped. The host is stricter:
  // "LOCALHOST" is among the refused addresses below.
  expect(new File("APP://localhost/a?b#c").url).toBe("app:/a");
  const file = new File("/a");
  for (const url of ["http:/a", "a/b", "app:a", "app://other/a", "app://LOCALHOST/a"]) {
    // Object.assign runs the url setter inside an expression. The file is shared by all rounds, so
    // the check after the loop shows that no refused address changed its path.
    expect(() => Object.assign(file, { url }), url).toThrow(
      expect.objectContaining({ errorID: 2004 }),
    );
  }
  expect(file.nativePath).toBe("/a");
  expect(() => new File().url).toThrow(expect.objectContaining({ errorID: 2037 }));
  expect(StorageVolumeInfo.storageVolumeInfo.getStorageVolumes().length).toBe(0);
});

test("a stream reads and writes a file, each mode in its way", () => {
  const file = new File("/notes/a.txt");
  const stream = new FileStream();
  stream.open(file, FileMode.WRITE);
  stream.writeUTFBytes("one two");
  // Overwriting the "t" gives "one 2wo" and leaves the position at 5, where truncate() cuts the
  // file to "one 2".
  stream.position = 4;
  stream.writeUTFBytes("2");
  stream.truncate();
  stream.open(file, FileMode.APPEND);
  // Has no effect on the next write, since appending goes to the end in any case.
  stream.position = 0;
  stream.writeUTFBytes(" three");
  expect(disk.get("/notes/a.txt")).toBe("one 2 three");
  stream.open(file, FileMode.UPDATE);
  // Three bytes replace "one", so the file is now "1   2 three" and reading goes on from position
  // 3.
  stream.writeUTFBytes("1  ");
  expect([stream.position, stream.readUTFBytes(stream.bytesAvailable)]).toEqual([3, " 2 three"]);
  stream.open(file, FileMode.READ);
  expect(stream.readUTFBytes(5)).toBe("1   2");
  expect(() => stream.writeByte(1)).toThrow(expect.objectContaining({ errorID: 2037 }));
  stream.close();
  // Closing has emptied the copy in memory, so there is nothing left to read.
  expect(() => stream.readByte()).toThrow("End of file");
  expect([file.name, file.type]).toEqual(["a.txt", ".txt"]);
});

test("a stream that does not wait tells by events", () => {
  disk.set("/a", "abc");
  const told: string[] = [];
  const stream = new FileStream();
  for (const type of ["progress", "complete", "outputProgress", "ioError", "close"]) {
    // The bytes are counted when the event arrives, not when it is queued. That is why "close"
    // tells 0: the data are cleared by then.
    stream.addEventListener(type, () => told.push(`${type} ${stream.bytesAvailable}`));
  }
  // Nothing may have been told before the scheduler runs, which proves that events are queued and
  // not sent during the call. splice(0) hands over the list and empties it for the next round.
  const heard = (): string[] => {
    expect(told).toEqual([]);
    scheduler.resolve();
    return told.splice(0);
  };
  stream.openAsync(new File("/a"), FileMode.UPDATE);
  expect(heard()).toEqual(["progress 3", "complete 3"]);
  // The write moves the position from 0 to 1 of 3 bytes, which leaves 2.
  stream.writeByte(65);
  expect(heard()).toEqual(["outputProgress 2"]);
  stream.close();
  expect(heard()).toEqual(["close 0"]);
  stream.openAsync(new File("/b"), FileMode.READ);
  expect(heard()).toEqual(["ioError 0"]);
});

test("a picture of the device is read as its file, and relays what happens", () => {
  class Picture extends MediaPromise {
    protected override _getURI(): string {
      return "file:///photo.jpg";
    }
  }
  disk.set("/photo.jpg", "pixels");
  const promise = new Picture();
  const told: string[] = [];
  for (const type of ["progress", "complete", "ioError", "close"]) {
    promise.addEventListener(type, () => told.push(type));
  }
  // Closing before anything was opened must tell nothing: the list below begins with "progress".
  promise.close();
  const input = promise.open()!;
  scheduler.resolve();
  expect(input.readUTFBytes(6)).toBe("pixels");
  promise.close();
  scheduler.resolve();
  // The promise is closed, so what its former stream goes through now must not be relayed; this
  // ioError is missing from the list below.
  (input as FileStream).openAsync(new File("/missing"), FileMode.READ);
  scheduler.resolve();
  expect(told).toEqual(["progress", "complete", "close"]);
  // With the picture gone, opening the same promise again ends in an ioError, which is relayed
  // this time.
  disk.clear();
  promise.open();
  scheduler.resolve();
  expect(told.at(-1)).toBe("ioError");
  expect([new MediaPromise().open(), promise.file?.name]).toEqual([null, "photo.jpg"]);
});

test("a page's transfer and the clipboard behind it", () => {
  const transfer = new JSClipboard(true, true);
  expect(transfer.setData("text/plain", "a")).toBe(true);
  expect(transfer.setData("air:rtf", "b")).toBe(true);
  expect(transfer.types).toEqual(["text/plain", "air:rtf"]);
  // What was set under the page's type is found under the clipboard's own name for it.
  expect(transfer.clipboard.getData("air:text")).toBe("a");
  for (const [type, data] of [
    ["text/plain", 3],
    ["text/html", null],
    ["image/x-vnd.devuz.air.bitmap", {}],
    ["application/x-vnd.devuz.air.file-list", ["a"]],
    ["application/x-vnd.devuz.air.file-list", {}],
  ] as const) {
    expect(() => transfer.setData(type, data)).toThrow(`Data for ${type} must be`);
  }
  const files = [new File("/a"), new File("/b")];
  // A list that only resembles an array, with indices and a length, is accepted and comes back as
  // a real one.
  transfer.setData(JSClipboard.FILE_LIST_TYPE, { ...files, length: 2 });
  expect(transfer.getData(JSClipboard.FILE_LIST_TYPE)).toEqual(files);

  transfer.effectAllowed = "linkMove";
  // Values that are not known are ignored without an error: "moveLink" leaves "linkMove" in place,
  // and "all" is no drop effect, so "copy" stays.
  transfer.effectAllowed = "moveLink";
  transfer.dropEffect = "copy";
  transfer.dropEffect = "all";
  expect([transfer.effectAllowed, transfer.dropEffect]).toEqual(["linkMove", "copy"]);
  expect(String(transfer.dragOptions)).toBe(
    "[NativeDragOptions allowCopy=false,allowMove=true,allowLink=true]",
  );
  // Shares the clipboard of the first transfer but may not write to it: setData answers false and
  // clearData leaves the text there.
  const fixed = new JSClipboard(false, false, transfer.clipboard, new NativeDragOptions());
  fixed.dropEffect = "copy";
  fixed.clearData("text/plain");
  expect([fixed.setData("a", 1), fixed.dropEffect, fixed.effectAllowed, fixed.dragOptions]).toEqual(
    [false, null, "all", null],
  );
  expect(fixed.getData("text/plain")).toBe("a");
  // Clears the shared clipboard, so the first transfer has no types left either.
  fixed.clearAllData();
  expect(transfer.types).toEqual([]);
});

// A null stands for a refused list: setData answers false and no address is stored. In the first
// row the line that begins with "#" is skipped.
test.each([
  ["# from b\r\nhttp://a", "http://a"],
  ["http://a\nhttp://b", null],
  ["http://a/\nhttp://b", "http://a/\nhttp://b"],
  ["", ""],
])("of the addresses %j the clipboard takes %j", (list, url) => {
  const transfer = new JSClipboard(true, false);
  expect(transfer.setData("text/uri-list", list)).toBe(url !== null);
  expect(transfer.clipboard.getData("air:url")).toBe(url);
});

/** Promises a text; an asynchronous one gives it when told to. */
class TextPromise extends EventDispatcher implements IFilePromise {
  /**
   * Calls in the order they came. "empty" is put in first as a mark for a promise without data,
   * which open() looks for before it logs itself.
   */
  readonly told: string[] = [];
  private readonly _data = new ByteArray();

  static {
    register(TextPromise, "test::TextPromise", { implements: [IFilePromise] });
  }

  constructor(
    readonly relativePath: string,
    text: string | null,
    readonly isAsync = false,
  ) {
    super();
    // Data of a synchronous promise are there from the start; an asynchronous one ignores its text
    // here and waits for arrive().
    if (text === null) this.told.push("empty");
    else if (!isAsync) this.arrive(text);
  }

  arrive(text: string): void {
    this._data.clear();
    this._data.writeUTFBytes(text);
    // Back to the start, or nothing would be available to the listeners that read during the
    // event.
    this._data.position = 0;
    this.dispatchEvent(new ProgressEvent("progress"));
  }
  get bytesAvailable(): number {
    return this._data.bytesAvailable;
  }
  readBytes(bytes: ByteArray, offset: number, length: number): void {
    this._data.readBytes(bytes, offset, length);
  }
  open(): IDataInput | null {
    const isEmpty = this.told.includes("empty");
    this.told.push("open");
    // The promise is its own source: it has the two members that are needed for reading, and it
    // sends the events.
    return isEmpty ? null : (this as unknown as IDataInput);
  }
  close(): void {
    this.told.push("close");
  }
  reportError(error: unknown): void {
    this.told.push(String(error));
  }
}

function drop(...promises: readonly unknown[]): boolean {
  const clipboard = new Clipboard();
  clipboard.setData("air:file promise list", promises);
  return new FilePromiseManager().addPromises(clipboard, "/drop");
}
/**
 * Moves the clock first, so that timers which are due by then fire when the scheduler runs. The
 * tests pass 101 to get just beyond the pause of 100 between promises.
 */
const pass = (time: number): void => {
  now += time;
  scheduler.resolve();
};

test("promised files are written one after the other, and never outside of the folder", () => {
  disk.set("/drop/a.txt", "old");
  const outside = new TextPromise("../../etc/passwd", "x");
  const empty = new TextPromise("none", null);
  expect(drop(new TextPromise("a.txt", "1"), {}, outside, empty, new TextPromise("/b", "2"))).toBe(
    true,
  );
  // Even the first promise waits for the timer, so only the old file is there. The plain object in
  // the list is skipped and takes no turn.
  expect(disk.size).toBe(1);
  pass(101);
  expect([...disk]).toEqual([
    ["/drop/a.txt", "old"],
    ["/drop/a(2).txt", "1"],
  ]);
  // Three turns are left: the path outside, the empty promise and "/b", which is taken as a name
  // below the folder. Of these only the last leaves a file.
  for (let i = 0; i < 3; i++) pass(101);
  expect([...disk].slice(2)).toEqual([["/drop/b", "2"]]);
  expect(outside.told.join()).toContain("lies outside of its folder");
  // The log starts with the "empty" mark, so it is cut off. The error is reported before the
  // promise is closed.
  expect(empty.told.slice(1)).toEqual(["open", expect.stringContaining("be opened"), "close"]);
  expect(new FilePromiseManager().addPromises(new Clipboard(), "/drop")).toBe(false);
});

test("two files arrive at a time, and what breaks off leaves nothing behind", () => {
  const files = ["a", "b", "c", "d", "e"].map((name) => new TextPromise(name, "", true));
  const [a, b, c, d, e] = files;
  const opened = (): string =>
    files.map(({ told }) => told.filter((x) => x === "open").length).join("");
  drop(...files);
  pass(101);
  // Only two may be open at a time, so the others wait in line.
  expect(opened()).toBe("11000");
  a.arrive("one ");
  a.arrive("two");
  // Completing a frees its place, and c is opened within this very call, without waiting for a
  // timer.
  a.dispatchEvent(new Event("complete"));
  expect(opened()).toBe("11100");
  b.arrive("half");
  // An error status breaks b off and lets d in; the half that had arrived is deleted. The log of b
  // shows that no error is reported to it.
  b.dispatchEvent(new HTTPStatusEvent("httpStatus", false, false, 404));
  isFull = true;
  c.arrive("x");
  isFull = false;
  expect(opened()).toBe("11111");
  expect([b.told, c.told]).toEqual([
    ["open", "close"],
    ["open", "close"],
  ]);
  // 399 is just below the statuses that count as errors, so d goes on.
  d.dispatchEvent(new HTTPStatusEvent("httpStatus", false, false, 399));
  pass(1_700_000);
  // Data start the waiting time anew. After the second step d has been silent for 1,700,000 ms,
  // which is below the limit of 1,800,000, but e for 3,400,000.
  d.arrive("late");
  pass(1_700_000);
  expect(e.told.join()).toContain("be kept in time");
  expect([...disk]).toEqual([
    ["/drop/a", "one two"],
    ["/drop/d", "late"],
  ]);
});
