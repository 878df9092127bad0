/*
 * Checks how old bytecode is read, printed and written, mostly by a round trip: hex text becomes
 * data, is parsed into actions or a tag, is printed, and is published again to compare the bytes.
 * The helpers build the hex and work out its length fields. The earlier tests use bare lists of
 * actions, the later ones mostly tags that hold such lists. They share the global
 * `actionModel.current`, which the button test takes away and puts back, so the tests after it
 * still find it.
 */
import { afterAll, expect, test, vi } from "vitest";
import "../language/amf/AMF";
import { actionModel } from "../swf/actionModel";
import { SWFData } from "../swf/SWFData";
import { TagDoAction } from "../swf/tags/actions/scripts";
import { TagDefineButton2 } from "../swf/tags/buttons/TagDefineButton2";
import { TagPlaceObject2 } from "../swf/tags/placing/TagPlaceObject2";
import { TagPlaceObject4 } from "../swf/tags/placing/TagPlaceObject4";
import { Action, ActionExecutionContext, type IAction } from "./Action";
import { readActions } from "./lists";
import "./model";
import { ActionPush, SWFActionValue } from "./push";
import type { SWFButtonCondAction, SWFClipActions } from "./records";

/**
 * Kept so that the button test can restore the model after parsing without it.
 */
const ownModel = actionModel.current;
// The rooms below are tested without this one.
afterAll(() => {
  actionModel.current = null;
});

/**
 * Spaces only help the reader and may stand anywhere. Digits are taken in pairs, so an odd last
 * digit would be dropped silently; empty text gives an empty list.
 */
const bytesOf = (hex: string): number[] =>
  Array.from(hex.replaceAll(" ", "").match(/../g) ?? [], (byte) => Number.parseInt(byte, 16));
const dataOf = (hex: string): SWFData => {
  const data = new SWFData();
  for (const byte of bytesOf(hex)) data.writeUI8(byte);
  // Parsing starts at the current position, so it has to go back to the first byte after the
  // writing.
  data.position = 0;
  return data;
};
/**
 * The 16-bit length of some hex, low byte first: 300 bytes give "2c01".
 */
const size = (hex: string): string => {
  const count = bytesOf(hex).length;
  return `${[count & 255, count >> 8].map((byte) => byte.toString(16).padStart(2, "0")).join("")} `;
};
const record = (code: string, body: string): string => `${code} ${size(body)}${body} `;
const written = (write: (data: SWFData) => void): number[] => {
  const data = new SWFData();
  write(data);
  return [...data.__bytes()];
};
/**
 * `resolveOffsets` runs before the context is built, because the constructor looks for branches
 * whose index says "end of the list" to decide on an end label.
 */
const bytecode = (actions: IAction[], constants: string[] = []): string => {
  const context = new ActionExecutionContext(actions, constants, Action.resolveOffsets(actions));
  return actions.map((action) => action.toBytecode(0, context)).join("\n");
};

/**
 * One value of each type that is tested, with its type byte in front. The double 1 (type 06) has
 * its high four bytes first, 0000f03f, and then the low four, each half with its low byte first.
 */
const VALUES = "006100 07ffffffff 02 060000f03f00000000 01cdcccc3d 0402 0501 0801 090000";

