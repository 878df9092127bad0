import type { ErrorEvent } from "../events/ErrorEvent";
import type { HTTPStatusEvent } from "../events/HTTPStatusEvent";
import type { IDataInput } from "../language/IDataInput";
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

/** What a desktop would do for the classes of this room. A page has none of it; tests bring their own. */
interface Services {
  files: FileSystem;
  drops: DropService;
}

const available: Partial<Services> = {};

export function provideService<K extends keyof Services>(name: K, service?: Services[K]): void {
  available[name] = service;
}

export function service<K extends keyof Services>(name: K): Services[K] {
  return available[name] ?? fail(name);
}
