/*
 * Defines the event types of the desktop runtime, most of them as tables that `valueEvent` turns
 * into classes. A row gives a property's name, its conversion, its default and, where wanted,
 * "readonly". Events that need more are written out as classes: one bubbles by default, one
 * derives its text and number from an error, and one copies a stack trace only when it is read.
 * Those classes register themselves while they are evaluated.
 */
import type { Rectangle } from "../display/geometry/Rectangle";
import { arrayOrNull, instanceOf, textOrNull } from "../events/conversions";
import { ErrorEvent } from "../events/ErrorEvent";
import { Event } from "../events/Event";
import { describeEvent, valueEvent } from "../events/valueEvent";
import { SQLError } from "../kernel/errors/SQLError";
import { register } from "../kernel/register";
import { strict } from "../kernel/typeTests";
import { File } from "./files/File";

/**
 * Looks the class up by its runtime name, so the import above can stay a type and load nothing.
 */
const rectangleOrNull = instanceOf<Rectangle>("zovir.geom::Rectangle");
const fileOrNull = (value: unknown): File | null => strict(value, File);

/** What some of them have of plain events: a text without their values. */
const inherits = ["toString"] as const;

export const InvokeEvent = valueEvent(
  "zovir.events::InvokeEvent",
  { INVOKE: "invoke" },
  [
    ["currentDirectory", fileOrNull, null, "readonly"],
    ["arguments", arrayOrNull, null, "readonly"],
    ["reason", textOrNull, "standard", "readonly"],
  ],
  { inherits },
);

export const BrowserInvokeEvent = valueEvent(
  "zovir.events::BrowserInvokeEvent",
  { BROWSER_INVOKE: "browserInvoke" },
  [
    ["arguments", arrayOrNull, null, "readonly"],
    ["sandboxType", textOrNull, null, "readonly"],
    ["securityDomain", textOrNull, null, "readonly"],
    ["isHTTPS", Boolean, false, "readonly"],
    ["isUserEvent", Boolean, false, "readonly"],
  ],
  { inherits },
);

export const NativeProcessExitEvent = valueEvent(
  "zovir.events::NativeProcessExitEvent",
  { EXIT: "exit" },
  [["exitCode", Number, Number.NaN]],
  { showsPhase: false },
);

/**
 * The same two rectangles serve all four types, whether the change is still to come or already
 * done.
 */
export const NativeWindowBoundsEvent = valueEvent(
  "zovir.events::NativeWindowBoundsEvent",
  { MOVING: "moving", MOVE: "move", RESIZING: "resizing", RESIZE: "resize" },
  [
    ["beforeBounds", rectangleOrNull, null, "readonly"],
    ["afterBounds", rectangleOrNull, null, "readonly"],
  ],
  { showsPhase: false },
);

/** It bubbles, unless told otherwise. */
export class NativeWindowDisplayStateEvent extends Event {
  static readonly DISPLAY_STATE_CHANGING = "displayStateChanging";
  static readonly DISPLAY_STATE_CHANGE = "displayStateChange";

  private readonly _beforeDisplayState!: string | null;
  private readonly _afterDisplayState!: string | null;

  static {
    const names = ["beforeDisplayState", "afterDisplayState"];
    // The first list names the values in the order of the constructor's last two parameters. Keep
    // the two in step when a value is added.
    describeEvent(NativeWindowDisplayStateEvent, "NativeWindowDisplayStateEvent", names, names);
    register(NativeWindowDisplayStateEvent, "zovir.events::NativeWindowDisplayStateEvent");
  }

  /**
   * Left out, the states are empty texts and not null; null has to be passed explicitly.
   */
  constructor(type: string, bubbles = true, cancelable = false, before = "", after = "") {
    super(type, bubbles, cancelable);
    this._beforeDisplayState = textOrNull(before);
    this._afterDisplayState = textOrNull(after);
  }

  get beforeDisplayState(): string | null {
    return this._beforeDisplayState;
  }

  get afterDisplayState(): string | null {
    return this._afterDisplayState;
  }
}

/**
 * [API("669")]
 */
