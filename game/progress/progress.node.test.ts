/*
 * Checks how saved progress survives several pages, devices and accounts, and a changed order of
 * the levels. Storage and clock are replaced in memory. Another page is played by swapping the
 * static state of `SharedObjectProxy`, another device by emptying the storage as well, so that
 * values meet again only through the storage or an account's text. The later tests put a
 * `Progress` on such slots and compare which level numbers count as won. The order of calls
 * matters, since later writes get later times.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { Base64 } from "zovir/model";
import { ByteArray } from "zovir/utils";
import { Progress } from "./Progress";
import { Saver } from "./Saver";
import { SharedObjectProxy } from "./SharedObjectProxy";

vi.spyOn(console, "log").mockImplementation(() => {});
vi.spyOn(console, "error").mockImplementation(() => {});
let now = Date.now();
// Each look at the clock is a millisecond later than the one before, so no two choices get the
// same time and the outcome of a join does not depend on how fast the test runs.
vi.spyOn(Date, "now").mockImplementation(() => ++now);

const entries = new Map<string, string>();
let isFull = false;
vi.stubGlobal("localStorage", {
  getItem: (key: string) => entries.get(key) ?? null,
  removeItem: (key: string) => entries.delete(key),
  setItem(key: string, text: string) {
    if (isFull) throw "The storage is full.";
    entries.set(key, text);
  },
});

/** A player's account, which keeps one text. */
function account(text = "") {
  // `getData` reads the property anew, so a test sees in `user.text` what the last flush has sent.
  const user = {
    text,
    getID: () => "",
    getName: () => "",
    getPhoto: () => "",
    getData: () => user.text,
    setData(data: string) {
      user.text = data;
    },
  };
  return user;
}

/**
 * Neither the entries nor the static slots are emptied between tests; a new name for each keeps
 * them apart.
 */
let part = 0;
let name: string;
beforeEach(() => {
  isFull = false;
  name = `test${++part}`;
});
const open = () => new Saver(name, "game");

/** What a slot holds, without the times. */
const valuesOf = ({ savedAt: _, ...values }: Record<string, unknown>) => values;

/**
 * Gives access to the private static fields, which are all that a page knows besides the storage.
 */
const memory = SharedObjectProxy as unknown as {
  _data: object;
  _user: object | null;
  _completers: object;
};

/** Another page of the game, or the next visit: both have in common what is stored. */
function onAnotherPage<T>(act: () => T): T {
  // A page begins without slots, account or completers. What `act` stores stays in the storage,
  // but this page sees it only at its next flush or opening.
  const { _data, _user, _completers } = memory;
  Object.assign(memory, { _data: {}, _user: null, _completers: {} });
  const result = act();
  Object.assign(memory, { _data, _user, _completers });
  return result;
}

function onAnotherDevice<T>(act: () => T): T {
  // What `act` stores is dropped with the entries, so only its result, such as an account, gets
  // from that device to this one.
  const own = [...entries];
  entries.clear();
  const result = onAnotherPage(act);
  entries.clear();
  for (const [key, text] of own) entries.set(key, text);
  return result;
}

/**
 * Read by a fresh page, so it shows what has really reached the storage and not what this page has
 * in memory.
 */
const stored = () => onAnotherPage(() => valuesOf(open().so.data));

/**
 * Each value is set and flushed by itself, in the order given, and gets its own time.
 */
function store(values: object): void {
  const saver = open();
  for (const [key, value] of Object.entries(values)) saver.setData(key, value);
}

test("a missing value is stored with its default, an empty one is a value", () => {
  const saver = open();
  expect(saver.getData("doneLevels", 1)).toBe(1);
  saver.setData("music", false);
  saver.setData("userName", "");
  // A null default is not stored, so this key is absent from what is compared next.
  expect(saver.getData("nothing", null)).toBeNull();
  expect(stored()).toEqual({ doneLevels: 1, music: false, userName: "" });
  expect([open().getData("music", true), open().getData("userName", "you")]).toEqual([false, ""]);
});

