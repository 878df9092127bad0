/*
 * Drives the AMF codec through ByteArray's writeObject and readObject, comparing exact bytes as
 * hex and checking that values survive a round trip. The helpers set the encoding on a fresh
 * array, and decode rewinds it before reading. The bare import of ./AMF matters, because loading
 * that module installs the codec. Registering the alias for Save lasts beyond its call, so the
 * check without an alias has to come first.
 */
import { expect, test } from "vitest";
import { AS3Object } from "../../kernel/AS3Object";
import { register } from "../../kernel/register";
import { ByteArray } from "../ByteArray";
import { Dictionary } from "../Dictionary";
import "./AMF";
import { registerClassAlias } from "./aliases";

/**
 * Mixes kinds of members to show which are saved: level, tools and owner are expected in the copy,
 * while the underscored fields and title, which has no setter, are not.
 */
class Save extends AS3Object {
  level = 1;
  readonly tools: string[] = [];
  private _owner: string | null = null;
  protected _secret = "kept to itself";

  static {
    register(this, "test::Save");
  }

  get owner(): string | null {
    return this._owner;
  }
  /** Another owner begins anew. */
  set owner(value: string | null) {
    this._owner = value;
    // Makes the order of restoring matter: if level 3 were set first and owner after it, level
    // would end as 1.
    this.level = 1;
  }
  get title(): string {
    return `${this.owner}: ${this.level}`;
  }
}

const hex = (bytes: ByteArray) => Buffer.from(bytes.__bytes()).toString("hex").toUpperCase();

function encode(value: unknown, objectEncoding = 3): string {
  const bytes = Object.assign(new ByteArray(), { objectEncoding });
  bytes.writeObject(value);
  return hex(bytes);
}

function decode(text: string, objectEncoding = 3): unknown {
  const bytes = Object.assign(new ByteArray(), { objectEncoding });
  bytes.__writeRaw(Buffer.from(text, "hex"));
  bytes.position = 0;
  return bytes.readObject();
}

const copy = <T>(value: T, encoding = 3): T => decode(encode(value, encoding), encoding) as T;

const twice = [1];
const gap = [1, 2];
// Leaves index 2 empty. The expected bytes count two dense elements (05), and the 4 comes before
// them as a member named "3".
gap[3] = 4;

test.each<[string, unknown, string]>([
  ["an object", { a: 1 }, "0A0B010361040101"],
  ["zero", 0, "0400"],
  ["one byte", 127, "047F"],
  ["two bytes", 300, "04822C"],
  ["three bytes", 16384, "04818000"],
  ["four bytes", 2097152, "0480C08000"],
  ["the largest integer", 268435454, "04BFFFFFFE"],
  ["a larger number", 268435455, "0541AFFFFFFE000000"],
  ["a negative number", -1, "05BFF0000000000000"],
  ["a text", "é", "0605C3A9"],
  ["a longer text", "3".repeat(64), `068101${"33".repeat(64)}`],
  ["an empty byte array", new ByteArray(), "0C01"],
  ["the same array twice", [twice, twice], "09050109030104010902"],
  ["an array with a gap", gap, "09050333040401" + "04010402"],
])("AMF3 bytes of %s", (_, value, expected) => {
  // Integers take seven bits a byte: 822C is 2 * 128 + 44 = 300. In a length the lowest bit tells
  // content from a reference, so 0905 begins an array of two and 0902 points back to object number
  // 1, the inner array.
  expect(encode(value)).toBe(expected);
  expect(copy(value)).toEqual(value);
});

test("AMF0 bytes", () => {
  expect(encode({ a: 1 }, 0)).toBe("0300016100" + "3FF0000000000000" + "000009");
  // A date comes out as an object without members, so AMF0 does not keep its time.
  expect(encode(new Date(5), 0)).toBe("03000009");
  // The array claims three elements but names only "0"; the claimed length is kept.
  expect(decode("0800000003" + "000130" + "0101" + "000009", 0)).toHaveLength(3);
  // Marker 11 hands over to AMF3, where 0401 is the integer 1.
  expect(decode("11" + "0401", 0)).toBe(1);
});

