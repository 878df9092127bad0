/*
 * Joins one file promise to the "drops" service, which gets callbacks for opening, closing, error
 * reports and the promise's properties. When an asynchronous promise is opened, a table of
 * handlers is subscribed to its data source and passes the source's events on to the service;
 * closing unsubscribes the same table. The source of the latest opening is kept in between,
 * because closing has no other way to find it.
 */
import type { ErrorEvent } from "../../events/ErrorEvent";
import type { Event } from "../../events/Event";
import type { HTTPStatusEvent } from "../../events/HTTPStatusEvent";
import { IEventDispatcher } from "../../events/IEventDispatcher";
import type { ProgressEvent } from "../../events/ProgressEvent";
import { AS3Object } from "../../kernel/AS3Object";
import { register } from "../../kernel/register";
import { is, strict } from "../../kernel/typeTests";
import type { IDataInput } from "../../language/IDataInput";
import { service } from "../services";
import { IFilePromise } from "./promises";

/** Hands a promise over to the desktop, which keeps it by itself. */
export class FilePromiseWrapper extends AS3Object {
  private readonly _filePromise: IFilePromise;
  /**
   * Adding and removing must use the same function objects, since a listener is only found again
   * by its identity; so the table is built once.
   */
  private readonly _handlers: readonly (readonly [string, (event: never) => void])[];
  private _dataSource: IDataInput | null = null;

  static {
    register(FilePromiseWrapper, "zovir.desktop::FilePromiseWrapper");
  }

  constructor(filePromise: IFilePromise) {
    super();
    this._filePromise = strict(filePromise, IFilePromise)!;
    const drops = service("drops");
    const tell = (event: Event): void => drops.onEvent(event.type);
    const count = (event: ProgressEvent): void => {
      drops.onProgress(event.bytesLoaded, event.bytesTotal);
    };
    const status = (event: HTTPStatusEvent): void => drops.onHTTPStatus(event.status, event);
    this._handlers = [
      ["open", tell],
      ["close", tell],
      ["complete", tell],
      ["progress", count],
      ["socketData", count],
      ["ioError", (event: ErrorEvent) => drops.onIOError(event.text, event.errorID, event)],
      [
        "securityError",
        (event: ErrorEvent) => drops.onSecurityError(event.text, event.errorID, event),
      ],
      ["httpStatus", status],
      ["httpResponseStatus", status],
    ];
    drops.init({
      open: () => this._open(),
      close: () => this._close(),
      reportError: (error) => this._filePromise.reportError(error),
      relativePath: () => this._filePromise.relativePath,
      isAsync: () => this._filePromise.isAsync,
    });
  }

  get filePromise(): IFilePromise {
    return this._filePromise;
  }

  private _open(): IDataInput | null {
    this._dataSource = this._filePromise.open();
    // A synchronous promise gets no listeners: its source goes back to the service as it is.
    if (this._filePromise.isAsync) {
      const source = strict(this._dataSource, IEventDispatcher);
      for (const [type, handler] of this._handlers) source?.addEventListener(type, handler);
    }
    return this._dataSource;
  }

  private _close(): void {
    const source = this._dataSource;
    if (this._filePromise.isAsync && is(source, IEventDispatcher)) {
      for (const [type, handler] of this._handlers) source.removeEventListener(type, handler);
    }
    // For an asynchronous source the handlers are gone by now, so events it sends while closing
    // are not passed on.
    this._filePromise.close();
  }
}
