/*
 * Runs the storage against the browser's real IndexedDB and opens a second instance wherever a
 * test asks what reached the database rather than memory. The database is not emptied between
 * tests, so pairs left by one can be seen by the next. Failures are brought about by mocks, by a
 * getter that throws and by a request that is answered by hand.
 */
import { afterEach, expect, test, vi } from "vitest";
import { getLocalStorage, prepareLocalStorage } from ".";
import { IDBStorage } from "./IDBStorage";

/**
 * Kept because one test redefines the property itself, which `restoreAllMocks` does not undo.
 */
const own = Object.getOwnPropertyDescriptor(globalThis, "localStorage")!;

afterEach(() => {
  Object.defineProperty(globalThis, "localStorage", own);
  vi.restoreAllMocks();
});

const open = (): Promise<IDBStorage> =>
  new Promise((resolve) => {
    // `ready` runs from a promise, after the constructor has returned, so `storage` is already
    // assigned when it is read.
    const storage = new IDBStorage(() => resolve(storage));
  });

test("what was stored is there at the next start", async () => {
  const first = await open();
  first.setItem(5, 7);
  first.setItem("", "empty key");
  first.setItem("gone", "x");
  first.removeItem("gone");
  expect([first.getItem(5), first.getItem("gone"), first.getItem(null)]).toEqual(["7", null, null]);
  const second = await open();
  expect(["5", "", "gone"].map((key) => second.getItem(key))).toEqual(["7", "empty key", null]);
  expect(() => second.setItem(null, "x")).toThrow("at least one argument required");
  expect(() => second.removeItem("")).toThrow("at least one argument required");
});

test("what another tab stores is there at once: it is not written over unseen", async () => {
  const [here, there] = [await open(), await open()];
  there.setItem("shared", "won");
  // The change travels as a message between two channels and arrives in a later turn, hence the
  // polling.
  await expect.poll(() => here.getItem("shared")).toBe("won");
  there.removeItem("shared");
  await expect.poll(() => here.getItem("shared")).toBeNull();
});

test("a full local storage is replaced only when it keeps nothing", () => {
  vi.spyOn(Storage.prototype, "setItem").mockImplementation(() => {
    throw new DOMException("full", "QuotaExceededError");
  });
  const length = vi.spyOn(Storage.prototype, "length", "get").mockReturnValue(1);
  expect(IDBStorage.needToImplement()).toBe(false);
  length.mockReturnValue(0);
  expect(IDBStorage.needToImplement()).toBe(true);
});

test("what was stored last survives the end of its page", async () => {
  const frame = document.createElement("iframe");
  document.body.append(frame);
  vi.stubGlobal("indexedDB", frame.contentWindow!.indexedDB);
  const saved = String(Math.random());
  const storage = await open();
  storage.setItem("last", saved);
  // One turn lets `_write` get past its awaits and issue the put and the commit before the loop
  // below blocks the page.
  await new Promise((resolve) => setTimeout(resolve));
  // The browser has time to store it, the page none to hear of it.
  const end = performance.now() + 300;
  while (performance.now() < end);
  frame.remove();
  vi.unstubAllGlobals();
  expect((await open()).getItem("last")).toBe(saved);
});

test("the program starts without a database that does not answer, and leaves it as it is", async () => {
  (await open()).setItem("progress", "7");
  vi.spyOn(console, "error").mockImplementation(() => {});
  // Only these two are faked, so promises still run; advancing by 3000 reaches `PATIENCE` exactly
  // and sets off the rejection.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  const request = {} as IDBOpenDBRequest;
  const opening = vi.spyOn(indexedDB, "open").mockReturnValue(request);
  const ready = open();
  vi.advanceTimersByTime(3000);
  const storage = await ready;
  opening.mockRestore();
  vi.useRealTimers();
  expect(storage.getItem("progress")).toBeNull();
  storage.setItem("progress", "1");

  const late = indexedDB.open("__localStoragePolyfill");
  await new Promise((resolve) => {
    late.onsuccess = resolve;
  });
  Object.defineProperty(request, "result", { value: late.result });
  // The late answer lets `_readAll` go on, but `_isUnread` stops it before it copies the stored 7
  // over the 1 in memory.
  request.onsuccess!(new globalThis.Event("success"));
  expect((await open()).getItem("progress")).toBe("7");
  expect(storage.getItem("progress")).toBe("1");
});

test("an unusable local storage is replaced", async () => {
  expect(IDBStorage.needToImplement()).toBe(false);
  vi.spyOn(Storage.prototype, "getItem").mockReturnValue("other");
  expect(IDBStorage.needToImplement()).toBe(true);
  Object.defineProperty(globalThis, "localStorage", {
    configurable: true,
    get() {
      throw new DOMException("blocked", "SecurityError");
    },
  });
  await prepareLocalStorage();
  getLocalStorage().setItem("key", "kept");
  expect((await open()).getItem("key")).toBe("kept");
});
