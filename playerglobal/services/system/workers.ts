import { EventDispatcher } from "../../events/EventDispatcher";
import { AS3Object } from "../../kernel/AS3Object";
import { abstractConstants } from "../../kernel/constants";
import { register } from "../../kernel/register";
import { strict } from "../../kernel/typeTests";
import { ByteArray } from "../../language/ByteArray";
import { answer } from "../../language/rare/stubs";

/* Programs run on one thread: there are no workers, and nobody hears of any. */

const ignored = { addEventListener: undefined, removeEventListener: undefined };

export const WorkerState = abstractConstants("zovir.system::WorkerState", {
  NEW: "new",
  RUNNING: "running",
  TERMINATED: "terminated",
});

export class Worker extends EventDispatcher {
  static {
    register(Worker, "zovir.system::Worker");
    answer(Worker, { reads: { isSupported: false, current: null } });
    answer(Worker.prototype, {
      reads: { isPrimordial: false, state: null },
      returns: {
        ...ignored,
        start: undefined,
        setSharedProperty: undefined,
        getSharedProperty: undefined,
        terminate: false,
      },
    });
  }

  createMessageChannel(receiver: Worker | null): null {
    strict(receiver, Worker);
    return null;
  }
}

export class WorkerDomain extends AS3Object {
  static {
    register(WorkerDomain, "zovir.system::WorkerDomain");
    answer(WorkerDomain, { reads: { isSupported: false, current: null } });
    answer(WorkerDomain.prototype, { returns: { listWorkers: null } });
  }

  createWorker(swf: ByteArray | null, _giveAppPrivileges = false): null {
    strict(swf, ByteArray);
    return null;
  }
}

export const MessageChannelState = abstractConstants("zovir.system::MessageChannelState", {
  OPEN: "open",
  CLOSING: "closing",
  CLOSED: "closed",
});

export class MessageChannel extends EventDispatcher {
  static {
    register(MessageChannel, "zovir.system::MessageChannel");
    answer(MessageChannel.prototype, {
      reads: { messageAvailable: false, state: null },
      returns: {
        ...ignored,
        send: undefined,
        receive: undefined,
        close: undefined,
        toString: "[object MessageChannel]",
      },
    });
  }
}
