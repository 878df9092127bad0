import type { EventHandler } from "../contract";

type Handler = (...values: never[]) => void;

/** Calls the handlers of a name in the order in which they came; one that throws stops no other. */
export class EventEmitter {
  private readonly handlers = new Map<string, Handler[]>();

  on(name: string, handler: Handler): void {
    const list = this.handlers.get(name);
    if (list) list.push(handler);
    else this.handlers.set(name, [handler]);
  }

  emit(name: string, ...values: unknown[]): void {
    for (const handler of [...this.handlersOf(name)]) {
      try {
        handler(...(values as never[]));
      } catch {
        // A game's handler must not break the SDK, nor one handler the next.
      }
    }
  }

  handlersOf(name: string): readonly Handler[] {
    return this.handlers.get(name) ?? [];
  }

  clear(): void {
    this.handlers.clear();
  }
}

/** The SDK's own bus, on which games listen as well: its handlers get one list of values. */
class EventBus {
  private readonly emitter = new EventEmitter();

  on(name: string, handler: EventHandler): void {
    this.emitter.on(name, handler);
  }

  emit(name: string, ...values: unknown[]): void {
    this.emitter.emit(name, values);
  }

  handlersOf(name: string): readonly EventHandler[] {
    return this.emitter.handlersOf(name) as EventHandler[];
  }
}

export const bus = new EventBus();
