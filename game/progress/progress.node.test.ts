import { beforeEach, expect, test, vi } from "vitest";
import { Base64 } from "zovir/model";
import { ByteArray } from "zovir/utils";
import { Saver } from "./Saver";
import { SharedObjectProxy } from "./SharedObjectProxy";

vi.spyOn(console, "log").mockImplementation(() => {});
vi.spyOn(console, "error").mockImplementation(() => {});
let now = Date.now();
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

let part = 0;
let name: string;
beforeEach(() => {
  isFull = false;
  name = `test${++part}`;
});
const open = () => new Saver(name, "game");

/** What a slot holds, without the times. */
const valuesOf = ({ savedAt: _, ...values }: Record<string, unknown>) => values;

const memory = SharedObjectProxy as unknown as { _data: object; _user: object | null };

/** Another page of the game, or the next visit: both have in common what is stored. */
function onAnotherPage<T>(act: () => T): T {
  const own = { _data: memory._data, _user: memory._user };
  Object.assign(memory, { _data: {}, _user: null });
  const result = act();
  Object.assign(memory, own);
  return result;
}

function onAnotherDevice<T>(act: () => T): T {
  const own = [...entries];
  entries.clear();
  const result = onAnotherPage(act);
  entries.clear();
  for (const [key, text] of own) entries.set(key, text);
  return result;
}

const stored = () => onAnotherPage(() => valuesOf(open().so.data));

function store(values: object): void {
  const saver = open();
  for (const [key, value] of Object.entries(values)) saver.setData(key, value);
}

test("a missing value is stored with its default, an empty one is a value", () => {
  const saver = open();
  expect(saver.getData("doneLevels", 1)).toBe(1);
  saver.setData("music", false);
  saver.setData("userName", "");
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
  store({ numberLevel: 2, doneLevels: 2 });
  expect(stored()).toEqual({ doneLevels: 7, numberLevel: 2, music: false });
});

test("a full storage leaves the game what it knows", () => {
  const saver = open();
  isFull = true;
  saver.setData("doneLevels", 4);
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
    const user = account();
    SharedObjectProxy.connect(user);
    store(values);
    return user;
  });

/** Accounts and slots from before there were times. */
const withoutTimes = (user: ReturnType<typeof account>) => {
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
  if (isNewer) store(here);
  const user = accountWith(there);
  if (!isNewer) store(here);
  const saver = open();
  SharedObjectProxy.connect(user);
  expect(valuesOf(saver.so.data)).toEqual(both);
  saver.setData("x", 1);
  expect(valuesIn(user.text)).toEqual({ ...both, x: 1 });
  saver.removeMe();
  expect(valuesIn(user.text)).toEqual({});
});

test("a new device takes the account's choices, also those from before choices had a time", () => {
  const values = { doneLevels: 9, numberLevel: 4, music: false };
  const user = withoutTimes(accountWith(values));
  const saver = open();
  for (const [key, usual] of Object.entries({ doneLevels: 1, numberLevel: 1, music: true })) {
    saver.getData<unknown>(key, usual);
  }
  SharedObjectProxy.connect(user);
  expect(valuesOf(saver.so.data)).toEqual(values);
});

test("two accounts make one, in whichever order they come", () => {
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
  SharedObjectProxy.connect(account(text));
  expect(saver.getData("doneLevels", 1)).toBe(4);
});