test("of two open pages neither takes the other's progress back", () => {
  const saver = open();
  store({ doneLevels: 3, numberLevel: 3 });
  onAnotherPage(() => store({ doneLevels: 7, numberLevel: 7 }));
  saver.setData("music", false);
  expect(stored()).toEqual({ doneLevels: 7, numberLevel: 7, music: false });
  // The place is a choice, and the later one counts. The distance only grows: the larger of 2 and
  // 7 stays.
  store({ numberLevel: 2, doneLevels: 2 });
  expect(stored()).toEqual({ doneLevels: 7, numberLevel: 2, music: false });
});

test("a full storage leaves the game what it knows", () => {
  const saver = open();
  isFull = true;
  saver.setData("doneLevels", 4);
  // The slot in memory is changed before anything is written, so the value is there although
  // storing fails.
  expect(saver.so.flush()).toBe("pending");
  expect(saver.getData("doneLevels", 1)).toBe(4);
});

function slotsIn(text: string): Record<string, Record<string, unknown>> {
  const bytes = Base64.decode(text);
  bytes.position = 0;
  return bytes.readObject() as Record<string, Record<string, unknown>>;
}

/** What the account gives to a device that has nothing. */
const valuesIn = (text: string) => valuesOf(slotsIn(text)[open().so.curName]);

/** An account after somebody played elsewhere. */
const accountWith = (values: object) =>
  onAnotherDevice(() => {
    // Connected before anything is stored, because only a flush sends the copy to the account.
    const user = account();
    SharedObjectProxy.connect(user);
    store(values);
    return user;
  });

/** Accounts and slots from before there were times. */
const withoutTimes = (user: ReturnType<typeof account>) => {
  // Without times a join can no longer tell which value is later, and goes by who got further.
  const slots = Object.entries(slotsIn(user.text)).map(([slot, data]) => [slot, valuesOf(data)]);
  const bytes = new ByteArray();
  bytes.writeObject(Object.fromEntries(slots));
  return account(Base64.encode(bytes));
};

test.each([
  {
    what: "an older account undoes nothing",
    there: { doneLevels: 4, numberLevel: 1, music: true },
    both: { doneLevels: 4, numberLevel: 4, music: false },
  },
  {
    what: "an older account that got further keeps that",
    there: { doneLevels: 9, numberLevel: 9, userName: "Mo" },
    both: { doneLevels: 9, numberLevel: 4, music: false, userName: "Mo" },
  },
  {
    what: "a newer account counts",
    isNewer: true,
    there: { doneLevels: 2, numberLevel: 2, music: true },
    both: { doneLevels: 4, numberLevel: 2, music: true },
  },
])("$what", ({ isNewer = false, there, both }) => {
  const here = { doneLevels: 4, numberLevel: 4, music: false };
  // The order of the two calls makes one side the newer. What is stored here outlasts the other
  // device, which puts the entries back.
  if (isNewer) store(here);
  const user = accountWith(there);
  if (!isNewer) store(here);
  const saver = open();
  SharedObjectProxy.connect(user);
  expect(valuesOf(saver.so.data)).toEqual(both);
  // Connecting only reads the account; the next write sends the joined slot back. Clearing sends a
  // copy too, so the account loses the values as well.
  saver.setData("x", 1);
  expect(valuesIn(user.text)).toEqual({ ...both, x: 1 });
  saver.removeMe();
  expect(valuesIn(user.text)).toEqual({});
});

test("a new device takes the account's choices, also those from before choices had a time", () => {
  const values = { doneLevels: 9, numberLevel: 4, music: false };
  const user = withoutTimes(accountWith(values));
  const saver = open();
  // These defaults are stored without a time, like the account's values. The account's count
  // because the distance here, 1, is not above its 9.
  for (const [key, usual] of Object.entries({ doneLevels: 1, numberLevel: 1, music: true })) {
    saver.getData<unknown>(key, usual);
  }
  SharedObjectProxy.connect(user);
  expect(valuesOf(saver.so.data)).toEqual(values);
});