// Each row holds the hex of one record, its line in the listing of records, and its line or lines
// in the listing of bytecode. Codes below 80 are a single byte without a length.
test.each([
  ["07", "[ActionStop]", "  stop"],
  ["4b", "[ActionToString]", "  toString"],
  ["35", "[ActionMBStringExtract]", "  mbStringExtract"],
  ["16", "[????] Code: 16, Length: 0", "  unknown (0x16)"],
  ["9e 0000", "[ActionCall]", "  call"],
  ["96 0000", "[ActionPush] ", "  "],
  ["a0 0200 0102", "[????] Code: a0, Length: 2", "  unknown (0xa0)"],
  ["81 0200 0c00", "[ActionGotoFrame] Frame: 12", "  gotoFrame 12"],
  ["83 0400 6100 6200", "[ActionGetURL] URL: a, Target: b", '  getURL "a", "b"'],
  ["87 0100 01", "[ActionStoreRegister] RegisterNumber: 1", "  store $1"],
  ["8a 0300 0c00 03", "[ActionWaitForFrame] Frame: 12, SkipCount: 3", "  waitForFrame 12, 3"],
  ["8d 0100 00", "[ActionWaitForFrame2] SkipCount: 0", "  waitForFrame2 (0)"],
  [
    "9a 0100 43",
    "[ActionGetURL2] SendVarsMethod: 1 (GET), Reserved: 0, LoadTargetFlag: true, LoadVariablesFlag: true",
    "  getUrl2 (method: GET, target: sprite, variables: yes)",
  ],
  [
    "9f 0300 03 0500",
    "[ActionGotoFrame2] PlayFlag: true, true, 5",
    "  gotoFrame2 (gotoAndPlay, sceneBias: 5)",
  ],
  [
    record("96", VALUES),
    "[ActionPush] a (string), 4294967295 (integer), null, 1 (double), 0.10000000149011612 (float), 2 (register), true (boolean), 1 (constant8), 0 (constant16)",
    '  push "a"\n  push 4294967295\n  push null\n  push 1.0\n  push 0.10000000149011612\n  push $2\n  push true\n  push "y"\n  push "x"',
  ],
])("%s reads, prints and writes back, a copy too", (hex, text, line) => {
  // The extra 06 shows that the record took exactly its own bytes: one too many or too few, and
  // the next action would not be a play.
  const [action, next] = readActions(dataOf(`${hex}06`));
  expect(String(next)).toBe("[ActionPlay]");
  expect(action.toString(8)).toBe(text);
  // The constants are looked up by index, so constant8 1 prints "y" and constant16 0 prints "x".
  expect(bytecode([action], ["x", "y"])).toBe(line);
  expect(written((out) => action.publish(out))).toEqual(bytesOf(hex));
  expect(written((out) => action.clone().publish(out))).toEqual(bytesOf(hex));
});

// A target is the branch's position plus its five bytes plus the offset: 0 + 5 + 7 = 12 for the
// first, 5 + 5 - 10 = 0 for the second. The fourth row reaches 13 + 5 + 5 = 23, just behind the
// list. The last gives 18 + 5 - 14 = 9, where no record starts.
test("branches find their targets, and labels are numbered in the order of the list", () => {
  const list = [
    "9d 0200 0700", // 0, leads to 12
    "99 0200 f6ff", // 5, leads to 0
    "06 07 06", // 10
    "9d 0200 0500", // 13, leads to the end
    "99 0200 f2ff", // 18, leads into the record at 5
  ];
  const actions = readActions(dataOf(list.join("")));
  const context = new ActionExecutionContext(actions, [], Action.resolveOffsets(actions));
  expect(context.labelCount).toBe(2);
  // The indent shows only behind a label, where a new line begins with indent + 2 spaces; without
  // a label the line starts with two. L1 is the record at 0, though the first branch leads to L2.
  expect(actions.map((action) => action.toBytecode(2, context))).toEqual([
    "L1:\n    if L2",
    "  jump L1",
    "  play",
    "  stop",
    "L2:\n    play",
    "  if L3",
    "  jump ILLEGAL BRANCH",
  ]);
  // One more than the two labels given out, so it cannot clash with them.
  expect(context.endLabel).toBe("L3");
  expect(String(actions[5])).toBe("[ActionIf] BranchOffset: 5 [EOB]");
  // A copy does not take over the target that was found; its own list would have to be resolved
  // first.
  expect(String(actions[0].clone())).toBe("[ActionIf] BranchOffset: 7 [???]");
});

/** Its body stands behind the record. */
const definition = (header: string, body: string, code = "9b"): string =>
  record(code, header + size(body)) + body;
