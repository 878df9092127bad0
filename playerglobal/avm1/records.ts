/*
 * Reads, keeps, prints and writes the actions that SWF buttons and placed clips run on events. The
 * button record and the clip record share a base that handles the trailing action list, while the
 * subclass handles the bytes in front of it. Clip data nests: an outer object holds flags and
 * records, and a record holds flags of its own. The SWF version is handed down through parse and
 * publish because it decides how wide those flags are. Both go through the fields in the same
 * order, so a change in one needs its counterpart in the other.
 */
import { AS3Object } from "../kernel/AS3Object";
import { RangeError } from "../kernel/errors/topLevel";
import type { uint } from "../kernel/numbers";
import { register } from "../kernel/register";
import { type ActionRecord, type ButtonCondAction, WIDE_FLAGS_VERSION } from "../swf/actionModel";
import { SWFData } from "../swf/SWFData";
import { LISTS_BYTECODE } from "../swf/Tag";
import { Action, type IAction } from "./Action";
import { flagsOf, setFlags } from "./flags";
import { bytecodeLines, cloneActions, readActions, recordLines, writeActions } from "./lists";

const DATA = "zovir.__native.format.swf.data";

/** A record that ends with a list of actions. */
abstract class ActionHolder extends AS3Object {
  _actions: IAction[] = [];
  labelCount: uint = 0;

  /**
   * Hands out the list itself, not a copy, so changes to it show up in the next publish.
   */
  get actions(): IAction[] {
    return this._actions;
  }

  protected readList(data: SWFData): void {
    this._actions = readActions(data);
    // Runs once the whole list is read. The count is kept for the bytecode listing, which needs it
    // later.
    this.labelCount = Action.resolveOffsets(this._actions);
  }

  protected writeList(data: SWFData): void {
    writeActions(data, this._actions);
    // The zero byte ends the list. In a clip record it also counts towards the size.
    data.writeUI8(0);
  }

  protected listing(indent: uint, flags: uint): string {
    return flags & LISTS_BYTECODE
      ? bytecodeLines(this._actions, [], this.labelCount, indent + 4)
      : recordLines(this._actions, indent + 2);
  }
}

/**
 * These eight share the first byte of the record. Their order is the order of the bits, so it is
 * part of the file format.
 */
const CONDITIONS = [
  "condIdleToOverDown",
  "condOutDownToIdle",
  "condOutDownToOverDown",
  "condOverDownToOutDown",
  "condOverDownToOverUp",
  "condOverUpToOverDown",
  "condOverUpToIdle",
  "condIdleToOverUp",
] as const;
/**
 * The ninth condition lives beside the key in the second byte, so it joins the others only for
 * cloning and printing.
 */
const ALL_CONDITIONS = [...CONDITIONS, "condOverDownToIdle"] as const;
const LAST_KEY = 0x7f;

/** What a button does when its state changes, or at a key. */
export class SWFButtonCondAction extends ActionHolder implements ButtonCondAction {
  /** The button writes it in front of the record. */
  condActionSize: uint = 0;
  condIdleToOverDown = false;
  condOutDownToIdle = false;
  condOutDownToOverDown = false;
  condOverDownToOutDown = false;
  condOverDownToOverUp = false;
  condOverUpToOverDown = false;
  condOverUpToIdle = false;
  condIdleToOverUp = false;
  condOverDownToIdle = false;
  condKeyPress: uint = 0;

  static {
    register(SWFButtonCondAction, `${DATA}::SWFButtonCondAction`, { plain: true });
  }

  constructor(data: SWFData | null = null) {
    super();
    if (data) this.parse(data);
  }

  parse(data: SWFData): void {
    setFlags(this, CONDITIONS, data.readUI8());
    const last = data.readUI8();
    // The upper seven bits hold the key and the lowest one a condition: 27 gives key 13 with
    // condOverDownToIdle set.
    this.condKeyPress = last >> 1;
    this.condOverDownToIdle = (last & 1) === 1;
    this.readList(data);
  }