test("two accounts make one, in whichever order they come", () => {
  // The tablet plays after the phone, so its `music` is the later choice, while the phone has the
  // larger distance. Neither side could give the expected result alone.
  const [{ text: phone }, { text: tablet }] = [
    accountWith({ doneLevels: 12, numberLevel: 12, music: true }),
    accountWith({ doneLevels: 5, music: false }),
  ];
  const both = { doneLevels: 12, numberLevel: 12, music: false };
  expect(valuesIn(SharedObjectProxy.join(phone, tablet))).toEqual(both);
  expect(valuesIn(SharedObjectProxy.join(tablet, phone))).toEqual(both);
  expect(valuesIn(SharedObjectProxy.join("", tablet))).toMatchObject({ music: false });
});

test.each(["", "not Base64 at all", "AQ=="])("an account with %j changes nothing", (text) => {
  const saver = open();
  saver.setData("doneLevels", 4);
  // Text that cannot be read is logged and taken as no slots at all, so nothing is joined and the
  // 4 stays.
  SharedObjectProxy.connect(account(text));
  expect(saver.getData("doneLevels", 1)).toBe(4);
});

/** The levels as they are played, by their numbers; 1 and 20 are comics. */
const progressIn = (numbers: readonly number[]) =>
  new Progress(
    open(),
    numbers.map((number) => ({ number, isComic: number === 1 || number === 20 })),
  );

/** Numbers of where the player is, and of what is won. */
function reached(progress: Progress, numbers: readonly number[]) {
  // `read` has to come first, since it adds the marks that `isWon` looks for. It answers with
  // places in the order, which become numbers here; `furthest` stays a place.
  const { level, furthest } = progress.read(1);
  return { at: numbers[level - 1], furthest, won: numbers.filter((_, i) => progress.isWon(i + 1)) };
}

/** 5 and 6 have changed places. */
const SWAPPED = [1, 2, 3, 4, 6, 5, 7, 8];

// Number 6 now stands in place 5, and 5 in place 6. With 5 stored as place and distance, only the
// four numbers below it are won, yet `furthest` is 6, where 5 stands now. For 7.5, which no level
// has, the seven numbers up to it lead to place 7.
test.each([
  {
    what: "at 6, for the first time or again: nobody knows, and no win is lost",
    saved: { numberLevel: 6, doneLevels: 6 },
    now: { at: 6, furthest: 6, won: [1, 2, 3, 4, 6, 5] },
  },
  {
    what: "at 5, when that came before 6",
    saved: { numberLevel: 5, doneLevels: 5 },
    now: { at: 5, furthest: 6, won: [1, 2, 3, 4] },
  },
  {
    what: "at 5, opened again after 6 was won and forgotten",
    saved: { numberLevel: 5, doneLevels: 6, missed6: true, missed5: true },
    now: { at: 5, furthest: 6, won: [1, 2, 3, 4, 6] },
  },
  {
    what: "further, with a level skipped and another one won later",
    saved: { numberLevel: 8, doneLevels: 8, missed3: true, missed4: false, missed6: true },
    now: { at: 8, furthest: 8, won: [1, 2, 4, 6, 5, 7] },
  },
  {
    what: "at a number that is gone",
    saved: { numberLevel: 7.5, doneLevels: 7.5 },
    now: { at: 7, furthest: 7, won: [1, 2, 3, 4, 6, 5, 7] },
  },
])("a page from before had stored: $what", ({ saved, now }) => {
  // Stored before there is a `Progress` for this name, so no marks are added yet and the slot
  // looks as an older page left it.
  store(saved);
  expect(reached(progressIn(SWAPPED), SWAPPED)).toEqual(now);
});