/**
 * The jump starts at 1 and is five bytes long, so offset 0 leads to 6, the end of this body.
 */
const JUMP_TO_END = "06 99 0200 0000";

// The label L1 is numbered within the function's body, not within the list of the tag. `slice(1)`
// leaves out the tag's own heading.
test("a function in a tag lists its body with labels of its own", () => {
  const tag = new TagDoAction();
  const list = `${definition("6600 0200 6100 6200", JUMP_TO_END)}00`;
  tag.parse(dataOf(list), bytesOf(list).length, 5);
  expect(tag.toString(0, 2).split("\n").slice(1)).toEqual([
    "    defineFunction f(a, b) {",
    "        play",
    "        jump L1",
    "      L1:",
    "    }",
  ]);
  expect(tag.toString().split("\n").slice(1)).toEqual([
    "  [0] [ActionDefineFunction] f(a, b)",
    "      [0] [ActionPlay]",
    "      [1] [ActionJump] BranchOffset: 0 [EOB]",
  ]);
});

/**
 * Pushes constant 0, whatever that is at its place: "k" in the method, whose body brings its own
 * pool, and "outer" in the try, which uses the constants given to `bytecode`.
 */
const PUSH_FIRST = record("96", "0800");
/**
 * The end code 00 before the last action checks that a function's body is read to its stated size
 * and not just to the first end code; the pop behind it still has to be listed.
 */
const METHOD_BODY = [
  record("88", "0100 6b00"),
  PUSH_FIRST,
  definition("00 0000", "07"),
  "00 17",
].join("");
/**
 * Three bodies are needed, for try, catch and finally, since their sizes stand in front even when
 * they are empty. Unlike a function's body, these count in the length of the record.
 */
const tryBlock = (flags: string, name: string, ...bodies: string[]): string =>
  record("8f", flags + bodies.map(size).join("") + name + bodies.join(""));

// In the method, the flags ff 01 set nine bits, which the listing shows as six preloads and three
// suppressions. In the try without a catch, the register byte 02 is not printed but still has to
// be written back.
test.each([
  [
    "a method with everything in it",
    definition("6d00 0100 04 ff 01 037800", METHOD_BODY, "8e"),
    `  defineFunction2 m($3:x) {
    // preload: parent, root, super, arguments, this, global
    // suppress: super, arguments, this
      constantPool
        0: k
      push "k"
      defineFunction () {
          stop
      }
      pop
  }`,
  ],
  [
    "all blocks of a try",
    tryBlock("03", "6500", "06", PUSH_FIRST, JUMP_TO_END),
    `  try {
      play
  }
  catch(e) {
      push "outer"
  }
  finally {
      play
      jump L1
    L1:
  }`,
  ],
  ["a try without a catch", tryBlock("06", "02", "06", "", ""), "  try {\n      play\n  }"],
  [
    "with within with",
    record("94", size(record("94", "0100 06")) + record("94", "0100 06")),
    "  with {\n      with {\n          play\n      }\n  }",
  ],
])("%s", (_, hex, listing) => {
  const [action, ...others] = readActions(dataOf(hex));
  // Nothing may be left over: a function whose body was not taken in would show it here as
  // separate actions.
  expect(others).toEqual([]);
  expect(bytecode([action], ["outer"])).toBe(listing);
  expect(written((out) => action.publish(out))).toEqual(bytesOf(hex));
  expect(written((out) => action.clone().publish(out))).toEqual(bytesOf(hex));
});

