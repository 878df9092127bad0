import { ObjectPool } from "../kernel/ObjectPool";
import { register } from "../kernel/register";
import type { WeakKey } from "../kernel/weakKeys";

/**
 * One registration. The display list's broadcast lists use the same record, with a display object
 * in the place of the function.
 */
export class Listener {
  /** The listener itself, or its weak key when `useWeakReference` is set. */
  listener: object | null = null;
  useCapture = false;
  priority = 0;
  useWeakReference = false;

  static readonly __pool = new ObjectPool(() => new Listener());

  static {
    register(Listener, "zovir.__native.events::Listener", { plain: true });
  }

  /** Null once a weakly held listener has been collected. */
  getListener(): object | null {
    if (!this.useWeakReference) return this.listener;
    return (this.listener as WeakKey).deref() ?? null;
  }

  __setTo(
    listener: object | null,
    useCapture: boolean,
    priority: number,
    useWeakReference: boolean,
  ): this {
    this.listener = listener;
    this.useCapture = useCapture;
    this.priority = priority;
    this.useWeakReference = useWeakReference;
    return this;
  }

  __identity(): this {
    return this.__setTo(null, false, 0, false);
  }
}

/** Higher priorities come first, equal ones in order of registration. */
export function insertListener(
  list: Listener[],
  held: object,
  useCapture: boolean,
  priority: number,
  isWeak: boolean,
): void {
  const record = Listener.__pool.get().__setTo(held, useCapture, priority, isWeak);
  const index = list.findIndex((other) => other.priority < priority);
  if (index < 0) list.push(record);
  else list.splice(index, 0, record);
}

export function dropListener(list: Listener[], index: number): void {
  const [record] = list.splice(index, 1);
  Listener.__pool.release(record.__identity());
}
