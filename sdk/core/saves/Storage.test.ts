/*
 * Checks how Storage picks, joins and saves copies of a player's document, using the browser's
 * real IndexedDB and a portal whose account is a variable. Each test starts a "device", changes
 * values or the clock, then looks at the values read back or at the texts uploaded. Starting twice
 * with one app name opens the same database, which stands for the same device visited again.
 */
import { afterEach, expect, test, vi } from "vitest";
import { PlainPortal } from "../../portals/PlainPortal";
import { bus } from "../emitter";
import { SdkEvent } from "../events";
import { Services } from "../Services";
import { limits } from "../settings";
import type { Storage } from "./Storage";

afterEach(() => {
  vi.useRealTimers();
});

/** What a player has on one device, or in his account. */
const copy = (data: string, playTime: number, date = 0) =>
  JSON.stringify({ user: { data }, stats: { install: { playTime }, session: { date } } });

interface Device {
  readonly storage: Storage;
  readonly uploads: string[];
  /** Another device has saved something. */
  changeAccount(text: string): void;
}

/**
 * Databases outlive a test, so a fresh number gives each device an empty one.
 */
let devices = 0;

/**
 * Keeps the order that Storage needs: loadUserDataAsync throws unless the app id and user id are
 * set. The account is looked up at each read, so changeAccount affects the next one, while uploads
 * never alter it. A start whose account could be read has already uploaded once, for the counted
 * launch; tests therefore empty `uploads` before they count.
 */
async function startDevice(
  cloud: string | Error | undefined,
  { app = `app${devices++}`, early = "" } = {},
): Promise<Device> {
  const uploads: string[] = [];
  let account = cloud;
  const services = new Services((made) =>
    Object.assign(new PlainPortal("other", made), {
      loadCloudDataAsync: async () => {
        if (account instanceof Error) throw account;
        return account;
      },
      saveCloudData: (text: string) => uploads.push(text),
    }),
  );
  const { storage } = services;
  if (early) storage.setValue("user.data", early);
  await storage.initializeAsync(app);
  storage.setUserId("player");
  await storage.loadUserDataAsync();
  const changeAccount = (text: string) => {
    account = text;
  };
  return { storage, uploads, changeAccount };
}

/** Leaves a copy on the device. */
async function leave(app: string, text: string): Promise<void> {
  const { storage } = await startDevice(text, { app });
  storage.saveNow();
  // Written by the browser on its own time.
  await new Promise((resolve) => setTimeout(resolve, 100));
}

// With no joinData set, the copy with more play time supplies the data: 60 on the device beats 50
// in the account. Early data have play time 0, so they lose to any stored copy here.
test.each([
  { what: "an empty device takes the account's copy", cloud: copy("cloud", 50), data: "cloud" },
  { what: "a device without an account keeps its own", own: copy("own", 50), data: "own" },
  {
    what: "older progress in the account",
    own: copy("own", 60),
    cloud: copy("cloud", 50),
    data: "own",
  },
  { what: "newer progress", own: copy("own", 50), cloud: copy("cloud", 60), data: "cloud" },
  { what: "a damaged account", own: copy("own", 50), cloud: "{half", data: "own" },
  { what: "early data give way", own: copy("own", 50), early: "defaults", data: "own" },
  { what: "early data fill an empty device", early: "first", data: "first" },
])("$what", async ({ own, cloud, early, data }) => {
  const app = `app${devices++}`;
  if (own) await leave(app, own);
  const { storage } = await startDevice(cloud, { app, early });
  expect(storage.getValue("user.data", "")).toBe(data);
});

test("an account that could not be read is not written over", async () => {
  const { storage, uploads } = await startDevice(new Error("no network"));
  storage.setValue("user.data", "started anew");
  storage.saveNow();
  expect(uploads).toEqual([]);
});

test("a page left open takes no progress back that another device has made", async () => {
  const { storage, uploads, changeAccount } = await startDevice(copy("5", 50));
  storage.joinData = (data, other) => String(Math.max(Number(data), Number(other)));
  changeAccount(copy("12", 90));
  const now = Date.now();
  // A minute exceeds the ten seconds for which the account counts as known, so saving reads it
  // again first. That read is asynchronous, hence the poll; the join then gives max(6, 12) = 12
  // and play time 90 over 50.
  vi.spyOn(Date, "now").mockImplementation(() => now + 60_000);
  uploads.length = 0;
  storage.setValue("user.data", "6");
  storage.saveNow();
  await expect.poll(() => uploads.length).toBe(1);
  vi.restoreAllMocks();
  const { user, stats } = JSON.parse(uploads[0]);
  expect([user.data, stats.install.playTime]).toEqual(["12", 90]);
});

