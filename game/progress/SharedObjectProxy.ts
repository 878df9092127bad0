import { Base64, logError, register } from "zovir/model";
import { ObjectEncoding, SharedObject } from "zovir/net";
import { ByteArray } from "zovir/utils";
import { Partner } from "../settings";

export type Slot = Record<string, unknown>;
type Completer = (copy: Slot) => void;

/** Where the player's account keeps a text for the game; this device may have a copy of it. */
export interface Account {
  /** Empty when nothing is stored. */
  getData(): string | null;
  setData(data: string): void;
}

/** A player who got further keeps it, whichever copy or page is the later one. */
const FURTHEST = "doneLevels";
/** So far each win has a mark of its own, in the slot or in a copy of it. */
const MARKED = "markedTo";
/** In each slot: when the player has set which value, in milliseconds. Defaults have no time. */
const TIMES = "savedAt";
/** An object without members takes this many bytes. */
const EMPTY_SIZE = 4;

/** A saved slot. All open slots together have a copy in the player's account. */
export class SharedObjectProxy {
  /** By full name. */
  private static _data: Record<string, Slot> = {};
  private static _user: Account | null = null;
  /** By full name: they add what older versions of the game did not store. */
  private static _completers: Record<string, Completer> = {};

  static {
    register(SharedObjectProxy, "SharedObjectProxy");
  }

  private constructor(
    readonly so: SharedObject,
    readonly curName: string,
    private readonly _open: () => SharedObject,
  ) {}

  /** For copies of a slot: each is complete before it is joined with another, which may lack the same. */
  static completeBy(name: string, complete: Completer): void {
    SharedObjectProxy._completers[fullNameOf(name)] = complete;
  }

  /** @internal */
  static _complete(fullName: string, copy: Slot): Slot {
    SharedObjectProxy._completers[fullName]?.(copy);
    return copy;
  }

  static getLocal(
    name: string,
    localPath: string | null = null,
    secure = false,
  ): SharedObjectProxy {
    const fullName = fullNameOf(name);
    const open = (): SharedObject => SharedObject.getLocal(fullName, localPath, secure);
    const proxy = new SharedObjectProxy(open(), fullName, open);
    const copy = SharedObjectProxy._data[fullName];
    SharedObjectProxy._data[fullName] = proxy.so.data;
    if (copy) adopt(fullName, proxy.so.data, copy);
    return proxy;
  }

  /**
   * Takes in the account's copy; from now on each `flush` renews it. For when the publisher's script
   * is ready: earlier it knows no copy, and would replace the player's by an empty one.
   */
  static connect(user: Account): void {
    SharedObjectProxy._user = user;
    adoptAll(
      SharedObjectProxy._data,
      readSlots(() => user.getData()),
    );
  }

  /** One text of two that were sent to accounts by different devices. */
  static join(text: string, other: string): string {
    const slots = readSlots(() => text);
    adoptAll(
      slots,
      readSlots(() => other),
    );
    return Base64.encode(encode(slots));
  }

  get data(): Slot {
    return SharedObjectProxy._data[this.curName];
  }
  set data(value: Slot) {
    SharedObjectProxy._data[this.curName] = value;
  }

  /** Bytes that the data take; 0 when there are none. */
  get size(): number {
    const { length } = encode(this.data);
    return length > EMPTY_SIZE ? length : 0;
  }

  /** Stores what the player has chosen or reached: it replaces what any copy has from before. */
  set(key: string, value: unknown): void {
    const { data } = this;
    // The clocks of two devices may differ, but a later choice never gets an earlier time.
    const time = Math.max(Date.now(), timeOf(data, key) + 1);
    data[key] = value;
    data[TIMES] = { ...(data[TIMES] as object), [key]: time };
    this.flush();
  }

  /**
   * Another page of the game may have stored something since: the later values stay. Answers whether
   * the device has stored it: "flushed", or "pending" when it could not.
   */
  flush(_minDiskSpace = 0): string {
    const stored = SharedObjectProxy._complete(this.curName, this._open().data);
    Object.assign(this.data, joined(this.data, stored));
    Object.assign(this.so.data, this.data);
    const status = this.so.flush();
    SharedObjectProxy.sendCopy();
    return status;
  }

  clear(): void {
    this.so.clear();
    this.data = this.so.data;
    SharedObjectProxy.sendCopy();
  }

  private static sendCopy(): void {
    try {
      SharedObjectProxy._user?.setData(Base64.encode(encode(SharedObjectProxy._data)));
    } catch (error) {
      logError(error);
    }
  }
}

function adoptAll(slots: Record<string, Slot>, copies: Record<string, Slot>): void {
  for (const [name, copy] of Object.entries(copies)) {
    if (slots[name]) adopt(name, slots[name], copy);
    else slots[name] = copy;
  }
}

/** Of values without a time those of the copy count, unless its player got less far. */
function adopt(name: string, slot: Slot, copy: Slot): void {
  for (const one of [slot, copy]) SharedObjectProxy._complete(name, one);
  const isFurther = numberIn(slot, FURTHEST) > numberIn(copy, FURTHEST);
  Object.assign(slot, isFurther ? joined(slot, copy) : joined(copy, slot));
}

/** Each value as it was set last, and the furthest level. Of two equally old ones the first counts. */
function joined(first: Slot, second: Slot): Slot {
  const both: Slot = { ...second, ...first };
  const times = { ...timesOf(second), ...timesOf(first) };
  for (const key of Object.keys(times)) {
    if (timeOf(second, key) <= timeOf(first, key)) continue;
    both[key] = second[key];
    times[key] = timeOf(second, key);
  }
  if (Object.keys(times).length > 0) both[TIMES] = times;
  for (const key of [FURTHEST, MARKED]) {
    const furthest = Math.max(numberIn(first, key), numberIn(second, key));
    if (furthest > 0) both[key] = furthest;
  }
  return both;
}

function timesOf(slot: Slot): Slot {
  return isSlot(slot[TIMES]) ? slot[TIMES] : {};
}

function timeOf(slot: Slot, key: string): number {
  return Number(timesOf(slot)[key]) || 0;
}

function numberIn(slot: Slot, key: string): number {
  return Number(slot[key]) || 0;
}

const fullNameOf = (name: string): string => `${Partner.bundleID}_${name}`;

function readSlots(read: () => string | null): Record<string, Slot> {
  try {
    const text = read();
    if (!text) return {};
    const bytes = Base64.decode(text);
    bytes.objectEncoding = ObjectEncoding.AMF3;
    bytes.position = 0;
    const slots: unknown = bytes.readObject();
    return Object.fromEntries(Object.entries(slots ?? {}).filter(([, slot]) => isSlot(slot)));
  } catch (error) {
    logError(error);
    return {};
  }
}

function isSlot(value: unknown): value is Slot {
  return typeof value === "object" && value !== null;
}

function encode(value: object): ByteArray {
  const bytes = new ByteArray();
  bytes.objectEncoding = ObjectEncoding.AMF3;
  bytes.writeObject(value);
  return bytes;
}
