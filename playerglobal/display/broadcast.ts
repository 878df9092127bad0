import { Event } from "../events/Event";
import { EventDispatcher, giveScratch, takeScratch } from "../events/EventDispatcher";
import { dropListener, insertListener, type Listener } from "../events/Listener";
import { type WeakStorage, WeakToken } from "../kernel/weakKeys";
import type { DisplayObject } from "./DisplayObject";

/** By type: who listens for events that go to every object, whether on the display list or not. */
export const broadcastLists: ReadonlyMap<string, Listener[]> = new Map(
  [
    Event.ACTIVATE,
    Event.DEACTIVATE,
    Event.ENTER_FRAME,
    Event.EXIT_FRAME,
    Event.FRAME_CONSTRUCTED,
    Event.RENDER,
  ].map((type) => [type, []]),
);

/** Sends an event to all who listen for its type now. */
export function broadcast(event: Event): void {
  const list = broadcastLists.get(event._type);
  if (list === undefined || list.length === 0) return;
  const targets = takeScratch<DisplayObject>();
  let count = 0;
  for (let i = 0; i < list.length; i++) {
    const target = list[i].getListener();
    if (target !== null) targets[count++] = target as DisplayObject;
  }
  for (let i = 0; i < count; i++) {
    const target = targets[i]!;
    targets[i] = null;
    target.__dispatch(event);
  }
  giveScratch(targets);
}

/** Ends the entries of objects that nobody holds any more. */
const storage: WeakStorage = {
  __finalizeToken({ weakKey }) {
    for (const list of broadcastLists.values()) {
      const index = list.findIndex((record) => record.listener === weakKey);
      if (index >= 0) dropListener(list, index);
    }
  },
};
const token = new WeakToken(storage);

/** An object stands in a list once. Held weakly by its first listener, it is held by the next. */
export function joinBroadcast(
  type: string,
  object: DisplayObject,
  useCapture: boolean,
  priority: number,
  useWeakReference: boolean,
): void {
  const list = broadcastLists.get(type);
  if (list === undefined) return;
  const index = EventDispatcher.__indexOfListener__custom(list, object);
  if (index >= 0) {
    if (useWeakReference || !list[index].useWeakReference) return;
    dropListener(list, index);
  }
  const isWeak = useWeakReference && EventDispatcher.__weakKeys;
  const held = isWeak ? token.createWeakKey(object) : object;
  insertListener(list, held, useCapture, priority, isWeak);
}

export function leaveBroadcast(type: string, object: DisplayObject): void {
  const list = broadcastLists.get(type);
  if (list === undefined) return;
  const index = EventDispatcher.__indexOfListener__custom(list, object);
  if (index >= 0) dropListener(list, index);
}