export const LocationChangeEvent = valueEvent(
  "zovir.events::LocationChangeEvent",
  { LOCATION_CHANGE: "locationChange", LOCATION_CHANGING: "locationChanging" },
  [["location", textOrNull, null]],
);

/**
 * Only the type tells these events apart; the list of values is empty.
 */
export const SQLEvent = valueEvent(
  "zovir.events::SQLEvent",
  {
    ANALYZE: "analyze",
    ATTACH: "attach",
    BEGIN: "begin",
    CANCEL: "cancel",
    COMPACT: "compact",
    CLOSE: "close",
    COMMIT: "commit",
    DEANALYZE: "deanalyze",
    DETACH: "detach",
    OPEN: "open",
    REENCRYPT: "reencrypt",
    ROLLBACK: "rollback",
    RESULT: "result",
    RELEASE_SAVEPOINT: "releaseSavepoint",
    ROLLBACK_TO_SAVEPOINT: "rollbackToSavepoint",
    SCHEMA: "schema",
    SET_SAVEPOINT: "setSavepoint",
  },
  [],
  { inherits },
);

export const SQLUpdateEvent = valueEvent(
  "zovir.events::SQLUpdateEvent",
  { UPDATE: "update", INSERT: "insert", DELETE: "delete" },
  [
    ["table", textOrNull, null, "readonly"],
    ["rowID", Number, 0, "readonly"],
  ],
  { inherits },
);

export class SQLErrorEvent extends ErrorEvent {
  static override readonly ERROR = "error";

  private readonly _error: SQLError | null;

  static {
    describeEvent(SQLErrorEvent, "SQLErrorEvent", ["error"], ["error"]);
    register(SQLErrorEvent, "zovir.events::SQLErrorEvent");
  }

  constructor(type: string, bubbles = false, cancelable = false, error: SQLError | null = null) {
    // Runs before `super` because the parent's arguments are taken from the checked error. It may
    // stand there as it does not touch `this`.
    const given = strict(error, SQLError);
    // The error's message and number become the event's own. Without an error they are an empty
    // text and 0.
    super(type, bubbles, cancelable, given?.message ?? "", given?.errorID ?? 0);
    this._error = given;
  }

  get error(): SQLError | null {
    return this._error;
  }
}

/** Where a script was: an entry of the stack that its exceptions carry. */
export interface ScriptFrame {
  readonly functionName: string;
  readonly sourceURL: string;
  readonly line: number;
}

/**
 * Tells of an exception that a script did not catch. The trace has two stages: at first the
 * exception's own list is merely referred to, and the first read or assignment replaces that
 * reference with a settled array.
 */
export class HTMLUncaughtScriptExceptionEvent extends Event {
  static readonly UNCAUGHT_SCRIPT_EXCEPTION = "uncaughtScriptException";

  exceptionValue: unknown;
  /** The exception's own list, until somebody asks for the copy. */
  private _source: Iterable<unknown> | null = null;
  private _stackTrace: unknown[] | null = null;

  static {
    register(HTMLUncaughtScriptExceptionEvent, "zovir.events::HTMLUncaughtScriptExceptionEvent");
  }

  constructor(exceptionValue: unknown) {
    // Does not bubble, but can be cancelled; callers cannot choose either.
    super(HTMLUncaughtScriptExceptionEvent.UNCAUGHT_SCRIPT_EXCEPTION, false, true);
    this.exceptionValue = exceptionValue;
    // `Object` turns null and undefined into an empty object, since a script may throw those too
    // and reading a property of them would fail.
    this._source = arrayOrNull(Object(exceptionValue).stackTrace);
  }

  get stackTrace(): unknown[] | null {
    // Goes through the setter, which stores the copy and clears the source. Later reads thus
    // return the same array, and changes to the exception's list show up only until the first
    // read.
    if (this._source) this.stackTrace = [...this._source];
    return this._stackTrace;
  }
  set stackTrace(value: unknown[] | null) {
    this._stackTrace = arrayOrNull(value);
    // Without this, the next read would copy the exception's list over the value just assigned.
    this._source = null;
  }

  override clone(): Event {
    // The new event starts from the exception again and makes its own copy of the trace when
    // asked.
    return new HTMLUncaughtScriptExceptionEvent(this.exceptionValue);
  }
}