// Damaged records must neither stop the reading nor change the bytes. An integer (type 07) needs
// four bytes, so "0701" makes the whole push an unknown action, and the play behind it is still
// read.
test.each([
  [
    "a value of an unknown type",
    `${record("96", "63 01")}06 00`,
    "[????] Code: 96, Length: 2|[ActionPlay]",
  ],
  [
    "a value beyond its end",
    `${record("96", "0701")}06 00`,
    "[????] Code: 96, Length: 2|[ActionPlay]",
  ],
  ["spare bytes", `${record("81", "0c00 ff")}06 00`, "[ActionGotoFrame] Frame: 12|[ActionPlay]"],
  ["a length beyond the tag", "96 ff00 00 06", "[????] Code: 96, Length: 255"],
  ["half a length", "07 96 05", "[ActionStop]|[ActionPush] "],
  ["a body beyond its parent's", record("94", `0500 ${record("94", "ff00 06")}`), "[ActionWith]"],
  ["lists a thousand deep", "94 0200 ffff".repeat(1000), "[ActionWith]"],
])("a tag keeps %s", (_, list, texts) => {
  // Two foreign bytes on both sides of the list show whether a wrong length makes the tag read
  // beyond its own part.
  const data = dataOf(`0102 ${list}0304`);
  data.position = 2;
  const tag = new TagDoAction();
  tag.parse(data, bytesOf(list).length, 5);
  expect(data.bytesAvailable).toBe(2);
  // Only the last bytes are compared, which leaves out the header of the tag.
  const publishes = (): number[] =>
    written((out) => tag.publish(out, 5)).slice(-bytesOf(list).length);
  // Takes just the actions of the outer list, whose lines are indented by two; `slice(6)` then
  // cuts the indent and an index of one digit, such as "  [0] ".
  const lines = tag.toString().match(/^ {2}\[\d+\] .*/gm) ?? [];
  expect(lines.map((line) => line.slice(6)).join("|")).toContain(texts);
  expect(publishes()).toEqual(bytesOf(list));
  // Positions count from the start of the data, not from the start of the tag.
  expect((tag.actions[0] as Action).pos).toBe(2);
});

test("what does not fit a file is refused before anything is written", () => {
  const push = new ActionPush(0x96, 0, 0);
  // An integer takes a type byte and four more: 20,000 of them make 100,000 bytes, above the limit
  // of 65,535.
  push.values = Array.from({ length: 20_000 }, () => {
    const value = new SWFActionValue();
    return Object.assign(value, { type: 7 });
  });
  const data = new SWFData();
  expect(() => push.publish(data)).toThrow("100000 bytes of an action do not fit");
  // The length is checked before the code is written, so a refusal leaves no half record behind.
  expect(data.length).toBe(0);
});

test("buttons and clips give their actions to who asks, and write what was changed", () => {
  const conditions = "8001 06 00";
  // The second byte holds the key in its upper seven bits and one condition in the lowest: 1b is
  // 27, which is key 13 and overDownToIdle.
  const key = "001b 07 00";
  // The first record's size counts its own two bytes, hence the 0000 in front of the conditions: 2
  // + 4 = 6. The last record has size 0. The offset 0300 counts from its own place to the first
  // record.
  const button = `0100 00 0300 00 ${size(`0000${conditions}`)}${conditions} 0000 ${key}`;
  const tag = new TagDefineButton2();
  // Read before the bytecode is there, as the files of the first picture are.
  actionModel.current = null;
  tag.parse(dataOf(button), bytesOf(button).length);
  actionModel.current = ownModel;
  expect(tag.toString()).toContain("CondActionRecord (idleToOverDown, overDownToIdle)");
  expect(tag.toString()).toContain("CondActionRecord (overDownToIdle), KeyPress: 13");
  // Cuts off the header, which is two bytes for a tag as short as this.
  const body = (): number[] => written((out) => tag.publish(out, 6)).slice(2);
  expect(body()).toEqual(bytesOf(button));
  // Only the end code remains in the last record. As its size is written as 0, no other number
  // changes.
  (tag.condActions[1] as SWFButtonCondAction).actions.pop();
  expect(body()).toEqual(bytesOf(button.replace("07 00", "00")));
});

