import { EventDispatcher } from "../events/EventDispatcher";
import { NetStatusEvent } from "../events/NetStatusEvent";
import { setTimeout } from "../events/timing";
import { Error } from "../kernel/errors/Error";
import { logError } from "../kernel/log";
import { uint } from "../kernel/numbers";
import { register } from "../kernel/register";
import { settings } from "../kernel/settings";
import { getLocalStorage } from "../kernel/storage";
import { e2e } from "../kernel/thrown";
import { as } from "../kernel/typeTests";
import { Base64 } from "../language/Base64";
import { ByteArray } from "../language/ByteArray";
// Byte arrays write and read objects by it.
import "../language/amf/AMF";
import { ObjectEncoding } from "./ObjectEncoding";
import { SharedObjectFlushStatus } from "./SharedObjectFlushStatus";

type Data = Record<string, unknown>;

/** AMF of an empty object takes this many bytes. */
const EMPTY_SIZE = 4;

const STORED = { code: "SharedObject.Flush.Success", level: "status" };
const NOT_STORED = { code: "SharedObject.Flush.Failed", level: "error" };

/** Named data that outlive the program. They are read when opened and written by `flush` only. */
export class SharedObject extends EventDispatcher {
  /** For objects whose entry is missing or cannot be read. */
  static defaultObjectEncoding: number = ObjectEncoding.DEFAULT;
  static preventBackup = false;

  private static readonly sHelperByteArray = new ByteArray();

  data!: Data;
  objectEncoding!: number;
  client!: object | null;
  __keyName!: string | null;

  static {
    const fields = SharedObject.prototype;
    fields.objectEncoding = 0;
    fields.client = null;
    fields.__keyName = null;
    register(SharedObject, "zovir.net::SharedObject");
  }

  constructor() {
    super();
    this.data ??= {};
  }

  /** A new object at every call; those of one name share nothing but what is stored. */
  static getLocal(name: string, localPath: string | null = null, _secure = false): SharedObject {
    const key = keyOf(as(name, String), as(localPath, String));
    const { data, encoding } = read(getLocalStorage().getItem(key));
    const shared = new SharedObject();
    shared.__keyName = key;
    shared.data = data;
    shared.objectEncoding = encoding;
    return shared;
  }

  static getRemote(
    _name: string,
    _remotePath: string | null = null,
    _persistence: unknown = false,
    _secure = false,
  ): SharedObject | null {
    return null;
  }

  /** Bytes that the data take; 0 when there are none. */
  get size(): number {
    if (!this.data) return 0;
    const bytes = SharedObject.sHelperByteArray;
    bytes.position = 0;
    bytes.writeObject(this.data);
    return bytes.position > EMPTY_SIZE ? bytes.position : 0;
  }

  set fps(_value: number) {}

  /** Writes everything. When that fails, what was stored before stays. */
  flush(_minDiskSpace = 0): string {
    try {
      if (this.__keyName === null) throw new Error("The shared object was not opened by name.");
      const text = Base64.encode(encode(this.data, this.objectEncoding));
      getLocalStorage().setItem(this.__keyName, text);
    } catch (thrown) {
      logError(e2e(thrown).getStackTrace());
      this.__dispatchStatus(NOT_STORED.code, NOT_STORED.level);
      return SharedObjectFlushStatus.PENDING;
    }
    this.__dispatchStatus(STORED.code, STORED.level);
    return SharedObjectFlushStatus.FLUSHED;
  }

  clear(): void {
    this.data = {};
    if (this.__keyName === null) return;
    try {
      getLocalStorage().removeItem(this.__keyName);
    } catch {
      // The data are empty all the same.
    }
  }

  close(): void {}

  connect(_connection: object | null, _params: string | null = null): void {}

  send(..._args: readonly unknown[]): void {}

  setDirty(_propertyName: string): void {}

  setProperty(_propertyName: string, _value: unknown = null): void {}

  /** Listeners hear of it in a later frame, so those added right after the call do too. */
  __dispatchStatus(code: string, level: string): void {
    const event = new NetStatusEvent(NetStatusEvent.NET_STATUS, false, false, { code, level });
    setTimeout(() => this.dispatchEvent(event), 1);
  }
}

function keyOf(name: string | null, localPath: string | null): string {
  const prefix = localPath || settings.projectName;
  return prefix ? `${prefix}-${name}` : String(name);
}

function encode(data: unknown, encoding: number): ByteArray {
  const bytes = new ByteArray();
  bytes.objectEncoding = uint(encoding);
  bytes.writeObject(data);
  return bytes;
}

/** An entry does not tell its encoding. What gives no object as AMF3 may be one in AMF0. */
function read(text: string | null | undefined): { data: Data; encoding: number } {
  const nothing = { data: {}, encoding: SharedObject.defaultObjectEncoding };
  if (!text) return nothing;
  const bytes = Base64.decode(text);
  let isBroken = false;
  for (const encoding of [ObjectEncoding.AMF3, ObjectEncoding.AMF0]) {
    try {
      const data = decode(bytes, encoding);
      if (typeof data === "object" && data !== null) return { data: data as Data, encoding };
    } catch {
      isBroken ||= encoding === ObjectEncoding.AMF3;
    }
  }
  if (isBroken) logError("Error encountered while decoding LocalStorage entry. Resetting data.");
  return nothing;
}

function decode(bytes: ByteArray, encoding: number): unknown {
  bytes.position = 0;
  bytes.objectEncoding = encoding;
  return bytes.readObject();
}
