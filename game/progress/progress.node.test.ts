import { beforeEach, expect, test, vi } from "vitest";
import { Base64 } from "zovir/model";
import { SharedObject } from "zovir/net";
import { Saver } from "./Saver";
import { SharedObjectProxy } from "./SharedObjectProxy";

vi.spyOn(console, "log").mockImplementation(() => {});
vi.spyOn(console, "error").mockImplementation(() => {});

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
/** What another page of the game, or the next visit, finds. */
const stored = () => SharedObject.getLocal(open().so.curName);

test("a missing value is stored with its default, an empty one is a value", () => {
  const saver = open();
  expect(saver.getData("doneLevels", 1)).toBe(1);
  saver.setData("music", false);
  saver.setData("userName", "");
  expect(saver.getData("nothing", null)).toBeNull();
  expect(stored().data).toEqual({ doneLevels: 1, music: false, userName: "" });
  expect([open().getData("music", true), open().getData("userName", "you")]).toEqual([false, ""]);
});

test("of two open pages neither takes the other's progress back", () => {
  const saver = open();
  saver.setData("doneLevels", 3);
  saver.setData("numberLevel", 3);
  const other = stored();
  Object.assign(other.data, { doneLevels: 7, numberLevel: 7 });
  other.flush();
  saver.setData("music", false);
  expect(stored().data).toEqual({ doneLevels: 7, numberLevel: 7, music: false });
  saver.setData("numberLevel", 2);
  saver.setData("doneLevels", 2);
  expect(stored().data).toEqual({ doneLevels: 7, numberLevel: 2, music: false });
});

test("a full storage leaves the game what it knows", () => {
  const saver = open();
  isFull = true;
  saver.setData("doneLevels", 4);
  expect(saver.so.flush()).toBe("pending");
  expect(saver.getData("doneLevels", 1)).toBe(4);
});

/** The account after somebody played elsewhere. */
function accountWith(data: object) {
  const user = account();
  const saver = open();
  SharedObjectProxy.connect(user);
  for (const [key, value] of Object.entries(data)) saver.setData(key, value);
  SharedObjectProxy.connect(account());
  saver.removeMe();
  return user;
}

test.each([
  ["further", { doneLevels: 9, music: false }, { doneLevels: 9, numberLevel: 4, music: false }],
  [
    "less far",
    { doneLevels: 2, userName: "Mo" },
    { doneLevels: 4, numberLevel: 4, userName: "Mo" },
  ],
])("an account that got %s is joined with what is here", (_, there, both) => {
  const user = accountWith(there);
  const saver = open();
  saver.setData("doneLevels", 4);
  saver.setData("numberLevel", 4);
  const { data } = saver.so;
  SharedObjectProxy.connect(user);
  expect(data).toEqual(both);
  saver.setData("x", 1);
  expect(accountData(user)).toEqual({ ...both, x: 1 });
  saver.removeMe();
  expect(accountData(user)).toEqual({});
});

/** What the account gives to a device that has nothing. */
function accountData(user: ReturnType<typeof account>): object {
  const slots = Base64.decode(user.text).readObject() as Record<string, object>;
  return slots[open().so.curName];
}

test.each(["", "not Base64 at all", "AQ=="])("an account with %j changes nothing", (text) => {
  const saver = open();
  saver.setData("doneLevels", 4);
  SharedObjectProxy.connect(account(text));
  expect(saver.getData("doneLevels", 1)).toBe(4);
});