test.each([
  ["who closes the page right after winning has that in his account", "7", [copy("7", 50)]],
  ["a page that was only left open adds nothing to the account when it is closed", "5", []],
])("%s", async (_what, reached, sent) => {
  const { storage, uploads } = await startDevice(copy("5", 50));
  storage.saveNow();
  const now = Date.now();
  vi.spyOn(Date, "now").mockImplementation(() => now + 60_000);
  uploads.length = 0;
  storage.setValue("user.data", reached);
  window.dispatchEvent(new Event("pagehide"));
  // Looked at in the same turn as the event: the ordinary save still waits for its read of the
  // account, so only what the leaving save sends at once is counted.
  const data = (text: string) => JSON.parse(text).user.data;
  expect(uploads.map(data)).toEqual(sent.map(data));
  vi.restoreAllMocks();
});

test("a database that answers late is still read, and written", async () => {
  const app = `app${devices++}`;
  await leave(app, copy("own", 50));
  const { startStep } = limits;
  // No time at all for the database, so the game starts empty and the records arrive through
  // takeInLate.
  limits.startStep = 0;
  const { storage } = await startDevice(undefined, { app });
  limits.startStep = startStep;
  storage.setValue("user.data", "started anew");
  await expect.poll(() => storage.getValue("user.data", "")).toBe("own");
  storage.setValue("user.data", "gone on");
  storage.saveNow();
  await new Promise((resolve) => setTimeout(resolve, 100));
  const again = await startDevice(undefined, { app });
  expect(again.storage.getValue("user.data", "")).toBe("gone on");
  // One launch from leaving the copy, one counted again on top of it once the late records came,
  // one from this start.
  expect(again.storage.getNumLaunches()).toBe(3);
});

/** Meanwhile the page hears nothing. */
function keepBusy(milliseconds: number): void {
  const end = performance.now() + milliseconds;
  while (performance.now() < end);
}

test("a busy page hears its database all the same", async () => {
  const app = `app${devices++}`;
  await leave(app, copy("own", 50));
  const { startStep } = limits;
  limits.startStep = 1500;
  const starting = startDevice(undefined, { app });
  keepBusy(2000);
  // The database's limit was taken synchronously when the start began, so restoring it here no
  // longer changes that wait.
  limits.startStep = startStep;
  expect((await starting).storage.getValue("user.data", "")).toBe("own");
});

test("what changed last is stored when the page ends", async () => {
  const frame = document.createElement("iframe");
  document.body.append(frame);
  // The connection now belongs to the frame, and removing the frame ends it like a closed page.
  vi.stubGlobal("indexedDB", frame.contentWindow!.indexedDB);
  const app = `app${devices++}`;
  const { storage } = await startDevice(undefined, { app });
  storage.setValue("user.data", "last");
  storage.saveNow();
  // One turn lets the write get past its await and commit; after that the busy page handles no
  // database events before the frame goes.
  await new Promise((resolve) => setTimeout(resolve));
  keepBusy(300);
  frame.remove();
  vi.unstubAllGlobals();
  const again = await startDevice(undefined, { app });
  expect(again.storage.getValue("user.data", "")).toBe("last");
});

test("many changes make few saves, and play time grows with play", async () => {
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout", "Date"] });
  const { storage, uploads } = await startDevice(copy("", 1000));
  bus.emit(SdkEvent.SDK_INITED);
  vi.advanceTimersByTime(5000);
  uploads.length = 0;
  for (let score = 0; score < 10; score++) storage.setValue("stats.install.score", score);
  // The first change saves at once because the start's three-second window has run out; the other
  // nine wait for the next save.
  expect(uploads.length).toBe(1);
  vi.advanceTimersByTime(3000);
  expect(uploads.length).toBe(2);
  const { install } = JSON.parse(uploads[1]).stats;
  // 1000 from the account plus 5000 and 3000 of play.
  expect(install).toMatchObject({ score: 9, playTime: 9000 });
  expect(storage.getScore()).toBe(9);
});