// Event flags take two bytes in version 5 and four in version 6, and so does the end mark. With
// keypress, a key code stands before the actions and counts in the size: 41 06 00 makes 3.
test.each([
  [5, "0000 0408 0408 02000000 06 00 0000", "unload,release", ""],
  [6, "0000 00000200 00000200 03000000 41 06 00 00000000", "keypress", ", KeyCode: 65"],
])("clip actions of version %i", (version, clip, events, key) => {
  const placement = `80 0100 ${clip}`;
  const tag = new TagPlaceObject2();
  tag.parse(dataOf(placement), bytesOf(placement).length, version);
  const text = `ClipActions (${events}):\n    [0] ClipActionRecord (${events})${key}\n      [0] [ActionPlay]`;
  expect(tag.toString()).toContain(text);
  const clipActions = tag.clipActions as SWFClipActions;
  expect(clipActions.toString(2, 2)).toContain(`${key}\n          play`);
  expect(written((out) => tag.publish(out, version)).slice(2)).toEqual(bytesOf(placement));
});

test("clip actions of another version, and what stands behind them", () => {
  const clip = (flags: string): string => `0000 ${flags} ${flags} 02000000 06 00 `;
  const placement = `82 00 0100 0500 ${clip("01000000")} 00000000 0405`;
  const tag = new TagPlaceObject4();
  tag.parse(dataOf(placement), bytesOf(placement).length, 19);
  // The metadata stands directly behind the clip actions, so 5 is found only if their end mark was
  // read in full.
  expect([tag.metaData, String(tag.clipActions)]).toEqual([5, expect.stringContaining("load")]);
  expect(written((out) => tag.publish(out, 19)).slice(2)).toEqual(bytesOf(placement));

  const old = `80 0100 ${clip("0100")} 0000`;
  const oldTag = new TagPlaceObject2();
  oldTag.parse(dataOf(old), bytesOf(old).length, 5);
  // Written for version 6, the flags and the end mark grow to four bytes. The handler's size stays
  // 2, since it counts only what follows it.
  const wide = `80 0100 ${clip("01000000")} 00000000`;
  expect(written((out) => oldTag.publish(out, 6)).slice(2)).toEqual(bytesOf(wide));

  // The old version knows neither keys nor construction.
  const handler = (flags: string, body: string): string => `${flags} ${size(body)}0000 ${body} `;
  // In version 5, the first handler keeps only its load flag, loses the key byte 41 and shrinks
  // from 3 bytes to 2. The second has no flag left and is left out altogether.
  const keys = handler("01000200", "41 06 00") + handler("00000400", "07 00");
  const newer = `80 0100 0000 01000600 ${keys} 00000000`;
  const newerTag = new TagPlaceObject2();
  newerTag.parse(dataOf(newer), bytesOf(newer).length, 6);
  const narrow = `80 0100 0000 0100 ${handler("0100", "06 00")} 0000`;
  expect(written((out) => newerTag.publish(out, 5)).slice(2)).toEqual(bytesOf(narrow));
});

test("damaged clip actions stay bytes", () => {
  // Keeps the expected message out of the test's output and counts it.
  const log = vi.spyOn(console, "error").mockImplementation(() => {});
  const placement = "80 0100 0000 00000200 00000200 0300";
  const tag = new TagPlaceObject2();
  tag.parse(dataOf(placement), bytesOf(placement).length, 6);
  // The data breaks off within the four bytes of a handler's size, so the 2 + 4 + 4 + 2 bytes are
  // kept as they are.
  expect(tag.toString()).toContain("ClipActions: 12 bytes");
  expect(written((out) => tag.publish(out, 6)).slice(2)).toEqual(bytesOf(placement));
  // Parsing, printing and writing together report the damage once.
  expect(log).toHaveBeenCalledOnce();
  log.mockRestore();
  const short = new TagPlaceObject2();
  // The tag ends after two bytes, in the middle of the depth, so nothing is left for the clip
  // actions that the flag 80 announces.
  short.parse(dataOf(placement), 2, 6);
  expect(short.toString()).toContain("ClipActions: 0 bytes");
});
