import { Base64, logError, register } from "zovir/model";
import { ObjectEncoding, SharedObject } from "zovir/net";
import { ByteArray } from "zovir/utils";
import { Partner } from "../settings";

export type Slot = Record<string, unknown>;

/** Where the player's account keeps a text for the game. */
export interface Account {
  /** Empty when nothing is stored. */
  getData(): string | null;
  setData(data: string): void;
}

/** A player who got further keeps it, whichever copy or page is the later one. */
const FURTHEST = "doneLevels";
/** An object without members takes this many bytes. */
const EMPTY_SIZE = 4;

/** A saved slot. All open slots together have a copy in the player's account. */
export class SharedObjectProxy {
  /** By full name. */
  private static _data: Record<string, Slot> = {};
  private static _user: Account | null = null;

  /** What this page and the stored entry last agreed on. */
  private _known: Slot = {};

  static {
    register(SharedObjectProxy, "SharedObjectProxy");
  }

  private constructor(
    readonly so: SharedObject,
    readonly curName: string,
    private readonly _open: () => SharedObject,
  ) {}

  static getLocal(
    name: string,
    localPath: string | null = null,
    secure = false,
  ): SharedObjectProxy {
    const fullName = `${Partner.bundleID}_${name}`;
    const open = (): SharedObject => SharedObject.getLocal(fullName, localPath, secure);
    const proxy = new SharedObjectProxy(open(), fullName, open);
    const copy = SharedObjectProxy._data[fullName];
    proxy._known = { ...proxy.so.data };
    SharedObjectProxy._data[fullName] = proxy.so.data;
    if (copy) adopt(proxy.so.data, copy);
    return proxy;
  }

  /**
   * Takes in the account's copy; from now on each `flush` renews it. For when the publisher's script
   * is ready: earlier it knows no copy, and would replace the player's by an empty one.
   */
  static connect(user: Account): void {
    SharedObjectProxy._user = user;
    const slots = SharedObjectProxy._data;
    for (const [name, copy] of Object.entries(readSlots(user))) {
      if (slots[name]) adopt(slots[name], copy);
      else slots[name] = copy;
    }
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

  /** Answers whether the device has stored it: "flushed", or "pending" when it could not. */
  flush(_minDiskSpace = 0): string {
    this.takeOverNews();
    Object.assign(this.so.data, this.data);
    const status = this.so.flush();
    this._known = { ...this.data };
    SharedObjectProxy.sendCopy();
    return status;
  }

  clear(): void {
    this.so.clear();
    this.data = this.so.data;
    this._known = {};
    SharedObjectProxy.sendCopy();
  }

  /** Another page of the game may have stored something since. What changed here stays. */
  private takeOverNews(): void {
    const { data, _known: known } = this;
    const stored: Slot = this._open().data;
    for (const [key, value] of Object.entries(stored)) {
      const isOwn = typeof data[key] === "object" || data[key] !== known[key];
      if (!isOwn || !(key in data)) data[key] = value;
    }
    if (levelsDone(stored) > levelsDone(data)) data[FURTHEST] = stored[FURTHEST];
  }

  private static sendCopy(): void {
    try {
      SharedObjectProxy._user?.setData(Base64.encode(encode(SharedObjectProxy._data)));
    } catch (error) {
      logError(error);
    }
  }
}

/** The copy counts, unless its player got less far. */
function adopt(slot: Slot, copy: Slot): void {
  const isFurther = levelsDone(slot) > levelsDone(copy);
  Object.assign(slot, isFurther ? { ...copy, ...slot } : copy);
}

function levelsDone(slot: Slot): number {
  return Number(slot[FURTHEST]) || 0;
}

function readSlots(user: Account): Record<string, Slot> {
  try {
    const text = user.getData();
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
