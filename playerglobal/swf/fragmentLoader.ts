/**
 * Loads the script with the classes of one library, by its id. While it is null, the classes of all
 * libraries are taken to be present.
 */
export const fragmentLoader: { current: ((id: string) => Promise<unknown>) | null } = {
  current: null,
};
