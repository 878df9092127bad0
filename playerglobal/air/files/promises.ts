/*
 * Writes the files promised by a drop into its folder. Promises are sorted into two queues:
 * synchronous ones are written one per timer tick, while asynchronous ones fill a limited number
 * of places, and each that ends lets the next one in. A wrapper per promise claims a free name by
 * creating the file, opens the promise and copies its data, at once or as events arrive. Success
 * and failure both end in _close(), and a failure then deletes the file as well.
 */
import { ClipboardFormats } from "../../display/constants";
import { ErrorEvent } from "../../events/ErrorEvent";
import { Event } from "../../events/Event";
import { EventDispatcher } from "../../events/EventDispatcher";
import type { HTTPStatusEvent } from "../../events/HTTPStatusEvent";
import { IEventDispatcher } from "../../events/IEventDispatcher";
import { IOErrorEvent } from "../../events/IOErrorEvent";
import { Timer } from "../../events/Timer";
import { IllegalOperationError } from "../../kernel/errors/IllegalOperationError";
import type { int } from "../../kernel/numbers";
import { declareInterface, register } from "../../kernel/register";
import { e2e } from "../../kernel/thrown";
import { as, is, strict } from "../../kernel/typeTests";
import { ByteArray } from "../../language/ByteArray";
import type { IDataInput } from "../../language/IDataInput";
import { Clipboard } from "../desktop/Clipboard";
import { File, FileMode } from "./File";
import { FileStream } from "./FileStream";

/** An object that can write a file once somebody wants it: where it was dropped. */
export interface IFilePromise {
  /** From the folder of the drop. */
  readonly relativePath: string | null;
  /** Its data arrive over time, with events. */
  readonly isAsync: boolean;
  open(): IDataInput | null;
  close(): void;
  reportError(error: ErrorEvent): void;
}
/**
 * Has the name of the interface so that is() and strict() can test for it at run time, when the
 * type itself is gone.
 */
export const IFilePromise = declareInterface<IFilePromise>("zovir.desktop::IFilePromise");

/** Between two promises, in milliseconds. */
const PACE = 100;

/** Keeps the promises of a drop, a few at a time. */
export class FilePromiseManager extends EventDispatcher {
  /** So long an open promise may be silent, in milliseconds. */
  static readonly DATA_EVENT_TIMEOUT: int = 1_800_000;
  static readonly FILE_PROMISE_ERR_OPEN: int = 1;
  static readonly FILE_PROMISE_ERR_CLOSE: int = 2;
  static readonly FILE_PROMISE_ERR_TIMEOUT: int = 3;
  private static readonly MAX_ACTIVE_ASYNC_PROMISES = 2;

  private readonly _syncPromises: MacFilePromiseWrapper[] = [];
  private readonly _asyncPromises: MacFilePromiseWrapper[] = [];
  /**
   * Holds only wrappers that still wait for data; its size decides whether another may open.
   */
  private readonly _activePromises = new Set<MacFilePromiseWrapper>();
  private readonly _syncTimer = new Timer(PACE);
  private readonly _asyncTimer = new Timer(PACE);

  static {
    register(FilePromiseManager, "zovir.desktop::FilePromiseManager");
  }

  constructor() {
    super();
    this._syncTimer.addEventListener("timer", () => this._keepNext());
    this._asyncTimer.addEventListener("timer", () => this._openMore());
  }

  static newFilePromiseErrorEvent(code: int): ErrorEvent {
    // Codes count from 1 and the list from 0, so code 3 gives "be kept in time".
    const reason = ["be opened", "be closed", "be kept in time"][code - 1];
    return new IOErrorEvent("ioError", false, false, `The file promise could not ${reason}.`, code);
  }

  addPromises(clipboard: Clipboard | null, dropDirectory: string): boolean {
    const promises = strict(clipboard, Clipboard)?.getData(
      ClipboardFormats.FILE_PROMISE_LIST_FORMAT,
    );
    if (!Array.isArray(promises)) return false;
    const folder = new File(dropDirectory);
    for (const promise of promises) {
      // Anything else in the list is passed over, and the answer is still true.
      if (!is(promise, IFilePromise)) continue;
      const queue = promise.isAsync ? this._asyncPromises : this._syncPromises;
      queue.push(new MacFilePromiseWrapper(promise, folder));
    }
    if (this._syncPromises.length > 0) this._syncTimer.start();
    // Without room no timer is needed: the next wrapper that ends calls _openMore() itself.
    if (this._asyncPromises.length > 0 && this._hasRoom()) this._asyncTimer.start();
    return true;
  }

