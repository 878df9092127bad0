/*
 * Passes bytes from a program to a file that the `files` service opens. A stream holds one open
 * file at a time: `open` sets it, `writeBytes` needs it and `close` lets go of it. The rest of the
 * stream's members are declared to `answer` by name as lacking.
 */
import { EventDispatcher } from "../events/EventDispatcher";
import { Error } from "../kernel/errors/Error";
import { IllegalOperationError } from "../kernel/errors/IllegalOperationError";
import { ArgumentError } from "../kernel/errors/topLevel";
import type { uint } from "../kernel/numbers";
import { register } from "../kernel/register";
import { strict } from "../kernel/typeTests";
import { ByteArray } from "../language/ByteArray";
import { IDataInput } from "../language/IDataInput";
import { IDataOutput } from "../language/IDataOutput";
import { answer } from "../language/rare/stubs";
import { File } from "./File";
import { type OpenFile, service } from "./services";

/** Writes files where there is a file system. */
export class FileStream extends EventDispatcher {
  private _file: OpenFile | null = null;

  static {
    register(FileStream, "zovir.filesystem::FileStream", { implements: [IDataInput, IDataOutput] });
    answer(FileStream.prototype, {
      lacks: [
        "position readAhead bytesAvailable endian objectEncoding openAsync truncate",
        "readBoolean readByte readBytes readDouble readFloat readInt readMultiByte readObject",
        "readShort readUnsignedByte readUnsignedInt readUnsignedShort readUTF readUTFBytes",
        "writeBoolean writeByte writeDouble writeFloat writeInt writeMultiByte writeObject",
        "writeShort writeUnsignedInt writeUTF writeUTFBytes",
      ].join(" "),
    });
  }

  open(file: File | null, mode: string): void {
    const path = strict(file, File)?.nativePath;
    // An empty path is refused like a missing file. This comes before `close`, so a refused call
    // leaves the file that was open as it is.
    if (!path) Error.throwError(ArgumentError, File.kNullPointerError, "file");
    // Opening again without closing would lose the only reference to the earlier file.
    this.close();
    this._file = service("files").open(path, mode);
  }

  writeBytes(bytes: ByteArray | null, offset: uint = 0, length: uint = 0): void {
    const content = strict(bytes, ByteArray)?.__bytes();
    // A null array is reported with the same error as a stream that is not open.
    if (this._file === null || !content) {
      Error.throwError(IllegalOperationError, File.kInvalidCallError);
    }
    // A length of 0 means all bytes from the offset on. Offset 2 with length 3 writes bytes 2 to
    // 4, offset 2 with length 0 everything from byte 2.
    this._file.write(content.subarray(offset, length === 0 ? undefined : offset + length));
  }

  /**
   * Closing twice does no harm, as the second call finds no file.
   */
  close(): void {
    this._file?.close();
    this._file = null;
  }
}
