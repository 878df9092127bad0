import type { Point } from "../display/geometry/Point";
import type { Rectangle } from "../display/geometry/Rectangle";
import type { Stage } from "../display/Stage";
import type { ErrorEvent } from "../events/ErrorEvent";
import type { HTTPStatusEvent } from "../events/HTTPStatusEvent";
import type { IEventDispatcher } from "../events/IEventDispatcher";
import type { ByteArray } from "../language/ByteArray";
import type { IDataInput } from "../language/IDataInput";
import { fail } from "../language/rare/stubs";
import type { XML } from "../language/xml/XML";
import type { BitmapData } from "../render/bitmap/BitmapData";
import type { Responder } from "../services/Responder";
import type { URLRequest } from "../services/URLRequest";
import type { URLRequestHeader } from "../services/URLRequestHeader";
import type { NativeWindow } from "./desktop/NativeWindow";
import type { HTMLLoader } from "./html/HTMLLoader";
import type { JSClipboard } from "./html/JSClipboard";

/** Places are counted in bytes. */
export interface OpenFile {
  read(): Uint8Array;
  write(bytes: Uint8Array, position: number): void;
  truncate(length: number): void;
  close(): void;
}

/** Takes native paths. */
export interface FileSystem {
  exists(path: string): boolean;
  isDirectory(path: string): boolean;
  remove(path: string): void;
  /** Fails when there is nothing to read; in mode "write", an earlier file is emptied. */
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

/** Runs the statements of a database; who asks is handed over with each call. */
export interface DatabaseEngine {
  isConnected(connection: object): boolean;
  isInTransaction(connection: object): boolean;
  open(connection: object, isAsync: boolean, ...options: readonly unknown[]): void;
  attach(connection: object, ...options: readonly unknown[]): void;
  begin(connection: object, sql: string, responder: Responder | null): void;
  loadSchema(connection: object, ...options: readonly unknown[]): void;
  /** Whether the connection is to tell of changed rows: once for each listener. */
  watchUpdates(connection: object, isWatched: boolean): void;