test.each([0, 3])("a saved game keeps its values (AMF%s)", (encoding) => {
  // Includes names and texts that are easily damaged, such as a leading U+FEFF, which a
  // TextDecoder drops by default.
  const data = {
    numberLevel: 12,
    sound: false,
    userName: "Вумба 🐘",
    "\ufeff": "\ufeffmarked",
    scores: { 1: 0.5, 2: -7, "10": Number.NaN },
    done: [1, "two", null, undefined, [true]],
    ["__proto__"]: { level: 99 },
  };
  const read = copy(data, encoding);
  expect(read).toEqual(data);
  // Plain assignment to "__proto__" would change the prototype instead of adding a member, so both
  // outcomes are checked.
  expect(Object.getPrototypeOf(read)).toBe(Object.prototype);
});

test("AMF3 keeps cycles, dates, bytes and dictionaries", () => {
  const key = {};
  const bytes = new ByteArray();
  bytes.writeUTFBytes("bytes");
  const map = new Dictionary(true);
  map.__set(key, "by object");
  // The number is stored as the text "7", which is how it is fetched below.
  map.__set(7, bytes);
  const value = { key, map, when: new Date(1234567890123), self: null as unknown };
  value.self = value;
  const read = copy(value);
  expect(read.self).toBe(read);
  expect(read.when.getTime()).toBe(1234567890123);
  // Keys are compared by identity, so this works only if the key in the map and the member named
  // key are read as one object.
  expect(read.map.__get(read.key)).toBe("by object");
  const readBytes = read.map.__get("7") as ByteArray;
  // Writing left the original at its end, but the copy starts at position 0.
  expect([readBytes.position, readBytes.toString()]).toEqual([0, "bytes"]);
});

test("an object comes back as its class once that has an alias", () => {
  const save = new Save();
  save.owner = "Ann";
  save.level = 3;
  const members = { level: 3, tools: [], owner: "Ann" };
  // Without an alias the members survive but the class does not, which toEqual does not mind.
  expect(copy([save, save, new Save()])).toEqual([
    members,
    members,
    { ...members, level: 1, owner: null },
  ]);
  registerClassAlias("Save", Save);
  const [first, second] = copy([save, new Save()]);
  expect(first).toBeInstanceOf(Save);
  // "Ann: 3" shows that level survived the owner setter, which resets it to 1.
  expect([first.title, second.title]).toEqual(["Ann: 3", "null: 1"]);
});

test.each([
  [3, "0D01", "Not implemented AMF3 marker 13"],
  [3, "07", "AMF3 Unknown marker 7"],
  [0, "0B", "AMF0 Unknown marker 11"],
  [0, "03000001", "AMF0 End marker is not found"],
  [1, "00", "Object Encoding"],
  [3, "0C81FF7F00", "End of file was encountered."],
])("AMF%s refuses %s", (encoding, text, message) => {
  // In the last case 81FF7F is 32767, whose upper bits claim 16383 bytes, while a single byte
  // follows.
  expect(() => decode(text, encoding)).toThrow(message);
});

test.each([
  ["an AMF0 array", 0, "0801FFFFFF" + "000009"],
  ["an AMF0 array without gaps", 0, "0A01FFFFFF"],
  [
    "the member of an AMF0 array",
    0,
    "0800000000" + "00066C656E677468" + "00417FFFFFF0000000" + "000009",
  ],
  ["the member of an AMF3 array", 3, "0901" + "0D6C656E677468" + "0487FFFFFF" + "01"],
])("the length that %s claims takes neither memory nor time", (_, encoding, text) => {
  // Counts processor time, so waiting for other processes does not spoil the limit.
  const before = process.cpuUsage();
  for (let i = 0; i < 8; i++) {
    try {
      // May succeed or run out of data; both pass, provided that a claim such as 01FFFFFF, or
      // 33554431 elements, is not acted on in advance.
      decode(text, encoding);
    } catch (error) {
      expect(String(error)).toContain("End of file");
    }
  }
  const { user, system } = process.cpuUsage(before);
  // cpuUsage counts microseconds, so all eight rounds together get 300 milliseconds.
  expect((user + system) / 1000).toBeLessThan(300);
});

test("a text that AMF0 cannot hold fails the write", () => {
  // A short string has a 16-bit length, at most 65535 bytes, and this text is one longer.
  expect(() => encode({ text: "x".repeat(65536) }, 0)).toThrow("AMF short string exceeded");
});
