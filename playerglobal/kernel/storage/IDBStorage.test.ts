import { afterEach, expect, test, vi } from "vitest";
import { getLocalStorage, prepareLocalStorage } from ".";
import { IDBStorage } from "./IDBStorage";

const own = Object.getOwnPropertyDescriptor(globalThis, "localStorage")!;

afterEach(() => {
  Object.defineProperty(globalThis, "localStorage", own);
  vi.restoreAllMocks();
});

const open = (): Promise<IDBStorage> =>
  new Promise((resolve) => {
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
