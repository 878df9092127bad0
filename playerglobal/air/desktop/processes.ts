/*
 * Checks what a program wants to launch and passes the launch to the "processes" service, which is
 * handed the process object itself as the key for later calls. The startup info validates each
 * file when it is set, and `start` validates the files again, because the disk may have changed in
 * between. The two pipe classes take the members of the data interfaces from generated lists of
 * names.
 */
import { EventDispatcher } from "../../events/EventDispatcher";
import { AS3Object } from "../../kernel/AS3Object";
import { Error } from "../../kernel/errors/Error";
import { IllegalOperationError } from "../../kernel/errors/IllegalOperationError";
import { ArgumentError } from "../../kernel/errors/topLevel";
import { register } from "../../kernel/register";
import { strict } from "../../kernel/typeTests";
import { IDataInput } from "../../language/IDataInput";
import { IDataOutput } from "../../language/IDataOutput";
import { answer } from "../../language/rare/stubs";
import { Vector$String } from "../../language/vector/typedVectors";
import { File } from "../files/File";
import { service, serviceOrNull } from "../services";

const BOTH = "Boolean Byte Bytes Double Float Int MultiByte Object Short UnsignedInt UTF UTFBytes";
/**
 * Puts the verb before each word; `$&` stands for the matched word. With "read" and "Boolean Byte"
 * the result is "readBoolean readByte".
 */
const members = (verb: string, types: string): string => types.replace(/\w+/g, `${verb}$&`);

/**
 * Merges with the class of the same name, so the type has the interface's members although the
 * class body writes none of them out.
 */
export interface InboundPipe extends IDataInput {}

/** What a process writes. */
// biome-ignore lint/suspicious/noUnsafeDeclarationMerging: the class answers for all of them.
export class InboundPipe extends AS3Object {
  static {
    register(InboundPipe, "zovir.desktop.NativeProcess::InboundPipe", { implements: [IDataInput] });
    answer(InboundPipe.prototype, {
      reads: { bytesAvailable: undefined },
      drops: "objectEncoding endian",
      lacks: members("read", `${BOTH} UnsignedByte UnsignedShort`),
    });
  }
}

export interface OutboundPipe extends IDataOutput {}

/** What a process reads. */
// biome-ignore lint/suspicious/noUnsafeDeclarationMerging: the class answers for all of them.
export class OutboundPipe extends AS3Object {
  static {
    register(OutboundPipe, "zovir.desktop.NativeProcess::OutboundPipe", {
      implements: [IDataOutput],
    });
    answer(OutboundPipe.prototype, {
      drops: "objectEncoding endian",
      lacks: members("write", BOTH),
    });
  }
}

/**
 * Null, a file without a path and a path that the service does not call executable all end in
 * error 3214. A normal return therefore proves that the file is not null and has a path.
 */
function requireExecutable(file: File | null): File {
  const path = strict(file, File)?.nativePath;
  if (path && service("processes").isExecutable(path)) return file!;
  return Error.throwError(ArgumentError, 3214);
}

function requireFolder(file: File | null): File | null {
  const folder = strict(file, File);
  // Null passes, because a working folder is optional. A file object without a path does not reach
  // error 3215: its `exists` already throws the error for a missing path.
  if (folder === null || (folder.exists && folder.isDirectory)) return folder;
  return Error.throwError(ArgumentError, 3215);
}

export class NativeProcessStartupInfo extends AS3Object {
  private _executable: File | null = null;
  private _workingDirectory: File | null = null;
  private _arguments: Vector$String | null = new Vector$String();

  static {
    register(NativeProcessStartupInfo, "zovir.desktop::NativeProcessStartupInfo");
  }

  get executable(): File | null {
    return this._executable;
  }
  set executable(value: File | null) {
    // The check runs before the assignment, so a refused file leaves the earlier one in place.
    this._executable = requireExecutable(value);
  }

  get workingDirectory(): File | null {
    return this._workingDirectory;
  }
  set workingDirectory(value: File | null) {
    this._workingDirectory = requireFolder(value);
  }

  get arguments(): Vector$String | null {
    return this._arguments;
  }
  set arguments(value: Vector$String | null) {
    this._arguments = strict(value, Vector$String);
  }
}

/** Another program, started by this one. */
export class NativeProcess extends EventDispatcher {
  readonly standardInput?: OutboundPipe;
  readonly standardOutput?: InboundPipe;
  readonly standardError?: InboundPipe;

  static readonly isSupported = true;

  static {
    register(NativeProcess, "zovir.desktop::NativeProcess");
  }

  get running(): boolean | undefined {
    // Undefined when no such service is provided, which `start` takes for not running.
    return serviceOrNull("processes")?.isRunning(this);
  }

  start(info: NativeProcessStartupInfo | null): void {
    const given = strict(info, NativeProcessStartupInfo);
    if (this.running) Error.throwError(IllegalOperationError, 3213);
    // Null info turns into a null executable here and is refused with 3214. That is why the lines
    // below may use `given!`.
    const { nativePath } = requireExecutable(given?.executable ?? null);
    const folder = requireFolder(given!.workingDirectory)?.nativePath ?? "";
    // Makes an array of its own with each entry turned into text, so later changes to the vector
    // do not reach the service. A null entry becomes "null".
    const args = Array.from(given!.arguments ?? [], String);
    service("processes").start(this, nativePath!, args, folder);
  }

  closeInput(): void {
    service("processes").closeInput(this);
  }

  exit(force = false): void {
    service("processes").exit(this, Boolean(force));
  }
}
