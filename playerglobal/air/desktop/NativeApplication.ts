/*
 * Ties a program to the desktop around it: how it was started, how long the user has been away,
 * and which files it opens by default. Listeners on the global object note input and network
 * changes from the moment the single instance is made. The host's start events are kept and
 * repeated to listeners that come later. A timer watches for absence while there are listeners for
 * it. Questions about files combine the descriptor with the `application` service.
 */
import type { Event as AnyEvent } from "../../events/Event";
import { Event } from "../../events/Event";
import { EventDispatcher } from "../../events/EventDispatcher";
import { Timer } from "../../events/Timer";
import { constants } from "../../kernel/constants";
import { lazy } from "../../kernel/definitions";
import { Error } from "../../kernel/errors/Error";
import { ArgumentError } from "../../kernel/errors/topLevel";
import { type int, int as toInt } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import type { XML } from "../../language/xml/XML";
import { Capabilities } from "../../services/Capabilities";
import { BrowserInvokeEvent, InvokeEvent } from "../events";
import { service, serviceOrNull } from "../services";

export const InvokeEventReason = constants("zovir.desktop::InvokeEventReason", {
  LOGIN: "login",
  NOTIFICATION: "notification",
  OPEN_URL: "openUrl",
  STANDARD: "standard",
});

const kInvalidParamError = 2004;
/** While the user is away, in milliseconds. */
const IDLE_CHECK = 500;
/**
 * Any of these counts as a sign that the user is there.
 */
const INPUTS = ["pointerdown", "pointermove", "keydown", "wheel", "touchstart"];
/**
 * From small to large, which sets the order of the addresses in `getKnownExtensionIcons`.
 */
const ICONS = ["image16x16", "image32x32", "image48x48", "image128x128"];

export const SystemIdleMode = constants("zovir.desktop::SystemIdleMode", {
  NORMAL: "normal",
  KEEP_AWAKE: "keepAwake",
});

/** The program as the desktop sees it. There is one. */
export class NativeApplication extends EventDispatcher {
  idleThreshold: int = 300;

  /**
   * Events stay here after they were repeated, since yet another listener may come.
   */
  private readonly _queuedEvents: AnyEvent[] = [];
  private _lastInput = performance.now();
  private _presenceTimer: Timer | null = null;
  private _presenceListeners = 0;
  /**
   * What listeners were last told, so that they hear of changes only and not of each check.
   */
  private _isUserIdle = false;

  static {
    register(NativeApplication, "zovir.desktop::NativeApplication");
  }

  constructor() {
    super();
    const note = (): void => {
      this._lastInput = performance.now();
    };
    for (const type of INPUTS) {
      // The global object may have no events outside a page, hence the `?.`. Capturing notes input
      // even if a handler further down stops it, and `passive` promises not to cancel it.
      globalThis.addEventListener?.(type, note, { capture: true, passive: true });
    }
    const tell = (): unknown => this.dispatchEvent(new Event(Event.NETWORK_CHANGE));
    for (const type of ["online", "offline"]) globalThis.addEventListener?.(type, tell);
  }

  static get nativeApplication(): NativeApplication {
    return lazy(NativeApplication, "nativeApplication", () => new NativeApplication());
  }

  static get supportsDefaultApplication(): boolean {
    return serviceOrNull("application") !== null;
  }

  get runtimeVersion(): string {
    return Capabilities.version.replace(/^\D*/, "").replaceAll(",", ".");
  }

  get applicationDescriptor(): XML | null {
    return serviceOrNull("application")?.descriptor ?? null;
  }

  /** In seconds. */
  get timeSinceLastUserInput(): number {
    return (performance.now() - this._lastInput) / 1000;
  }

  exit(code: int = 0): void {
    service("application").exit(toInt(code));
  }

  /** For the host: the program was started, or called again. Listeners that come later hear of it, too. */
  _invoke(event: AnyEvent): void {
    // Kept before it is dispatched, so a listener that is added during the dispatch finds this
    // event in the queue too.
    this._queuedEvents.push(event);
    this.dispatchEvent(event);
  }

  override addEventListener<E extends AnyEvent = AnyEvent>(
    type: string,
    listener: (event: E) => unknown,
    useCapture = false,
    priority: int = 0,
    useWeakReference = false,
  ): void {
    super.addEventListener(type, listener, useCapture, priority, useWeakReference);
    if (type === InvokeEvent.INVOKE || type === BrowserInvokeEvent.BROWSER_INVOKE) {
      this._repeatFor(type, listener as (event: never) => unknown, useCapture);
    } else if (type === Event.USER_IDLE) {
      // Only the first listener starts the timer; later ones share it.
      if (this._presenceListeners++ === 0) this._watchPresence();
    }
  }

