/*
 * Checks and converts what programs ask of a database, then hands it to the "databases" service,
 * which does the real work. A connection must be open before databases are attached, transactions
 * begun or schemas loaded; whether it is open is asked of the service each time and not stored
 * here. A statement needs a text and an open connection to execute, and must be executing before
 * more rows can be fetched. Kept here are just the generated savepoint names, the statement's text
 * and parameters, and whether that text is new to the engine.
 */
import type { Event } from "../../events/Event";
import { EventDispatcher } from "../../events/EventDispatcher";
import { Error } from "../../kernel/errors/Error";
import { IllegalOperationError } from "../../kernel/errors/IllegalOperationError";
import { ArgumentError, SecurityError } from "../../kernel/errors/topLevel";
import { type int, int as toInt } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import type { ClassObject } from "../../kernel/types";
import { as, strict } from "../../kernel/typeTests";
import { ByteArray } from "../../language/ByteArray";
import { answer } from "../../language/rare/stubs";
import { Responder } from "../../services/Responder";
import { Security } from "../../services/Security";
import { SQLUpdateEvent } from "../events";
import { service, serviceOrNull } from "../services";
import {
  SQLIndexSchema,
  type SQLSchemaResult,
  SQLTableSchema,
  SQLTransactionLockType,
  SQLTriggerSchema,
  SQLViewSchema,
} from "./sqlRecords";

/**
 * Listening for one of these event types makes the engine watch for changed rows.
 */
const UPDATES: readonly string[] = [
  SQLUpdateEvent.UPDATE,
  SQLUpdateEvent.INSERT,
  SQLUpdateEvent.DELETE,
];
/**
 * Null stands for a transaction begun without a lock type. The comparison is exact, so "EXCLUSIVE"
 * in capitals is not found.
 */
const LOCKS: readonly unknown[] = [
  null,
  SQLTransactionLockType.DEFERRED,
  SQLTransactionLockType.EXCLUSIVE,
  SQLTransactionLockType.IMMEDIATE,
];
/**
 * Null as a value means all kinds, while a class that is no key gives undefined. loadSchema tells
 * the two apart, so a lookup must not fold undefined into null.
 */
const SCHEMAS = new Map<unknown, string | null>([
  [null, null],
  [SQLIndexSchema, "index"],
  [SQLTableSchema, "table"],
  [SQLTriggerSchema, "trigger"],
  [SQLViewSchema, "view"],
]);
const KEY_LENGTH = 16;

/** What needs the engine itself. */
export interface SQLConnection {
  analyze(resourceName?: string | null, responder?: Responder | null): void;
  cancel(responder?: Responder | null): void;
  close(responder?: Responder | null): void;
  commit(responder?: Responder | null): void;
  compact(responder?: Responder | null): void;
  deanalyze(responder?: Responder | null): void;
  detach(name: string, responder?: Responder | null): void;
  getSchemaResult(): SQLSchemaResult | null;
  reencrypt(newKey: ByteArray | null, responder?: Responder | null): void;
  releaseSavepoint(name?: string | null, responder?: Responder | null): void;
  rollback(responder?: Responder | null): void;
  rollbackToSavepoint(name?: string | null, responder?: Responder | null): void;
  setSavepoint(name?: string | null, responder?: Responder | null): void;
}

/** A database, as far as there is an engine for it. */
// biome-ignore lint/suspicious/noUnsafeDeclarationMerging: the class answers for all of them.
export class SQLConnection extends EventDispatcher {
  private static readonly SAVEPOINT_PREFIX = "savepoint";

  /**
   * Generated names, the newest last. Names given by the caller are not entered.
   */
  private readonly _savepoints: string[] = [];
  _allowCommitRollback = false;

  static {
    register(SQLConnection, "zovir.data::SQLConnection");
    // These are the names the interface above declares. An interface leaves nothing at run time,
    // so a method added to one of the two places has to be added to the other as well.
    answer(SQLConnection.prototype, {
      lacks:
        "analyze cancel close commit compact deanalyze detach getSchemaResult reencrypt releaseSavepoint rollback rollbackToSavepoint setSavepoint",
    });
  }

  /**
   * Without a database service the answer is false, so methods that need a connection fail with
   * error 3104 before they ask for the service.
   */
  get connected(): boolean {
    return serviceOrNull("databases")?.isConnected(this) ?? false;
  }

  get inTransaction(): boolean {
    return serviceOrNull("databases")?.isInTransaction(this) ?? false;
  }

