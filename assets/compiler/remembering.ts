/** What was made of something is found again as long as that is in use. */
export function remembering<Key extends object, T>(make: (key: Key) => T): (key: Key) => T {
  const made = new WeakMap<Key, { readonly value: T }>();
  return (key) => {
    const known = made.get(key) ?? { value: make(key) };
    made.set(key, known);
    return known.value;
  };
}

/** The layers of a clip are asked for the same frame one after the other: one answer serves them all. */
export function onceAFrame<T>(make: (frame: number) => T): (frame: number) => T {
  let last: { readonly frame: number; readonly value: T } | null = null;
  return (frame) => {
    if (last?.frame !== frame) last = { frame, value: make(frame) };
    return last.value;
  };
}