  override removeEventListener<E extends AnyEvent = AnyEvent>(
    type: string,
    listener: (event: E) => unknown,
    useCapture = false,
  ): void {
    if (type === Event.USER_IDLE && this._presenceListeners > 0) {
      // The last listener to go ends the watch. The field is cleared as well, because
      // `_checkPresence` reads it to see whether the watch goes on.
      if (--this._presenceListeners === 0) {
        this._presenceTimer?.stop();
        this._presenceTimer = null;
      }
    }
    super.removeEventListener(type, listener, useCapture);
  }

  isSetAsDefaultApplication(extension: string): boolean {
    const host = serviceOrNull("application");
    // Without a descriptor the answer is false. `_fileType` would throw in that case, so this has
    // to come first.
    if (!host?.descriptor) return false;
    const known = String(extension).toLowerCase();
    // Throws for an extension that the descriptor does not list, even where the type is not used
    // afterwards.
    const type = this._fileType(known);
    if (host.hasBundleIdentifier) return host.isDefault(host.path, known, textOf(type, "name"));
    // Elsewhere the program is the default if its own path is the one registered, whatever the
    // case of the letters. No registered path gives false.
    return host.path.toLocaleLowerCase() === host.getDefault(known)?.toLocaleLowerCase();
  }

  removeAsDefaultApplication(extension: string): void {
    // Leaves the defaults alone if they belong to another program.
    if (!this.isSetAsDefaultApplication(extension)) return;
    const known = String(extension).toLowerCase();
    const type = this._fileType(known);
    const [name, contentType] = [textOf(type, "name"), textOf(type, "contentType")];
    service("application").removeDefault(
      known,
      name,
      contentType,
      this.getKnownExtensionIcons(known),
    );
  }

  /** Their addresses, from the smallest on; empty for a size that there is none of. */
  getKnownExtensionIcons(extension: string): string[] {
    // The extension has to be in lower case, as `_fileType` compares it as it stands.
    const icons = this._fileType(extension).child("icon");
    return ICONS.map((name) => icons.child(name).toString());
  }

  /** What the descriptor says of a kind of files. The program's own package is none. */
  private _fileType(extension: string): XML {
    const types = this.applicationDescriptor?.child("fileTypes").children() ?? [];
    for (const type of types) {
      // The descriptor's spelling is lowered, but the argument is not. "air" matches nothing and
      // so ends in the error below, like an unknown extension or a missing descriptor.
      if (extension !== "air" && textOf(type, "extension").toLowerCase() === extension) return type;
    }
    return Error.throwError(ArgumentError, kInvalidParamError);
  }

  /** Gives a new listener, and nobody else, the events that came before it. */
  private _repeatFor(type: string, listener: (event: never) => unknown, useCapture: boolean): void {
    // The copy is needed because the listener is already registered: an event that comes before
    // the timer fires reaches it the usual way, and would be heard twice if it were in this list.
    const events = [...this._queuedEvents];
    // Fires once, after the code that added the listener has finished.
    const timer = new Timer(0, 1);
    timer.addEventListener("timer", () => {
      // A dispatcher with this one listener keeps the others from hearing the events again. Events
      // of another type in the list find no listener there.
      const own = new EventDispatcher(this);
      own.addEventListener(type, listener, useCapture);
      for (const event of events) own.dispatchEvent(event);
    });
    timer.start();
  }

  private _watchPresence(): void {
    // The first check comes after the full threshold, with the default 300 after 300000
    // milliseconds.
    const timer = new Timer(1000 * this.idleThreshold);
    timer.addEventListener("timer", () => this._checkPresence());
    timer.start();
    this._presenceTimer = timer;
  }

  /** The next check comes when the user may have been away for long enough. */
  private _checkPresence(): void {
    // With a threshold of 300 and the last input 100 seconds ago, 200000 milliseconds are left.
    // Once the user is away the value is not used, and a check every 500 milliseconds notices the
    // return soon. The delay is at least 1, even if less than a millisecond is left.
    const left = toInt(1000 * (this.idleThreshold - this.timeSinceLastUserInput));
    const isIdle = this.timeSinceLastUserInput >= this.idleThreshold;
    if (isIdle !== this._isUserIdle) {
      this._isUserIdle = isIdle;
      this.dispatchEvent(new Event(isIdle ? Event.USER_IDLE : Event.USER_PRESENT));
    }
    // A listener may have ended the watch.
    if (this._presenceTimer) this._presenceTimer.delay = isIdle ? IDLE_CHECK : Math.max(left, 1);
  }
}

/**
 * The text of a child element, used to read single values from the descriptor.
 */
function textOf(element: XML, name: string): string {
  return element.child(name).toString();
}