  override addEventListener<E extends Event = Event>(
    type: string,
    listener: (event: E) => unknown,
    useCapture = false,
    priority: int = 0,
    useWeakReference = false,
  ): void {
    super.addEventListener(type, listener, useCapture, priority, useWeakReference);
    if (UPDATES.includes(type)) service("databases").watchUpdates(this, true);
  }

  override removeEventListener<E extends Event = Event>(
    type: string,
    listener: (event: E) => unknown,
    useCapture = false,
  ): void {
    // Asked before the removal: once the last listener is gone, hasEventListener would say false
    // and the engine would never be told to stop.
    if (UPDATES.includes(type) && this.hasEventListener(type)) {
      service("databases").watchUpdates(this, false);
    }
    super.removeEventListener(type, listener, useCapture);
  }

  open(
    reference: object | null = null,
    openMode = "create",
    autoCompact = false,
    pageSize: int = 1024,
    encryptionKey: ByteArray | null = null,
  ): void {
    const key = this._checkOpening(encryptionKey);
    // The service takes these by position. openAsync has the responder between the mode and the
    // compacting flag, so the two lists are not interchangeable.
    const options = [reference, String(openMode), Boolean(autoCompact), toInt(pageSize), key];
    service("databases").open(this, false, ...options);
  }

  openAsync(
    reference: object | null = null,
    openMode = "create",
    responder: Responder | null = null,
    autoCompact = false,
    pageSize: int = 1024,
    encryptionKey: ByteArray | null = null,
  ): void {
    const key = this._checkOpening(encryptionKey);
    const given = strict(responder, Responder);
    const options = [
      reference,
      String(openMode),
      given,
      Boolean(autoCompact),
      toInt(pageSize),
      key,
    ];
    service("databases").open(this, true, ...options);
  }

  attach(
    name: string,
    reference: object | null = null,
    responder: Responder | null = null,
    encryptionKey: ByteArray | null = null,
  ): void {
    // An empty name is refused first, even when the connection is closed.
    if (!as(name, String)) Error.throwError(ArgumentError, 3102, "name");
    this._requireConnection();
    if (this.inTransaction) {
      throw new IllegalOperationError("A database cannot be attached within a transaction.");
    }
    const key = checkedKey(encryptionKey);
    service("databases").attach(this, name, reference, strict(responder, Responder), key);
  }

  /** Within a transaction it begins no other one. */
  begin(lockType: string | null = null, responder: Responder | null = null): void {
    const lock = as(lockType, String);
    const given = strict(responder, Responder);
    this._requireConnection();
    // The lock type is checked only when a transaction is really begun. In a running one, an
    // unknown type passes unnoticed and the engine is not called.
    if (!this.inTransaction) {
      if (!LOCKS.includes(lock)) Error.throwError(ArgumentError, 3112);
      // Without a lock type the command is "begin ;", with one it is, for example, "begin
      // exclusive;". The check above keeps other words out of this text.
      service("databases").begin(this, `begin ${lock ?? ""};`, given);
    }
    this._allowCommitRollback = true;
  }

  /** Takes one of the schema classes, or null for all. */
  loadSchema(
    type: unknown = null,
    name: string | null = null,
    database = "main",
    includeColumnSchema = true,
    responder: Responder | null = null,
  ): void {
    this._requireConnection();
    // Undefined counts as null here and so asks for all kinds.
    const kind = SCHEMAS.get(type ?? null);
    if (kind === undefined) Error.throwError(ArgumentError, 3111);
    const options = [kind, as(name, String), String(database), Boolean(includeColumnSchema)];
    service("databases").loadSchema(this, ...options, strict(responder, Responder));
  }

  /** A name in quotes: the one given, a new one, or the newest one, which is given up. */
  getSavepointName(name: string | null = null, push = true): string {
    if (name === "") Error.throwError(ArgumentError, 3141);
    const names = this._savepoints;
    // The number is how many names are held, so a number given up is used again: after savepoint0
    // and savepoint1, giving up savepoint1 makes the next new name savepoint1 once more.
    if (name === null && push) names.push(`${SQLConnection.SAVEPOINT_PREFIX}${names.length}`);
    // A given name leaves the list alone, whatever push says. Taking from an empty list gives an
    // empty name.
    const known = name ?? (push ? names.at(-1) : names.pop()) ?? "";
    // Quotes inside a quoted SQL name are doubled: a"b becomes "a""b".
    return `"${known.replaceAll('"', '""')}"`;
  }

