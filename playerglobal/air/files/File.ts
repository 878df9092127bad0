/*
 * Represents a file as a path with two companions: flags that tell which sandbox it came from, and
 * the length of the leading part it may not leave. Paths enter as native text, as an address or by
 * resolving against another file, and all of these end in `setFileInfo`, which replaces the three
 * together. Questions about the disk go to the "files" service on each call. Whatever needs a path
 * throws error 2037 while there is none.
 */
import { constants } from "../../kernel/constants";
import { Error } from "../../kernel/errors/Error";
import { IllegalOperationError } from "../../kernel/errors/IllegalOperationError";
import { ArgumentError } from "../../kernel/errors/topLevel";
import type { uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { as, strict } from "../../kernel/typeTests";
import { FileReference } from "../../services/files/FileReference";
import { service } from "../services";
import { isWithin, normalizePath, relativePath, type Separator } from "./paths";

export const FileMode = constants("zovir.filesystem::FileMode", {
  READ: "read",
  WRITE: "write",
  UPDATE: "update",
  APPEND: "append",
});

/**
 * Only these three schemes count as addresses, so a drive such as "C:" is left to be a native
 * path.
 */
const URL_START = /^(?:file|app|app-storage):/i;
/** Scheme, authority and path of an address; what follows does not matter to files. */
const URL_PARTS = /^(?:([^:/?#]+):)?(?:\/\/([^/?#]*))?([^?#]*)/;

/** A file by its path. What happens to its content is the file system's. */
export class File extends FileReference {
  static readonly kFilePermissionLocalStore: uint = 1;
  static readonly kFilePermissionAppResource: uint = 2;
  static readonly kFilePermissionProgrammatic: uint = 4;
  static readonly kInvalidParamError: uint = 2004;
  static readonly kNullPointerError: uint = 2007;
  static readonly kInvalidCallError: uint = 2037;

  /**
   * Shared by all files and consulted on each call. It decides how paths are split, joined and
   * named, and which line ending is reported.
   */
  static _separator: Separator = "/";

  private _path: string | null = null;
  private _flags: uint = File.kFilePermissionProgrammatic;
  /** So much of the start of its path is shared by all that is resolved from it; 0 is no limit. */
  private _redline: uint = 0;

  static {
    register(File, "zovir.filesystem::File");
  }

  constructor(path: string | null = null) {
    super();
    // Leaves the file without a path, ready for `setFileInfo` or one of the setters to fill it.
    if (path === null) return;
    if (URL_START.test(path)) this.url = path;
    else this.nativePath = path;
  }

  static get separator(): string {
    return File._separator;
  }

  static get lineEnding(): string {
    return File._separator === "/" ? "\n" : "\r\n";
  }

  static get applicationDirectory(): File {
    // Makes a new object on each read, so a caller that changes its path does not affect others.
    return sandbox("/app", File.kFilePermissionAppResource);
  }

  static get applicationStorageDirectory(): File {
    return sandbox("/app-storage", File.kFilePermissionLocalStore);
  }

  static normalizePath(
    path: string,
    components: readonly string[] | null = null,
    clamp = false,
  ): string {
    return normalizePath(path, File._separator, components ?? [], clamp);
  }

  get nativePath(): string | null {
    return this._path;
  }
  set nativePath(value: string | null) {
    const path = as(value, String);
    if (path === null) Error.throwError(ArgumentError, File.kNullPointerError, "nativePath");
    // A native path forgets any earlier sandbox: the flags are reset and the limit drops to 0.
    this.setFileInfo(File.normalizePath(path), File.kFilePermissionProgrammatic, 0);
  }

  get exists(): boolean {
    return service("files").exists(this._requirePath());
  }

  get isDirectory(): boolean {
    return service("files").isDirectory(this._requirePath());
  }

  /** Names the sandbox that the file is in, if any, and not where that lies. */
  get url(): string {
    if (this._flags & File.kFilePermissionLocalStore) {
      return `app-storage:${this._pathWithin(File.applicationStorageDirectory)}`;
    }
    if (this._flags & File.kFilePermissionAppResource) {
      return `app:${this._pathWithin(File.applicationDirectory)}`;
    }
    const parts = this._requirePath().split(File._separator);
    const path = parts
      .map(encodeURIComponent)
      .join("/")
      .replace(/^([^/]+)%3A/, "/$1:");
    return `file://${path}`;
  }
  set url(value: string) {
    // Every part of the pattern is optional, so it matches any text, and the checks below do the
    // refusing.
    const [, scheme, authority = "", path] = URL_PARTS.exec(String(value)) ?? [];
    const isLocal = authority === "" || authority === "localhost";
    if (!scheme || !isLocal || !path?.startsWith("/")) refuseURL();
    // Whatever separates folders here does so in an address, too, however it is written there.
    const parts = decodeURIComponent(path).split(File._separator === "/" ? "/" : /[/\\]/);
    const kind = scheme.toLowerCase();
    // Sandbox addresses are resolved from their root straight into this file, which thereby takes
    // over the root's flags and limit. A "file" address loses the slash before a drive, so "/C:/a"
    // becomes "C:/a", while "/a/b" keeps its own.
    if (kind === "app-storage") {
      File.applicationStorageDirectory.resolveComponents(parts, this, true);
    } else if (kind === "app") File.applicationDirectory.resolveComponents(parts, this, true);
    else if (kind === "file") this.nativePath = parts.join("/").replace(/^\/(?=[^/]+:)/, "");
    else refuseURL();
  }

  resolvePath(path: string): File {
    return this.resolveComponents(String(path).split(File._separator === "/" ? "/" : /[/\\]/));
  }

  /** A path that would lead out of a sandbox ends at its root. */
  resolveComponents(
    components: readonly string[],
    result: File | null = null,
    clamp = false,
  ): File {
    // Fills the given file if there is one, which lets the `url` setter change itself. The
    // starting path still comes from `this`.
    const file = strict(result, File) ?? new File();
    const own = this._requirePath();
    const path = File.normalizePath(own, components, clamp);
    // With a limit of 4, "/app/img" has the root "/app". Resolving two ".." from there leads
    // outside, and the result is then "/app" itself.
    const root = own.slice(0, this._redline);
    if (this._redline === 0 || isWithin(path, root, File._separator)) {
      return file.setFileInfo(path, this._flags, this._redline);
    }
    const sandboxes = File.kFilePermissionLocalStore | File.kFilePermissionAppResource;
    if (this._flags & sandboxes) return file.setFileInfo(root, this._flags, this._redline);
    // A limit without a sandbox flag does not hold the path back; the result becomes an ordinary
    // file with no limit.
    return file.setFileInfo(path, File.kFilePermissionProgrammatic, 0);
  }

  /** Null when no way leads there; without `useDotDot`, that is all that is not below this file. */
  getRelativePath(ref: File | null, useDotDot = false): string | null {
    const other = strict(ref, File);
    if (other === null) return Error.throwError(ArgumentError, File.kNullPointerError, "ref");
    const sandboxes = File.kFilePermissionLocalStore | File.kFilePermissionAppResource;
    // The exclusive or keeps the flags in which the two files differ. 2 against 1 gives 3, and 2
    // against 4 leaves 2 after masking, so both give null. Two files of the same sandbox, or two
    // outside any, give 0 and go on.
    if ((this._flags ^ other._flags) & sandboxes) return null;
    return relativePath(this._requirePath(), other._requirePath(), File._separator, useDotDot);
  }

  deleteFile(): void {
    service("files").remove(this._requirePath());
  }

  /**
   * Stores the path as it is, so callers must pass a normalized one, and a limit that fits it.
   */
  setFileInfo(path: string, flags: uint, redline: uint): this {
    this._path = path;
    // Takes what follows the last separator: "/app/a.txt" gives "a.txt". Without a separator the
    // index is -1, and the whole path becomes the name.
    this._takeName(path.slice(path.lastIndexOf(File._separator) + 1));
    this._flags = flags;
    this._redline = redline;
    return this;
  }

  private _pathWithin(root: File): string {
    // Called without `useDotDot`, so a file that is not below the root gives null and ends in an
    // error instead of an address that climbs out.
    const path = root.getRelativePath(this);
    if (path === null) return Error.throwError(IllegalOperationError, File.kInvalidCallError);
    return `/${path.split("/").map(encodeURIComponent).join("/")}`;
  }

  private _requirePath(): string {
    return this._path ?? Error.throwError(IllegalOperationError, File.kInvalidCallError);
  }
}

function sandbox(folder: string, flags: uint): File {
  const path = File.normalizePath(folder);
  // The limit is measured on the normalized path, since later comparisons cut exactly that many
  // characters from paths in the same form.
  return new File().setFileInfo(path, flags, path.length);
}

/**
 * The `never` result lets the compiler treat `scheme` and `path` as present after the check in the
 * `url` setter.
 */
function refuseURL(): never {
  return Error.throwError(ArgumentError, File.kInvalidParamError);
}
