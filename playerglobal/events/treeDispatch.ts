import type { Event } from "./Event";
import { type EventDispatcher, giveScratch, runListeners, takeScratch } from "./EventDispatcher";
import { EventPhase } from "./EventPhase";

/**
 * A dispatcher whose events also pass the objects that contain it. The walk reads plain fields:
 * its objects are of many classes, where a getter would cost several times as much.
 */
export interface TreeDispatcher extends EventDispatcher {
  readonly __internal: {
    readonly __parent: TreeDispatcher | null;
    /** The parent being left, while the object is removed. */
    readonly __disposableParent: TreeDispatcher | null;
  };
}

/**
 * Sends an event down from the root to the target and, if it bubbles, up again. The way down is
 * fixed before any listener runs; the way up follows the parents as they are then.
 *
 * Answers false when a listener on the way down or at the target stopped the event or threw.
 */
export function dispatchThroughTree(target: TreeDispatcher, event: Event): boolean {
  event.__identity();
  if (!capture(target, event)) return false;
  if (stopsAt(target, target, event, EventPhase.AT_TARGET)) return false;
  if (event._bubbles) bubble(target, event);
  return true;
}

function capture(target: TreeDispatcher, event: Event): boolean {
  const path = takeScratch<TreeDispatcher>();
  let depth = 0;
  for (let at = parentOf(target); at !== null; at = parentOf(at)) path[depth++] = at;
  let stopped = false;
  while (depth > 0) {
    const ancestor = path[--depth] as TreeDispatcher;
    path[depth] = null;
    if (!stopped) stopped = stopsAt(ancestor, target, event, EventPhase.CAPTURING_PHASE);
  }
  giveScratch(path);
  return !stopped;
}

function bubble(target: TreeDispatcher, event: Event): void {
  let at = parentOf(target);
  while (at !== null && !stopsAt(at, target, event, EventPhase.BUBBLING_PHASE)) {
    at = parentOf(at);
  }
}

function stopsAt(
  current: TreeDispatcher,
  target: TreeDispatcher,
  event: Event,
  phase: number,
): boolean {
  const list = current._eventListeners?.get(event._type);
  if (list === undefined) return false;
  event._eventPhase = phase;
  event._target = target;
  event._currentTarget = current;
  return runListeners(list, event);
}

function parentOf(object: TreeDispatcher): TreeDispatcher | null {
  const { __parent, __disposableParent } = object.__internal;
  return __parent ?? __disposableParent;
}