  private _keepNext(): void {
    // The timer would go on ticking by itself. Stopped here and started again after the writing,
    // it leaves a full pause between two files, however long one takes.
    this._syncTimer.stop();
    this._syncPromises.shift()?.open();
    if (this._syncPromises.length > 0) this._syncTimer.start();
  }

  private _openMore(): void {
    this._asyncTimer.stop();
    while (this._asyncPromises.length > 0 && this._hasRoom()) {
      const next = this._asyncPromises.shift()!;
      // A promise whose data were there at once is done by now.
      if (!next.open() || next.isDone) continue;
      // A wrapper that closed during its open() sends no DONE, so it would hold its place for good
      // if it were added.
      this._activePromises.add(next);
      next.addEventListener(DONE, () => {
        // The place has to be free before _openMore() counts the open ones.
        this._activePromises.delete(next);
        this._openMore();
      });
    }
  }

  private _hasRoom(): boolean {
    return this._activePromises.size < FilePromiseManager.MAX_ACTIVE_ASYNC_PROMISES;
  }
}

const DONE = "asyncFilePromiseDone";
const FIRST_HTTP_ERROR = 400;
const LAST_HTTP_ERROR = 599;

/** Writes one promised file, and leaves none behind that is not whole. */
export class MacFilePromiseWrapper extends EventDispatcher {
  private readonly _promise: IFilePromise;
  private readonly _baseDirectory: File;
  private readonly _timeout = new Timer(FilePromiseManager.DATA_EVENT_TIMEOUT);
  private readonly _buffer = new ByteArray();
  private _file: File | null = null;
  private _stream: FileStream | null = null;
  private _data: IDataInput | null = null;
  /**
   * Set at the end of a successful open(). Until then closing sends no DONE, because nobody
   * listens yet.
   */
  private _isOpen = false;
  private _isClosed = false;

  private readonly _handlers: readonly (readonly [string, (event: never) => void])[] = [
    ["close", () => this._close()],
    ["complete", () => this._close()],
    ["progress", () => this._takeData()],
    ["socketData", () => this._takeData()],
    ["ioError", (event: ErrorEvent) => this._fail(event)],
    ["securityError", (event: ErrorEvent) => this._fail(event)],
    ["httpStatus", (event: HTTPStatusEvent) => this._checkStatus(event)],
    ["httpResponseStatus", (event: HTTPStatusEvent) => this._checkStatus(event)],
  ];

  static {
    register(MacFilePromiseWrapper, "zovir.desktop::MacFilePromiseWrapper");
  }

  constructor(promise: IFilePromise, baseDirectory: File) {
    super();
    this._promise = strict(promise, IFilePromise)!;
    this._baseDirectory = strict(baseDirectory, File)!;
    this._timeout.addEventListener("timer", () => {
      const { FILE_PROMISE_ERR_TIMEOUT } = FilePromiseManager;
      this._fail(FilePromiseManager.newFilePromiseErrorEvent(FILE_PROMISE_ERR_TIMEOUT));
    });
  }

  get isDone(): boolean {
    return this._isClosed;
  }

  /** Answers whether the promise is being kept, or is kept already. */
  open(): boolean {
    try {
      // The name is looked up and the file created before the promise is opened, so a promise that
      // then fails leaves an empty file for _fail() to delete. When the path itself is refused,
      // _file is still null and there is nothing to delete.
      this._file = freeFile(this._baseDirectory, as(this._promise.relativePath, String));
      this._stream = new FileStream();
      this._stream.open(this._file, FileMode.WRITE);
      this._data = this._promise.open();
      if (this._data === null) {
        const { FILE_PROMISE_ERR_OPEN } = FilePromiseManager;
        throw FilePromiseManager.newFilePromiseErrorEvent(FILE_PROMISE_ERR_OPEN);
      }
      if (this._promise.isAsync) this._listen();
      else {
        this._writeAvailableData();
        this._close();
      }
    } catch (reason) {
      this._fail(errorEventOf(reason));
      return false;
    }
    this._isOpen = true;
    return true;
  }

