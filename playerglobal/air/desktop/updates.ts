/*
 * Passes an update file to the "updates" service and then ends the program, while a companion
 * class answers for a product that is never there. An update goes through its checks in order: a
 * usable path, no debugging session, a successful launch. Only then does the application exit, so
 * every refusal leaves it running.
 */
import { EventDispatcher } from "../../events/EventDispatcher";
import { AS3Object } from "../../kernel/AS3Object";
import { Error } from "../../kernel/errors/Error";
import { IllegalOperationError } from "../../kernel/errors/IllegalOperationError";
import { ArgumentError } from "../../kernel/errors/topLevel";
import { register } from "../../kernel/register";
import { strict } from "../../kernel/typeTests";
import { File } from "../files/File";
import { service } from "../services";
import { NativeApplication } from "./NativeApplication";

export class Updater extends AS3Object {
  static {
    register(Updater, "zovir.desktop::Updater");
  }

  static get isSupported(): boolean {
    return service("updates").isSupported;
  }

  /** Hands the new version over and ends the program. */
  update(airFile: File | null, version: string): void {
    const path = strict(airFile, File)?.nativePath;
    // Catches a null file and a file that has no path yet with the same error.
    if (!path) Error.throwError(ArgumentError, 2007, "airFile");
    const updates = service("updates");
    if (updates.isDebugged) {
      throw new IllegalOperationError(
        "This method is not supported if the application is launched from ADL.",
      );
    }
    const { path: program } = service("application");
    // The arguments go as separate entries, so spaces in a path need no quoting here. The
    // installed program comes before the update file, and the version is turned into text.
    if (!updates.launch(["-update", program, path, String(version)])) {
      throw new IllegalOperationError(
        "This method is not supported if Devuz AIR is not installed.",
      );
    }
    // Must come last: exiting before the launch has succeeded would end the program with no update
    // under way.
    NativeApplication.nativeApplication.exit();
  }
}

/**
 * Permits ASCII letters, digits, underscores and hyphens, and also an empty name. "setup-2"
 * passes, while "setup.exe" and "a/b" fail because of the dot and the slash.
 */
const PATH_NAME = /^[\w-]*$/;

/** Looks after other products of the maker. None is ever installed. */
export class ProductManager extends EventDispatcher {
  static readonly isAllowed: boolean = false;
  readonly running: boolean = false;
  readonly installed: boolean = false;
  readonly installedVersion: string | null = null;

  static {
    register(ProductManager, "devuz.utils::ProductManager");
  }

  constructor(_product: string | null = null, _isShared = false) {
    super();
  }

  launch(_parameters: string | null = null): boolean {
    return false;
  }

  doSelfUpgrade(_version: string | null): boolean {
    return false;
  }

  download(
    _caption: string | null = null,
    fileName: string | null = null,
    pathComponents: readonly string[] | null = null,
  ): boolean {
    // Without a file name the answer comes at once, and the folders are not checked.
    if (fileName === null) return false;
    // Folders and file name obey the same rule. A bad one throws, while good ones still lead to
    // false, so callers can tell wrong arguments from a download that did not start.
    for (const name of [...(pathComponents ?? []), fileName]) {
      if (!PATH_NAME.test(name)) throw new ArgumentError();
    }
    return false;
  }
}
