/** Reflection comes with the page's second script and fills it; until then no class is known. */
export const reflectionHook: {
  /** The public variables and properties of an object's class that can be read. */
  readableNames(value: object): readonly string[];
} = { readableNames: () => [] };
