/*
 * Keeps a copy of the open file in memory and works on that. Opening loads the whole file through
 * the "files" service, and each write changes the copy first and then sends the changed range to
 * the file. The asynchronous way does the same work within the call and queues events that tell of
 * it. Closing empties the copy and forgets the file, so a stream can be opened again and again.
 */
import { Event } from "../../events/Event";
import { IOErrorEvent } from "../../events/IOErrorEvent";
import { ProgressEvent } from "../../events/ProgressEvent";
import { OutputProgressEvent } from "../../events/rare/systemEvents";
import { Error } from "../../kernel/errors/Error";
import { IllegalOperationError } from "../../kernel/errors/IllegalOperationError";
import { ArgumentError } from "../../kernel/errors/topLevel";
import type { uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { e2e } from "../../kernel/thrown";
import { strict } from "../../kernel/typeTests";
import type { ByteArray } from "../../language/ByteArray";
import { ByteStream } from "../../services/streams/ByteStream";
import { type OpenFile, service } from "../services";
import { File, FileMode } from "./File";

/** Reads and writes files where there is a file system. What is written goes there at once. */
export class FileStream extends ByteStream {
  /** The whole file is there from the start: nothing has to be read ahead. */
  readAhead = Number.POSITIVE_INFINITY;
  private _file: OpenFile | null = null;
  private _mode: string = FileMode.READ;
  /** Tells by events what happens. */
  private _isAsync = false;

  static {
    register(FileStream, "zovir.filesystem::FileStream");
  }

  get position(): number {
    return this._data.position;
  }
  set position(value: number) {
    this._data.position = Number(value);
  }

  open(file: File | null, mode: string): void {
    const path = strict(file, File)?.nativePath;
    if (!path) Error.throwError(ArgumentError, File.kNullPointerError, "file");
    // The path is checked before this, so a missing one leaves a file that is already open
    // untouched.
    this.close();
    this._mode = String(mode);
    this._file = service("files").open(path, this._mode);
    if (this._mode === FileMode.WRITE) return;
    this._data.__writeRaw(this._file.read());
    // Appending stays at the end of the loaded bytes; the other modes start at 0.
    if (this._mode !== FileMode.APPEND) this._data.position = 0;
  }

  /** What fails is told by an event, too. */
  openAsync(file: File | null, mode: string): void {
    try {
      this.open(file, mode);
    } catch (reason) {
      const { message, errorID } = e2e(reason);
      this.dispatchEventAsync(
        new IOErrorEvent(IOErrorEvent.IO_ERROR, false, false, message, errorID),
      );
      return;
    }
    // Set only after open(), whose close() would reset it.
    this._isAsync = true;
    if (this._mode !== FileMode.READ && this._mode !== FileMode.UPDATE) return;
    // All is loaded by now, so a file of 3 bytes reports 3 of 3.
    const { length } = this._data;
    this.dispatchEventAsync(
      new ProgressEvent(ProgressEvent.PROGRESS, false, false, length, length),
    );
    this.dispatchEventAsync(new Event(Event.COMPLETE));
  }

  /** The file ends where the stream stands. */
  truncate(): void {
    const file = this._writable();
    this._data.length = this._data.position;
    file.truncate(this._data.length);
  }

  close(): void {
    this._file?.close();
    // Has to look at the flag before it is reset.
    if (this._isAsync) this.dispatchEventAsync(new Event(Event.CLOSE));
    this._file = null;
    this._isAsync = false;
    this._data.clear();
  }

  protected override _write(step: (output: ByteArray) => void): void {
    const file = this._writable();
    const { _data: data } = this;
    // Appending ignores a position that was set: at 0 in "one 2", it goes to 5 first.
    if (this._mode === FileMode.APPEND) data.position = data.length;
    const from: uint = data.position;
    step(data);
    // The step has moved the position, so the range from the old to the new one is what it wrote:
    // "2" written at 4 sends one byte with offset 4.
    file.write(data.__bytes().subarray(from, data.position), from);
    if (this._isAsync) {
      this.dispatchEventAsync(
        new OutputProgressEvent(OutputProgressEvent.OUTPUT_PROGRESS, false, false, 0, data.length),
      );
    }
  }

  private _writable(): OpenFile {
    if (this._file !== null && this._mode !== FileMode.READ) return this._file;
    return Error.throwError(IllegalOperationError, File.kInvalidCallError);
  }
}
