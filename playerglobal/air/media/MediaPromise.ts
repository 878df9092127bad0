import type { ErrorEvent } from "../../events/ErrorEvent";
import type { Event } from "../../events/Event";
import { EventDispatcher } from "../../events/EventDispatcher";
import { IEventDispatcher } from "../../events/IEventDispatcher";
import { IOErrorEvent } from "../../events/IOErrorEvent";
import { register } from "../../kernel/register";
import { is, strict } from "../../kernel/typeTests";
import type { IDataInput } from "../../language/IDataInput";
import { answer } from "../../language/rare/stubs";
import { File, FileMode } from "../files/File";
import { FileStream } from "../files/FileStream";
import { IFilePromise } from "../files/promises";

/** What a device's camera delivers. */
interface MediaInput extends IDataInput {
  open(): void;
  close(): void;
}

const RELAYED = ["complete", "progress", "ioError", "close"];

/**
 * A picture or film that a device has taken, and that is yet to be read.
 *
 * [Event(name="complete", type="zovir.events.Event")]
 * [Event(name="progress", type="zovir.events.ProgressEvent")]
 * [Event(name="ioError", type="zovir.events.IOErrorEvent")]
 * [Event(name="close", type="zovir.events.Event")]
 */
export class MediaPromise extends EventDispatcher implements IFilePromise {
  declare readonly mediaType: string;
  declare readonly relativePath: string;
  private _stream: MediaInput | FileStream | null = null;

  static {
    register(MediaPromise, "zovir.media::MediaPromise", { implements: [IFilePromise] });
    answer(MediaPromise.prototype, { reads: { mediaType: undefined, relativePath: undefined } });
  }

  get isAsync(): boolean {
    return true;
  }

  get file(): File | null {
    const address = this._getURI();
    return address ? new File(address) : null;
  }

  /** Its events are those of the promise, too. */
  open(): IDataInput | null {
    const { file } = this;
    if (file) {
      const stream = new FileStream();
      this._listen(stream);
      stream.openAsync(file, FileMode.READ);
      return stream;
    }
    const input = this._getMediaStream();
    if (input === null) return null;
    this._listen(input);
    input.open();
    return input;
  }

  close(): void {
    this._stream?.close();
  }

  reportError(event: ErrorEvent): void {
    this.dispatchEvent(event);
  }

  // For devices that have a camera for programs.

  protected _getURI(): string | null {
    return null;
  }

  protected _getMediaStream(): MediaInput | null {
    return null;
  }

  private _listen(stream: MediaInput | FileStream): void {
    this._stream = stream;
    const source = strict(stream, IEventDispatcher)!;
    const relay = (event: Event): void => {
      if (is(event, IOErrorEvent)) this.reportError(event);
      else this.dispatchEvent(event);
      if (event.type !== "close") return;
      for (const type of RELAYED) source.removeEventListener(type, relay);
    };
    for (const type of RELAYED) source.addEventListener(type, relay);
  }
}