test("who had finished the story, and opened its last comic again on an older page, has seen it", () => {
  // A level whose number equals the distance is usually not won yet. The last one, if it is a
  // comic, is: nothing after it could raise the distance.
  store({ numberLevel: 20, doneLevels: 20 });
  const numbers = [1, 2, 20];
  expect(reached(progressIn(numbers), numbers)).toEqual({ at: 20, furthest: 3, won: numbers });
});

/** Wins the first levels on this page, and comes to the next one. */
function playTo(level: number, progress: Progress): void {
  // Reading first stores the defaults. Then `save` marks the next level as missed, and `win` takes
  // that back in the following round.
  progress.read(1);
  for (let one = 1; one < level; one++) {
    progress.win(one);
    progress.save(one + 1, one + 1);
  }
}

test("wins outlast any order of the levels, and older copies and pages that go on with them", () => {
  const progress = progressIn(SWAPPED);
  playTo(6, progress);
  progress.skipTo(8);
  progress.save(8, 8);
  const won = { at: 8, furthest: 8, won: [1, 2, 3, 4, 6] };
  expect(reached(progressIn(SWAPPED), SWAPPED)).toEqual(won);
  // Another device has skipped what is won here, and is open later.
  const missed = { missed3: true, missed5: true, missed7: true };
  // The account comes without win marks and gets them as it is joined. It lacks one for 3, but the
  // mark from here stays, as joining removes none.
  SharedObjectProxy.connect(accountWith({ doneLevels: 8, numberLevel: 8, ...missed }));
  expect(reached(progressIn(SWAPPED), SWAPPED)).toEqual(won);
  // An older page wins one of the skipped levels, and forgets another win.
  store({ missed7: false, missed6: true, numberLevel: 8 });
  // Here 9 is new and all but the first are reversed. 8 is now in place 3, but eight numbers are
  // no larger than it, so `furthest` stays 8. `missed7` being false wins 7, and 6 keeps its own
  // mark.
  const order = [1, 9, 8, 7, 6, 5, 4, 3, 2];
  expect(reached(progressIn(order), order)).toEqual({
    at: 8,
    furthest: 8,
    won: [1, 7, 6, 4, 3, 2],
  });
});

const INITIAL = [1, 2, 3, 4, 5, 6, 7, 8];

test.each([
  { what: "one that comes in between", order: [1, 2, 2.5, 3, 4, 5, 6, 7, 8] },
  { what: "the one where he was, which now comes earlier", order: [1, 5, 2, 3, 4, 6, 7, 8] },
])("a later order of the levels wins nothing for the player: $what", ({ order }) => {
  // Wins 1 to 4 and stops at 5, so the marks reach up to 5. Below that only a mark counts, which
  // neither 2.5 nor the moved 5 has.
  const progress = progressIn(INITIAL);
  playTo(5, progress);
  // He looks at an earlier one again.
  progress.save(3, 5);
  expect(reached(progressIn(order), order)).toMatchObject({ at: 3, won: [1, 2, 3, 4] });
});

test("what an older page won elsewhere stays won, though one has begun anew here", () => {
  const account = withoutTimes(accountWith({ doneLevels: 6, numberLevel: 6 }));
  const progress = progressIn(INITIAL);
  playTo(2, progress);
  progress.skipTo(4);
  progress.save(4, 4);
  SharedObjectProxy.connect(account);
  // The account's distance of 6 wins 1 to 5 before the join, and so also 2 and 3, which were
  // skipped here.
  expect(reached(progress, INITIAL)).toMatchObject({ furthest: 6, won: [1, 2, 3, 4, 5] });
  // It goes on from there, also on a device that hears of no marks.
  store({ doneLevels: 7, numberLevel: 7 });
  // The marks ended at 6 and the distance is now 7, so 6 was won in between; 7 is where the player
  // is.
  expect(reached(progress, INITIAL)).toMatchObject({ at: 7, won: [1, 2, 3, 4, 5, 6] });
});
