/*
 * Exchanges zero-terminated texts over an inner Socket, which each connect makes anew. Connection
 * and failure events are passed on to its own listeners, while incoming bytes go through a
 * streaming decoder, are split at the zeros and leave as one data event per text. The decoder and
 * the unfinished rest belong to one connection. Before the first connect, send and close throw.
 */
import { DataEvent } from "../../events/DataEvent";
import { Event } from "../../events/Event";
import { EventDispatcher } from "../../events/EventDispatcher";
import { IOErrorEvent } from "../../events/IOErrorEvent";
import { ProgressEvent } from "../../events/ProgressEvent";
import { SecurityErrorEvent } from "../../events/SecurityErrorEvent";
import { Error } from "../../kernel/errors/Error";
import { type int, uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { ByteArray } from "../../language/ByteArray";
import { Socket } from "./Socket";

const PASSED_ON = [
  Event.CONNECT,
  Event.CLOSE,
  IOErrorEvent.IO_ERROR,
  SecurityErrorEvent.SECURITY_ERROR,
];

/** Exchanges texts, each with a zero byte behind it. */
export class XMLSocket extends EventDispatcher {
  private _socket: Socket | null = null;
  private _timeout = 20_000;
  private _decoder = new TextDecoder();
  /** The beginning of a text whose end has not come yet. */
  private _rest = "";

  static {
    register(XMLSocket, "zovir.net::XMLSocket");
  }

  constructor(host: string | null = null, port: int = 80) {
    super();
    if (host && port > 0) this.connect(host, port);
  }

  get connected(): boolean {
    return this._socket?.connected ?? false;
  }

  /** Milliseconds that a connection may take to open. */
  get timeout(): uint {
    return this._timeout;
  }
  set timeout(value: uint) {
    this._timeout = uint(value);
    // Socket reads the limit when it begins to open, so a wait already under way keeps its old
    // one.
    if (this._socket) this._socket.timeout = this._timeout;
  }

  connect(host: string, port: int): void {
    if (this._socket) this.close();
    const socket = new Socket();
    this._socket = socket;
    this._decoder = new TextDecoder();
    this._rest = "";
    socket.timeout = this._timeout;
    for (const type of PASSED_ON) socket.addEventListener(type, this.dispatchEvent);
    socket.addEventListener(ProgressEvent.SOCKET_DATA, () => this._read(socket));
    socket.connect(host, port);
  }

  send(value: unknown): void {
    const socket = this._required();
    // Text and zero gather in one buffer, so the flush sends them as a single message.
    socket.writeUTFBytes(String(value));
    socket.writeByte(0);
    socket.flush();
  }

  close(): void {
    const socket = this._required();
    // This also tells a running _read to stop between two texts.
    socket.removeEventListeners();
    socket.close();
  }

  /** Servers cut and merge texts as they like, within letters, too. */
  private _read(socket: Socket): void {
    const bytes = new ByteArray();
    socket.readBytes(bytes);
    const [first, ...more] = this._decoder.decode(bytes.__bytes(), { stream: true }).split("\0");
    const texts = [this._rest + first, ...more];
    // With the rest "x", the piece "ab\0c" gives "xab" and "c", and "c" is kept. This happens
    // before the listeners run, so that a connect from one of them is not overwritten.
    this._rest = texts.pop()!;
    for (const text of texts) {
      // A listener may have ended the connection, or begun another.
      if (!socket.hasEventListener(ProgressEvent.SOCKET_DATA)) return;
      this.dispatchEvent(new DataEvent(DataEvent.DATA, false, false, text));
    }
  }

  private _required(): Socket {
    return this._socket ?? Error.throwError(Error, 2002);
  }
}