  publish(data: SWFData): void {
    // The key has only seven bits: 128 shifted left is 256, which no longer fits the byte. The
    // check comes before the first write, so a refused record leaves the data untouched.
    if (this.condKeyPress > LAST_KEY) {
      throw new RangeError(`Buttons know no key ${this.condKeyPress}: ${LAST_KEY} is the last.`);
    }
    data.writeUI8(flagsOf(this, CONDITIONS));
    data.writeUI8((this.condKeyPress << 1) | Number(this.condOverDownToIdle));
    this.writeList(data);
  }

  clone(): SWFButtonCondAction {
    const copy = new SWFButtonCondAction();
    copy.condActionSize = this.condActionSize;
    for (const condition of ALL_CONDITIONS) copy[condition] = this[condition];
    copy.condKeyPress = this.condKeyPress;
    copy._actions = cloneActions(this._actions);
    return copy;
  }

  override toString(indent: uint = 0, flags: uint = 0): string {
    // Drops the "cond" prefix and lowers the next letter: "condIdleToOverDown" becomes
    // "idleToOverDown".
    const names = ALL_CONDITIONS.filter((condition) => this[condition]).map(
      (condition) => condition[4].toLowerCase() + condition.slice(5),
    );
    const key = this.condKeyPress > 0 ? `, KeyPress: ${this.condKeyPress}` : "";
    return `CondActionRecord (${names.join(", ")})${key}${this.listing(indent, flags)}`;
  }
}

/** As the bytes of the flags have them. */
const EVENTS = [
  [
    "keyUpEvent",
    "keyDownEvent",
    "mouseUpEvent",
    "mouseDownEvent",
    "mouseMoveEvent",
    "unloadEvent",
    "enterFrameEvent",
    "loadEvent",
  ],
  [
    "dragOverEvent",
    "rollOutEvent",
    "rollOverEvent",
    "releaseOutsideEvent",
    "releaseEvent",
    "pressEvent",
    "initializeEvent",
    "dataEvent",
  ],
  ["constructEvent", "keyPressEvent", "dragOutEvent"],
] as const;

/** The events that start actions of a clip. */
export class SWFClipEventFlags extends AS3Object implements ActionRecord {
  keyUpEvent = false;
  keyDownEvent = false;
  mouseUpEvent = false;
  mouseDownEvent = false;
  mouseMoveEvent = false;
  unloadEvent = false;
  enterFrameEvent = false;
  loadEvent = false;
  dragOverEvent = false;
  rollOutEvent = false;
  rollOverEvent = false;
  releaseOutsideEvent = false;
  releaseEvent = false;
  pressEvent = false;
  initializeEvent = false;
  dataEvent = false;
  constructEvent = false;
  keyPressEvent = false;
  dragOutEvent = false;

  static {
    register(SWFClipEventFlags, `${DATA}::SWFClipEventFlags`, { plain: true });
  }

  constructor(data: SWFData | null = null, version: uint = 0) {
    super();
    if (data) this.parse(data, version);
  }

  parse(data: SWFData, version: uint): void {
    setFlags(this, EVENTS[0], data.readUI8());
    setFlags(this, EVENTS[1], data.readUI8());
    // Older versions store two bytes of flags, so reading on would eat into what follows. The
    // events of the third byte then keep their present values, which are false in a new object.
    if (version < WIDE_FLAGS_VERSION) return;
    setFlags(this, EVENTS[2], data.readUI8());
    // The fourth byte is skipped; publish writes it as zero.
    data.readUI8();
  }

  publish(data: SWFData, version: uint): void {
    data.writeUI8(flagsOf(this, EVENTS[0]));
    data.writeUI8(flagsOf(this, EVENTS[1]));
    if (version < WIDE_FLAGS_VERSION) return;
    data.writeUI8(flagsOf(this, EVENTS[2]));
    data.writeUI8(0);
  }