  private _listen(): void {
    const source = strict(this._data, IEventDispatcher)!;
    for (const [type, handler] of this._handlers) source.addEventListener(type, handler);
    // Runs from the opening on, so a source that never sends anything is given up as well.
    this._timeout.start();
  }

  private _takeData(): void {
    // The time spent on writing does not count as silence, and after a failed write the timer is
    // not started again.
    this._timeout.reset();
    try {
      this._writeAvailableData();
      this._timeout.start();
    } catch {
      this._abort();
    }
  }

  private _checkStatus({ status }: HTTPStatusEvent): void {
    // Both ends belong to the errors: 400 and 599 break off, 399 does not.
    if (status >= FIRST_HTTP_ERROR && status <= LAST_HTTP_ERROR) this._abort();
  }

  private _writeAvailableData(): void {
    while (this._data!.bytesAvailable > 0) {
      // Emptied each time, because writeBytes() takes the whole buffer and would repeat bytes of
      // the round before.
      this._buffer.length = 0;
      this._data!.readBytes(this._buffer, 0, this._data!.bytesAvailable);
      this._stream!.writeBytes(this._buffer);
    }
  }

  private _fail(error: ErrorEvent): void {
    // An error thrown by the promise's own reportError() must not keep the file from being closed
    // and deleted.
    attempt(() => this._promise.reportError(error));
    this._abort();
  }

  private _abort(): void {
    // The stream is closed before its file is deleted.
    this._close();
    attempt(() => {
      if (this._file?.exists) this._file.deleteFile();
    });
  }

  private _close(): void {
    if (this._isClosed) return;
    // Set before anything is closed: a source that sends "close" from within close() comes back
    // here and has to find the work taken.
    this._isClosed = true;
    // Each step is tried by itself, so the stream is closed even when the promise fails to close.
    attempt(() => this._promise.close());
    attempt(() => this._stream?.close());
    if (!this._promise.isAsync) return;
    this._timeout.stop();
    if (is(this._data, IEventDispatcher)) {
      // Otherwise a late ioError would lead through _fail() to _abort() and delete a file that is
      // already whole.
      for (const [type, handler] of this._handlers) this._data.removeEventListener(type, handler);
    }
    if (this._isOpen) this.dispatchEvent(new Event(DONE));
  }
}

/** What goes wrong in the end leaves nobody to be told. */
function attempt(step: () => void): void {
  try {
    step();
  } catch {}
}

function errorEventOf(reason: unknown): ErrorEvent {
  // An event that was thrown keeps its code, such as 1 for a promise that gave no data.
  if (reason instanceof ErrorEvent) return reason;
  const { name, message, errorID } = e2e(reason);
  return new IOErrorEvent(name, false, false, message, errorID);
}

/** A file that is not there yet, below the folder: "a.txt", else "a(2).txt" and so on. */
function freeFile(folder: File, path: string | null): File {
  if (path === null) throw new IllegalOperationError("A file promise names no path.");
  const resolve = (name: string): File => {
    // The "./" makes a path like "/b" relative: the empty part between the slashes is dropped,
    // which leaves b below the folder.
    const file = folder.resolvePath(`./${name}`);
    // Null means outside. An empty way, as relativePath gives it for the folder itself, is refused
    // too, since it names no file.
    if (folder.getRelativePath(file)) return file;
    throw new IllegalOperationError(`The promised file "${name}" lies outside of its folder.`);
  };
  const first = resolve(path);
  if (!first.exists) return first;
  // The number goes before the last dot, so "a.b.txt" becomes "a.b(2).txt"; without a dot it goes
  // to the end, as in "a(2)".
  const dot = path.includes(".") ? path.lastIndexOf(".") : path.length;
  for (let i = 2; ; i++) {
    const next = resolve(`${path.slice(0, dot)}(${i})${path.slice(dot)}`);
    if (!next.exists) return next;
  }
}
