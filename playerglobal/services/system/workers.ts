/*
 * Gives programs that ask for threads the answers of a runtime without them: isSupported is false,
 * current is null, and asking for a worker or a channel yields null. The instance members exist so
 * that code written against these classes still finds them.
 */
import { EventDispatcher } from "../../events/EventDispatcher";
import { AS3Object } from "../../kernel/AS3Object";
import { abstractConstants } from "../../kernel/constants";
import type { int } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { strict } from "../../kernel/typeTests";
import { ByteArray } from "../../language/ByteArray";

/* Programs run on one thread: there are no workers, and nobody hears of any. */

export const WorkerState = abstractConstants("zovir.system::WorkerState", {
  NEW: "new",
  RUNNING: "running",
  TERMINATED: "terminated",
});

/**
 * Within this module the name hides the browser's own Worker, as MessageChannel below hides the
 * browser's channel.
 */
export class Worker extends EventDispatcher {
  static readonly isSupported: boolean = false;
  /**
   * A program has to look at isSupported or test for null first; reading a member straight off
   * current would throw.
   */
  static readonly current: Worker | null = null;
  readonly isPrimordial: boolean = false;
  readonly state: string | null = null;

  static {
    register(Worker, "zovir.system::Worker");
  }

  createMessageChannel(receiver: Worker | null): MessageChannel | null {
    // The receiver is checked although no channel follows, so a wrong type is still noticed.
    strict(receiver, Worker);
    return null;
  }

  start(): void {}
  setSharedProperty(_key: string, _value: unknown): void {}
  getSharedProperty(_key: string): unknown {
    return undefined;
  }
  terminate(): boolean {
    return false;
  }
  /**
   * Leaves out whatever the parent does at this point.
   */
  override __insertListener(): void {}
}

export class WorkerDomain extends AS3Object {
  static readonly isSupported: boolean = false;
  static readonly current: WorkerDomain | null = null;

  static {
    register(WorkerDomain, "zovir.system::WorkerDomain");
  }

  createWorker(swf: ByteArray | null, _giveAppPrivileges = false): Worker | null {
    strict(swf, ByteArray);
    return null;
  }
  /**
   * Gives null and not an empty list, so a caller must test it before looping.
   */
  listWorkers(): readonly Worker[] | null {
    return null;
  }
}

export const MessageChannelState = abstractConstants("zovir.system::MessageChannelState", {
  OPEN: "open",
  CLOSING: "closing",
  CLOSED: "closed",
});

export class MessageChannel extends EventDispatcher {
  readonly messageAvailable: boolean = false;
  readonly state: string | null = null;

  static {
    register(MessageChannel, "zovir.system::MessageChannel");
  }

  send(_message: unknown, _queueLimit: int = -1): void {}
  /**
   * Returns undefined at once, even when asked to wait for a message.
   */
  receive(_blockUntilReceived = false): unknown {
    return undefined;
  }
  close(): void {}
  override __insertListener(): void {}
  override toString(): string {
    return "[object MessageChannel]";
  }
}
