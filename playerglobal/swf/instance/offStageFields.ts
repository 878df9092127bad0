/*
 * Lets the timeline of a clip lag behind: wrapFields swaps the fields for accessors that first
 * bring it up to date, and unwrapFields makes them plain again with the values from the map that
 * wrapFields returned.
 */
import { programFields } from "./programFields";
import type { TimelineClip } from "./withTimeline";

/** Has the clip catch up as soon as the program reads or writes one of its fields. */
export function wrapFields(clip: TimelineClip): Map<string, unknown> {
  const values = new Map<string, unknown>();
  for (const key of programFields(clip)) {
    values.set(key, Reflect.get(clip, key));
    Object.defineProperty(clip, key, {
      enumerable: true,
      configurable: true,
      get: () => {
        // This has to put the plain fields back, or the read below would call this getter again
        // without end.
        clip.__restoreTimeline();
        return Reflect.get(clip, key);
      },
      set: (value: unknown) => {
        clip.__restoreTimeline();
        Reflect.set(clip, key, value);
      },
    });
  }
  return values;
}

export function unwrapFields(clip: TimelineClip, values: ReadonlyMap<string, unknown>): void {
  for (const [key, value] of values) {
    Object.defineProperty(clip, key, {
      value,
      writable: true,
      enumerable: true,
      configurable: true,
    });
  }
}
