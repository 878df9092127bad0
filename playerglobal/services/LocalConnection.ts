/*
 * Lets programs that use local connections run on without one: `connect`, `send` and `close` do
 * nothing. Only the domain is worked out, once, from the address of the page.
 */
import { EventDispatcher } from "../events/EventDispatcher";
import { register } from "../kernel/register";
import { getHostName } from "../kernel/utils/url";

/** Answers like a connection to other programs on the device, and connects nothing. */
export class LocalConnection extends EventDispatcher {
  client!: object | null;
  isPerUser!: boolean;
  _domain!: string | null;

  static {
    // Defaults go on the prototype, where an instance finds them until it has a value of its own.
    const fields = LocalConnection.prototype;
    fields.client = null;
    fields.isPerUser = false;
    fields._domain = null;
    register(LocalConnection, "zovir.net::LocalConnection");
  }

  constructor() {
    super();
    this._domain = getHostName(location.href);
  }

  static get isSupported(): boolean {
    return false;
  }

  get domain(): string | null {
    return this._domain;
  }

  allowDomain(..._domains: readonly string[]): void {}

  allowInsecureDomain(..._domains: readonly string[]): void {}

  close(): void {}

  connect(_connectionName: string): void {}

  send(_connectionName: string, _methodName: string, ..._args: readonly unknown[]): void {}
}
