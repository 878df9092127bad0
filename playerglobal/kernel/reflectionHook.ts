/** Reflection comes with the page's second script and fills it; until then no class is known. */
export const reflectionHook: {
  /** The public variables and properties of an object's class that can be read. */
  readableNames(value: object): readonly string[];
  /** The type that an object's class declares for a field, or null. */
  fieldType(owner: object, field: string): string | null;
} = { readableNames: () => [], fieldType: () => null };