  /**
   * Shared by both ways of opening. An open connection is reported before a key of the wrong
   * length, and nothing has reached the engine by then.
   */
  private _checkOpening(encryptionKey: ByteArray | null): ByteArray | null {
    const key = strict(encryptionKey, ByteArray);
    if (this.connected) Error.throwError(IllegalOperationError, 3101);
    return checkedKey(key);
  }

  private _requireConnection(): void {
    if (!this.connected) Error.throwError(IllegalOperationError, 3104);
  }
}

/**
 * Null means no key and passes. Any other key must have exactly the fixed length; an empty
 * ByteArray is refused and not taken for null.
 */
function checkedKey(encryptionKey: ByteArray | null): ByteArray | null {
  const key = strict(encryptionKey, ByteArray);
  if (key === null || key.length === KEY_LENGTH) return key;
  throw new ArgumentError(`The encryption key must have ${KEY_LENGTH} bytes.`);
}

export class SQLStatement extends EventDispatcher {
  private _sql = "";
  /**
   * Programs fill this object themselves through the getter, so the engine gets whatever it holds
   * at the time of execute.
   */
  private _parameters: Record<string, unknown> = {};
  /**
   * Only declared, so that instances get no own field which would hide what the prototype has
   * under this name.
   */
  declare itemClass?: ClassObject | null;
  /** The engine has to give up what it prepared for the old text. */
  private _isChanged = false;

  static {
    register(SQLStatement, "zovir.data::SQLStatement");
    answer(SQLStatement.prototype, { drops: "itemClass" });
  }

  constructor() {
    super();
    // Outside the application sandbox no statement can be made, and the same holds for derived
    // classes, which have to run this constructor.
    if (Security.sandboxType !== Security.APPLICATION) Error.throwError(SecurityError, 3205);
  }

  get executing(): boolean {
    return service("databases").isExecuting(this);
  }

  /** No connection is kept here; a host that has databases derives a class which keeps one. */
  get sqlConnection(): SQLConnection | undefined {
    return undefined;
  }
  /**
   * Getter and setter form one property: a derived class that overrides only the getter has no
   * setter at all, so one that keeps a connection must define both.
   */
  set sqlConnection(_value: SQLConnection | undefined) {}

  get parameters(): Record<string, unknown> {
    return this._parameters;
  }

  get text(): string {
    return this._sql;
  }
  /**
   * Null becomes the empty text. The comparison stands before the check for a running statement,
   * so assigning the same text is harmless at any time. The stored text may have gained a
   * semicolon: after "select 1" has run it is "select 1;", and assigning "select 1" again counts
   * as a change.
   */
  set text(value: string) {
    const sql = String(value ?? "");
    if (sql === this._sql) return;
    if (this.executing) Error.throwError(IllegalOperationError, 3106);
    this._isChanged = true;
    this._sql = sql;
  }

  clearParameters(): void {
    // A new object replaces the old one, so a reference taken earlier no longer belongs to the
    // statement.
    this._parameters = {};
  }

  cancel(): void {
    if (this.executing) service("databases").cancel(this);
  }

  /**
   * The checks run in a fixed order, each with its own error: already running, no text, no
   * connection, connection not open. A statement lacking both text and connection therefore
   * reports the missing text.
   */
  execute(prefetch: int = -1, responder: Responder | null = null): void {
    const given = strict(responder, Responder);
    if (this.executing) Error.throwError(IllegalOperationError, 3110);
    if (this._sql === "") Error.throwError(IllegalOperationError, 3108);
    if (!this.sqlConnection) Error.throwError(IllegalOperationError, 3109);
    if (!this.sqlConnection.connected) Error.throwError(IllegalOperationError, 3104);
    const engine = service("databases");
    // Completeness matters only for a new text; an unchanged one went through here before. The
    // semicolon is stored and not just sent, so the text getter shows it too.
    if (this._isChanged && !engine.isComplete(this._sql)) this._sql += ";";
    engine.execute(this, this._sql, this._parameters, this._isChanged, toInt(prefetch), given);
    // Cleared only after the engine has accepted the call. If execute throws, the text still
    // counts as new at the next attempt.
    this._isChanged = false;
  }

  next(prefetch: int = -1, responder: Responder | null = null): void {
    const given = strict(responder, Responder);
    if (!this.executing) Error.throwError(IllegalOperationError, 3107, "SQLStatement.next");
    service("databases").next(this, toInt(prefetch), given);
  }

  getResult(): object | null {
    return service("databases").getResult(this);
  }
}
