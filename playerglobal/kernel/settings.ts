/** Switches of the whole runtime, which the page may change. */
export const settings = {
  /** Hides stack traces from players and keeps the lines about embedded files out of the log. */
  release: true,
  /** Shows the full text of a fatal error in a release too. */
  debug: false,
  /** The player's own debug mode; the stage reads and sets it. */
  magicDebug: false,
  /** First part of the keys of saved data; start-up sets it. */
  projectName: null as string | null,
};
