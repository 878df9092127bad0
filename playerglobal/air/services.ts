import type { ErrorEvent } from "../events/ErrorEvent";
import type { HTTPStatusEvent } from "../events/HTTPStatusEvent";
import type { ByteArray } from "../language/ByteArray";
import type { IDataInput } from "../language/IDataInput";
import type { XML } from "../language/xml/XML";
import { fail } from "./stubs";

/** A file that is open for writing. */
export interface OpenFile {
  write(bytes: Uint8Array): void;
  close(): void;
}

/** Takes native paths. */
export interface FileSystem {
  exists(path: string): boolean;
  isDirectory(path: string): boolean;
  remove(path: string): void;
  open(path: string, mode: string): OpenFile;
}

/** Takes files from a program to where they are dropped. */
export interface DropService {
  init(promise: {
    open(): IDataInput | null;
    close(): void;
    reportError(error: ErrorEvent): void;
    relativePath(): string | null;
    isAsync(): boolean;
  }): void;
  onEvent(type: string): void;
  onProgress(loaded: number, total: number): void;
  onIOError(text: string | null, id: number, event: ErrorEvent): void;
  onSecurityError(text: string | null, id: number, event: ErrorEvent): void;
  onHTTPStatus(status: number, event: HTTPStatusEvent): void;
}

/** What the desktop knows of the program. */
export interface ApplicationHost {
  readonly path: string;
  readonly descriptor: XML | null;
  /** The desktop asks for the name of a file type, too. */
  readonly hasBundleIdentifier: boolean;
  exit(code: number): void;
  isDefault(path: string, extension: string, name: string): boolean;
  getDefault(extension: string): string | null;
  removeDefault(extension: string, name: string, contentType: string, icons: string[]): void;
}

/** Runs other programs, one for each `NativeProcess`. Arguments are a list: nobody has to quote them. */
export interface ProcessService {
  isExecutable(path: string): boolean;
  isRunning(process: object): boolean;
  start(process: object, path: string, args: readonly string[], folder: string): void;
  closeInput(process: object): void;
  exit(process: object, isForced: boolean): void;
}

/** Keeps bytes by name where other programs cannot read them. Each call answers 0 or an error code. */
export interface SecretStore {
  set(name: string, data: ByteArray, isStronglyBound: boolean): number;
  get(name: string, into: ByteArray): number;
  remove(name: string): number;
  reset(): number;
}

/** Puts a new version of the program in the place of this one. */
export interface UpdateService {
  readonly isSupported: boolean;
  /** The program was started by a debugger. */
  readonly isDebugged: boolean;
  launch(args: readonly string[]): boolean;
}

/** What a desktop would do for the classes of this room. A page has none of it; tests bring their own. */
interface Services {
  files: FileSystem;
  drops: DropService;
  application: ApplicationHost;
  processes: ProcessService;
  secrets: SecretStore;
  updates: UpdateService;
}

const available: Partial<Services> = {};

export function provideService<K extends keyof Services>(name: K, service?: Services[K]): void {
  available[name] = service;
}

export function service<K extends keyof Services>(name: K): Services[K] {
  return available[name] ?? fail(name);
}

/** For members that answer something without it. */
export function serviceOrNull<K extends keyof Services>(name: K): Services[K] | null {
  return available[name] ?? null;
}
