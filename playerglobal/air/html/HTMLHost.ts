import { Rectangle } from "../../display/geometry/Rectangle";
import { AS3Object } from "../../kernel/AS3Object";
import { Error } from "../../kernel/errors/Error";
import { ArgumentError } from "../../kernel/errors/topLevel";
import type { uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { strict } from "../../kernel/typeTests";
import type { NativeWindow } from "../desktop/NativeWindow";
import { service, serviceOrNull } from "../services";
import type { HTMLLoader } from "./HTMLLoader";
import { HTMLWindowCreateOptions } from "./htmlRecords";

/** Does in the window what the scripts of a page ask for. Programs derive from it to say otherwise. */
export class HTMLHost extends AS3Object {
  static readonly kInvalidParamError: uint = 2004;

  /** Filled by the loader, which has hosts itself. */
  static _openRootWindow: typeof HTMLLoader.createRootWindow | null = null;

  private readonly _defaultBehaviors: boolean;
  private _htmlLoader: HTMLLoader | null = null;
  private _titlePrefix: string | null = null;

  static {
    register(HTMLHost, "zovir.html::HTMLHost");
  }

  constructor(defaultBehaviors = true) {
    super();
    this._defaultBehaviors = Boolean(defaultBehaviors);
  }

  get htmlLoader(): HTMLLoader | null {
    return this._htmlLoader;
  }

  /** A host serves one loader at a time. */
  setHTMLControl(loader: HTMLLoader | null): void {
    if (loader !== null && this._htmlLoader !== null) {
      Error.throwError(ArgumentError, HTMLHost.kInvalidParamError);
    }
    this._htmlLoader = loader;
  }

  get windowRect(): Rectangle | null {
    return this._openWindow?.bounds ?? null;
  }
  set windowRect(value: Rectangle | null) {
    const rect = strict(value, Rectangle);
    const window = this._openWindow;
    if (window) window.bounds = rect;
  }

  windowFocus(): void {
    this._openWindow?.activate();
  }

  windowBlur(): void {
    this._openWindow?.orderToBack();
  }

  windowClose(): void {
    this._openWindow?.close();
  }

  updateLocation(_location: string | null): void {}

  updateStatus(_status: string | null): void {}

  /** Pages from elsewhere say by the prefix who has opened them. */
  updateTitle(title: string | null): void {
    const window = this._openWindow;
    if (!window) return;
    const isOwn = this._htmlLoader?.location?.toLowerCase().startsWith("app:");
    window.title = isOwn ? String(title) : `${this._titlePrefix ?? ""}${title}`;
  }

  /** The new page gets the settings of this one. */
  createWindow(options: HTMLWindowCreateOptions | null): HTMLLoader | null {
    const wanted = strict(options, HTMLWindowCreateOptions)!;
    if (!this._defaultBehaviors) return null;
    const { x, y, width, height, scrollBarsVisible } = wanted;
    // Without it, a window would be open already when the rest fails.
    const html = service("html");
    const bounds = new Rectangle(x, y, width, height);
    const loader = HTMLHost._openRootWindow!(true, null, scrollBarsVisible, bounds);
    const own = this._htmlLoader;
    if (own) {
      loader.runtimeApplicationDomain = own.runtimeApplicationDomain;
      loader.paintsDefaultBackground = own.paintsDefaultBackground;
      loader.userAgent = own.userAgent;
      loader.manageCookies = own.manageCookies;
      loader.useCache = own.useCache;
      loader.cacheResponse = own.cacheResponse;
      if (Object.hasOwn(own, "idleTimeout")) loader.idleTimeout = own.idleTimeout;
      loader.authenticate = own.authenticate;
      html.joinPageGroup(own, loader);
    }
    const host = loader.htmlHost;
    if (host) {
      const title = this._window && `${this._window.title}: `;
      host._titlePrefix = this._titlePrefix || title;
      host.updateTitle("");
    }
    return loader;
  }

  private get _window(): NativeWindow | null {
    const stage = this._htmlLoader?.stage;
    return stage ? (serviceOrNull("windows")?.windowOf(stage) ?? null) : null;
  }

  /** Null also when the program wants no changes by pages. */
  private get _openWindow(): NativeWindow | null {
    const window = this._defaultBehaviors ? this._window : null;
    return window?.closed ? null : window;
  }
}
