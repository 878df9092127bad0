import { Event } from "../../events/Event";
import { IOErrorEvent } from "../../events/IOErrorEvent";
import { ProgressEvent } from "../../events/ProgressEvent";
import { type NetworkObject, stageHook } from "../../events/stageHook";
import { clearTimeout, setTimeout } from "../../events/timing";
import { scheduler } from "../../kernel/async";
import { Error } from "../../kernel/errors/Error";
import { IOError } from "../../kernel/errors/IOError";
import { ArgumentError, RangeError, SecurityError } from "../../kernel/errors/topLevel";
import { int, type uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { ByteArray } from "../../language/ByteArray";
import { Endian } from "../../language/Endian";
import { ByteStream } from "../streams/ByteStream";

const LARGEST_PORT = 65534;
const LONGEST_TEXT = 65535;
/** A host as programs write it: with or without a scheme, in brackets or not, and a path. */
const HOST = /^(?:.*?:\/\/)?\[?([a-z\d.:-]+)\]?\/?(.*)$/i;

/**
 * Exchanges bytes with a server that speaks the WebSocket protocol. Each flush is one binary message;
 * what arrives is one stream of bytes, whatever messages it came in.
 */
export class Socket extends ByteStream implements NetworkObject {
  /** Milliseconds that a connection may take to open; 0 sets no limit. */
  timeout = 20_000;
  private _socket: WebSocket | null = null;
  private _timer = 0;
  private readonly _output = new ByteArray();

  static {
    register(Socket, "zovir.net::Socket");
  }

  constructor(host: string | null = null, port: int = 0) {
    super();
    if (host && port > 0) this.connect(host, port);
  }

  get connected(): boolean {
    return this._socket?.readyState === WebSocket.OPEN;
  }

  get bytesPending(): uint {
    return this._output.length;
  }

  override get endian(): string {
    return super.endian;
  }
  override set endian(value: string) {
    super.endian = value;
    this._output.endian = value;
  }

  override get objectEncoding(): uint {
    return super.objectEncoding;
  }
  override set objectEncoding(value: uint) {
    super.objectEncoding = value;
    this._output.objectEncoding = value;
  }

  /** Ends an earlier connection; what was not sent or read of it is dropped. */
  connect(host: string, port: int): void {
    const number = int(port);
    if (number <= 0 || number > LARGEST_PORT) Error.throwError(SecurityError, 2003);
    this.close();
    this._data.clear();
    this._output.clear();
    this.endian = Endian.BIG_ENDIAN;
    this._open(new WebSocket(this._addressOf(String(host), number)));
  }

  /** No event follows. */
  close(): void {
    if (this._socket) this._end(this._socket);
    this._socket = null;
  }

  /** Sends what was written since the last flush. */
  flush(): void {
    const socket = this._required();
    if (this._output.length === 0) return;
    // A closed connection would take the bytes and lose them without a word.
    if (socket.readyState !== WebSocket.OPEN) Error.throwError(IOError, 2002);
    socket.send(this._output.__bytes().slice());
    this._output.clear();
  }

  override writeUTF(value: string): void {
    this._required();
    if (String(value).length > LONGEST_TEXT) {
      throw new RangeError("The length is larger than 65535.");
    }
    super.writeUTF(value);
  }

  /** Programs may leave it to the frame to send what they have written. */
  __onNetworkPhase(): void {
    if (this.connected) this.flush();
  }

  protected get _scheme(): string {
    return globalThis.location?.protocol === "https:" ? "wss" : "ws";
  }

  private _addressOf(text: string, port: int): string {
    const [, host, path] = HOST.exec(text) ?? Error.throwError(ArgumentError, 2004);
    return `${this._scheme}://${host.includes(":") ? `[${host}]` : host}:${port}/${path}`;
  }

  private _open(socket: WebSocket): void {
    this._socket = socket;
    socket.binaryType = "arraybuffer";
    const giveUp = (): void => {
      this._end(socket);
      this._tellFailure(socket);
    };
    socket.onopen = () => {
      clearTimeout(this._timer);
      socket.onerror = () => this._tellFailure(socket);
      // A connection that never opened fails and does not close.
      socket.onclose = () => {
        this._end(socket);
        this._tell(new Event(Event.CLOSE));
      };
      this._tell(new Event(Event.CONNECT));
    };
    socket.onmessage = ({ data }) => this._receive(data);
    socket.onerror = giveUp;
    if (this.timeout > 0) this._timer = setTimeout(giveUp, this.timeout);
    stageHook.current?.addNetworkObject(this);
  }

  private _receive(message: ArrayBuffer | string): void {
    const data = this._data;
    if (data.bytesAvailable === 0) data.clear();
    const { position } = data;
    data.position = data.length;
    if (typeof message === "string") data.writeUTFBytes(message);
    else data.__writeRaw(new Uint8Array(message));
    data.position = position;
    const { bytesAvailable } = data;
    if (bytesAvailable === 0) return;
    this._tell(new ProgressEvent(ProgressEvent.SOCKET_DATA, false, false, bytesAvailable, 0));
  }

  private _tellFailure(socket: WebSocket): void {
    const text = `There is no connection to ${socket.url}.`;
    this._tell(new IOErrorEvent(IOErrorEvent.IO_ERROR, false, false, text));
  }

  private _end(socket: WebSocket): void {
    clearTimeout(this._timer);
    stageHook.current?.removeNetworkObject(this);
    socket.onopen = socket.onmessage = socket.onerror = socket.onclose = null;
    socket.close();
  }

  /** What is left to tell of a connection is dropped when the program ends it. */
  private _tell(event: Event): void {
    const socket = this._socket;
    scheduler.handler(() => this._socket === socket && this.dispatchEvent(event))();
  }

  protected override _write(step: (output: ByteArray) => void): void {
    this._required();
    step(this._output);
  }

  private _required(): WebSocket {
    if (this._socket) return this._socket;
    throw new IOError("An I/O error occurred on the socket, or the socket is not open.");
  }
}