  isExecuting(statement: object): boolean;
  isComplete(sql: string): boolean;
  execute(
    statement: object,
    sql: string,
    parameters: object,
    isNew: boolean,
    prefetch: number,
    responder: Responder | null,
  ): void;
  next(statement: object, prefetch: number, responder: Responder | null): void;
  cancel(statement: object): void;
  getResult(statement: object): object | null;
}

/** One digest. Numbers other than 0 tell of a mismatch; `takeError` answers the last failure once. */
export interface Digest {
  update(bytes: ByteArray | null): number;
  updateWithString(text: string): number;
  finish(expected: string): number;
  takeError(): string | null;
}

/** Checks signatures for one `CryptContext`, which it tells "complete" or "error" when it is done. */
export interface Verifier {
  VerifySigASync(signature: string, signedData: string, ignoresTime: boolean): void;
  VerifySigSync(signature: string, signedData: string, ignoresTime: boolean): void;
  setSignerCert(certificate: string): unknown;
  setSignerCertDN(name: string): unknown;
  addChainBuildingCertBase64(certificate: string, isTrusted: boolean): void;
  addChainBuildingCertRaw(certificate: ByteArray, isTrusted: boolean): void;
  addTimestampingRootRaw(certificate: ByteArray): void;
  addCRLRevEvidenceBase64(list: string): void;
  addCRLRevEvidenceRaw(list: ByteArray): void;
  verifyTimestamp(token: string, data: string, ignoresTime: boolean): void;
  HasValidVerifySession(): boolean;
  getDataTBVStatus(): number;
  getIDStatus(): number;
  getOverallStatus(): number;
  useSystemTrustStore(isUsed: boolean): void;
  getUseSystemTrustStore(): boolean;
  setRevCheckSetting(setting: string): void;
  getRevCheckSetting(): string;
  setTimestampRevCheckSetting(setting: string): void;
  getTimestampRevCheckSetting(): string;
  useCodeSigningValidationRules(): void;
  getSignerTrustFlags(): number;
  getSignerExtendedKeyUsages(): unknown[];
  getPublicKey(certificate: string): ByteArray;
  getSignerIDSummary(format: number): string;
  getIDSummaryFromSigChain(format: number): string;
  readonly signerCN: string;
  readonly signerDN: string;
  readonly signerValidEnd: number;
  readonly verificationTime: number;
}

export interface SignatureService {
  createDigest(): Digest;
  createVerifier(context: IEventDispatcher): Verifier;
  /** The canonical form of an element's text, or null. */
  canonicalize(xml: string): string | null;
}

/** Shows windows, and knows which ones are in front. */
export interface WindowSystem {
  /** A minimized window takes its new place only when it has told of its change. */
  readonly restoresLater: boolean;
  /** All windows that can be seen, from the front to the back. */
  readonly order: readonly NativeWindow[];
  create(window: NativeWindow, options: object): void;
  stageOf(window: NativeWindow): Stage | null;
  windowOf(stage: Stage): NativeWindow | null;
  close(window: NativeWindow): void;
  show(window: NativeWindow, isVisible: boolean): void;
  activate(window: NativeWindow): void;
  setState(window: NativeWindow, state: string): void;
  setBounds(window: NativeWindow, bounds: Rectangle): void;
  toFront(window: NativeWindow): void;
  toBack(window: NativeWindow): void;
  /** Directly in front of the other one, or behind it; answers whether that worked. */
  place(window: NativeWindow, isInFront: boolean, other: NativeWindow): boolean;
}

/** A separator has no title; an item with a menu of its own cannot be chosen. */
export interface HTMLMenuItem {
  readonly title: string;
  readonly separator: boolean;
  readonly enabled: boolean;
  readonly subMenu?: readonly HTMLMenuItem[];
  readonly select: () => void;
}

/**
 * A web page. Places are whole pixels, of the page and of the screen; flags are those of the keys
 * Shift, Control, Alt and Command. Input is answered with whether the page has used it.
 */
export interface HTMLPage {
  /** The global object of its scripts. */
  readonly window: object | null;
  loadString(html: string): void;
  resize(width: number, height: number): void;
  paint(pixels: BitmapData, rect: Rectangle): void;
  setIsRootContent(): void;
  requestFocus(): void;
  toScreen(place: Point): Point;
  focusIn(direction: string): void;
  focusOut(): void;
  /** "copy", "cut", "paste" or "selectAll". */
  command(type: string): void;
  textInput(text: string): void;
  contextMenu(...place: Place): readonly HTMLMenuItem[];
  mouseMove(...input: [...Place, ...Flags, isDown: boolean]): boolean;
  /** The pointer is elsewhere, or over something that covers the page. */
  mouseOut(): void;
  mouseWheel(...input: [...Place, deltaX: number, deltaY: number, ...Flags]): boolean;
  mouseDown(...input: [...Place, button: number, count: number, ...Flags]): boolean;
  mouseUp(...input: [...Place, button: number, count: number, ...Flags]): boolean;
  keyDown(...input: [charCode: number, keyCode: number, ...Flags, isRepeat: boolean]): boolean;
  keyUp(...input: [charCode: number, keyCode: number, ...Flags]): boolean;
  /** The event's type, and the data of the transfer; in the end, what became of it. */
  drag(type: string, ...input: [...Place, ...Flags, data: JSClipboard | string | null]): void;
}
type Place = [x: number, y: number, screenX: number, screenY: number];
type Flags = [shift: boolean, control: boolean, alt: boolean, command: boolean];

/** The list of options that belongs to a control of a page. */
export interface PopupClient {
  itemClicked(index: number): void;
  closed(): void;
  /** Without windows, the list lies over the stage. */
  showOverStage(list: HTMLLoader): void;
  hide(list: HTMLLoader): void;
}

/** Waits for one resource that a page has asked for. */
export interface ResourceClient {
  readonly isSynchronous: boolean;
  readonly canLoadDataURL: boolean;
  init(cancel: () => void, start: () => void): void;
  /** Answers the request that is to follow, or null. */
  receivedRedirect(
    request: URLRequest,
    status: number,
    headers: readonly URLRequestHeader[],
    location: string,
  ): URLRequest | null;
  receivedResponse(status: number, headers: readonly URLRequestHeader[], url: string): void;
  receivedData(data: ByteArray): void;
  /** As it stands in the address. */
  receivedDataOfURL(data: ByteArray, isBase64: boolean): void;
  receivedAllData(): void;
  didFail(url: string): void;
  release(isFinished: boolean): void;
  trace(text: string): void;
}

/** What the stand-in for an object of a page's scripts tells about each step. */
export interface ScriptOutcome {
  throwJSError(error: unknown): never;
  throwJSOperationFailed(): never;
  throwJSObjectDead(): never;
  operationComplete(): void;
}

/** Reaches the objects of a page's scripts, each by its stand-in. */
export interface ScriptBridge {
  init(object: object, outcome: ScriptOutcome): void;
  get(object: object, name: string): unknown;
  set(object: object, name: string, value: unknown): void;
  apply(method: object, target: unknown, args: readonly unknown[]): unknown;
  updateDocuments(): void;
}

export interface HTMLEngine {
  createPage(loader: HTMLLoader): HTMLPage;
  createPopupClient(owner: HTMLLoader): PopupClient;
  createResourceClient(loader: HTMLLoader | null): ResourceClient;
  readonly scripts: ScriptBridge;
  /** The scripts of both may reach each other. */
  joinPageGroup(opener: HTMLLoader, opened: HTMLLoader): void;
}

/** What a desktop would do for the classes of this room. A page has none of it; tests bring their own. */
interface Services {
  files: FileSystem;
  drops: DropService;
  application: ApplicationHost;
  processes: ProcessService;
  secrets: SecretStore;
  updates: UpdateService;
  databases: DatabaseEngine;
  signatures: SignatureService;
  windows: WindowSystem;
  html: HTMLEngine;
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
