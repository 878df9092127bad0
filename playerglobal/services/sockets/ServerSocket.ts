/*
 * Gives programs the members of a listening socket, whose getters and methods do nothing but call
 * fail with their own name.
 */
import { EventDispatcher } from "../../events/EventDispatcher";
import type { int } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { fail } from "../../language/rare/stubs";

/** A page cannot wait for connections. */
export class ServerSocket extends EventDispatcher {
  /**
   * Declared without a value, so it reads as undefined, which counts as false in a condition.
   */
  static readonly isSupported?: boolean;
  readonly localAddress?: string;
  readonly localPort?: int;

  static {
    register(ServerSocket, "zovir.net::ServerSocket");
  }

  get listening(): boolean {
    return fail("listening");
  }

  get bound(): boolean {
    return fail("bound");
  }

  bind(_localPort: int = 0, _localAddress = "0.0.0.0"): void {
    fail("bind");
  }

  listen(_backlog: int = 0): void {
    fail("listen");
  }

  close(): void {
    fail("close");
  }
}
