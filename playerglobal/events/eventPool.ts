import type { Event } from "./Event";

/** Clean step of the event pools: a waiting event keeps no object of its last dispatch alive. */
export function cleanEvent(event: Event): void {
  event._base = null;
  event._target = null;
  event._currentTarget = null;
}
