/*
 * Imitates a connection that never opens. `connect` ignores its arguments and schedules an error
 * event, and the getters about a live connection answer false or null. `call` uses none of the
 * responder's callbacks, so the event is the only sign of failure.
 */
import { EventDispatcher } from "../events/EventDispatcher";
import { IOErrorEvent } from "../events/IOErrorEvent";
import { setTimeout } from "../events/timing";
import { register } from "../kernel/register";
import { strict } from "../kernel/typeTests";
import { ObjectEncoding } from "./ObjectEncoding";
import { Responder } from "./Responder";

/** There are no servers of this kind: every attempt to connect fails, one frame later. */
export class NetConnection extends EventDispatcher {
  static defaultObjectEncoding: number = ObjectEncoding.AMF3;

  client!: object | null;
  httpIdleTimeout!: number;
  maxPeerConnections!: number;
  objectEncoding!: number;
  proxyType!: string;

  static {
    // `objectEncoding` is left out on purpose: a value here would satisfy the `??=` in the
    // constructor, and `defaultObjectEncoding` would never be used.
    const fields = NetConnection.prototype;
    fields.client = null;
    fields.httpIdleTimeout = 0;
    fields.maxPeerConnections = 8;
    fields.proxyType = "none";
    register(NetConnection, "zovir.net::NetConnection");
  }

  constructor() {
    super();
    // Takes the default of this moment; changing the static later does not touch connections
    // already made.
    this.objectEncoding ??= NetConnection.defaultObjectEncoding;
    this.client = this;
  }

  get connected(): boolean {
    return false;
  }

  get connectedProxyType(): string | null {
    return null;
  }

  get farID(): string | null {
    return null;
  }

  get farNonce(): string | null {
    return null;
  }

  get nearID(): string | null {
    return null;
  }

  get nearNonce(): string | null {
    return null;
  }

  get protocol(): string | null {
    return null;
  }

  get uri(): string | null {
    return null;
  }

  get unconnectedPeerStreams(): unknown[] | null {
    return null;
  }

  get usingTLS(): boolean {
    return false;
  }

  addHeader(_operation: string, _mustUnderstand = false, _param: unknown = null): void {}

  call(_command: string, responder: Responder | null, ..._args: readonly unknown[]): void {
    strict(responder, Responder);
  }

  close(): void {}

  connect(_command: string | null, ..._args: readonly unknown[]): void {
    // The delay lets listeners added right after `connect` still hear the event.
    setTimeout(() => this.dispatchEvent(new IOErrorEvent(IOErrorEvent.IO_ERROR)), 0);
  }
}