  /**
   * Tells whether at least one set event can be written in this version. With only dragOutEvent
   * set, the answer is false below WIDE_FLAGS_VERSION, as that event sits in the third byte.
   */
  isKnownIn(version: uint): boolean {
    const known = version < WIDE_FLAGS_VERSION ? EVENTS.slice(0, 2) : EVENTS;
    return known.flat().some((event) => this[event]);
  }

  override toString(): string {
    const names = EVENTS.flat().filter((event) => this[event]);
    return names.map((event) => event.replace("Event", "").toLowerCase()).join(",");
  }
}

/** What a clip does at some events. */
export class SWFClipActionRecord extends ActionHolder implements ActionRecord {
  eventFlags: SWFClipEventFlags | null = null;
  keyCode: uint = 0;

  static {
    register(SWFClipActionRecord, `${DATA}::SWFClipActionRecord`, { plain: true });
  }

  constructor(data: SWFData | null = null, version: uint = 0) {
    super();
    if (data) this.parse(data, version);
  }

  parse(data: SWFData, version: uint): void {
    this.eventFlags = new SWFClipEventFlags(data, version);
    // The size, which nothing needs.
    data.readUI32();
    // New flags read in a narrow version never have this event set, so no key byte is expected
    // there, just as publish writes none.
    if (this.eventFlags.keyPressEvent) this.keyCode = data.readUI8();
    this.readList(data);
  }

  publish(data: SWFData, version: uint): void {
    const flags = this.eventFlags ?? new SWFClipEventFlags();
    flags.publish(data, version);
    // The size stands in front of the body but is known only after writing it, so the body goes
    // into a buffer of its own first.
    const body = new SWFData();
    // Flags set by a program may name a key press even for a narrow version. The version is
    // therefore tested too, or a key byte would appear that parse does not expect.
    if (flags.keyPressEvent && version >= WIDE_FLAGS_VERSION) body.writeUI8(this.keyCode);
    this.writeList(body);
    // Counts the key code, if written, the actions and the closing zero, but not the flags.
    data.writeUI32(body.length);
    data.writeBytes(body);
  }

  override toString(indent: uint = 0, flags: uint = 0): string {
    const key = this.keyCode > 0 ? `, KeyCode: ${this.keyCode}` : "";
    return `ClipActionRecord (${this.eventFlags})${key}${this.listing(indent, flags)}`;
  }
}

/** All that a placed clip does by itself. */
export class SWFClipActions extends AS3Object implements ActionRecord {
  eventFlags: SWFClipEventFlags | null = null;
  records: SWFClipActionRecord[] = [];

  static {
    register(SWFClipActions, `${DATA}::SWFClipActions`, { plain: true });
  }

  constructor(data: SWFData | null = null, version: uint = 0) {
    super();
    if (data) this.parse(data, version);
  }

  parse(data: SWFData, version: uint): void {
    data.readUI16();
    this.eventFlags = new SWFClipEventFlags(data, version);
    for (;;) {
      const record = data.readCLIPACTIONRECORD(version);
      // Null marks the end of the records and is the only way out of the loop.
      if (record === null) return;
      this.records.push(record as SWFClipActionRecord);
    }
  }

  publish(data: SWFData, version: uint): void {
    data.writeUI16(0);
    // Written as stored: these flags are not gathered from the records.
    (this.eventFlags ?? new SWFClipEventFlags()).publish(data, version);
    for (const record of this.records) {
      // Old versions lack some events. A record without any would be read as the end.
      if (record.eventFlags?.isKnownIn(version)) record.publish(data, version);
    }
    // The end mark is as wide as the flags of a record, two or four bytes, because it stands where
    // the next flags would.
    if (version < WIDE_FLAGS_VERSION) data.writeUI16(0);
    else data.writeUI32(0);
  }

  override toString(indent: uint = 0, flags: uint = 0): string {
    const start = `\n${" ".repeat(indent + 2)}`;
    const records = this.records.map((record, i) => {
      return `${start}[${i}] ${record.toString(indent + 2, flags)}`;
    });
    return `ClipActions (${this.eventFlags}):${records.join("")}`;
  }
}
