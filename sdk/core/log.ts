/**
 * Prints styled lines to the browser console through one shared `log` object. `info` and `verbose`
 * wait for their own switches, while errors and the banner do not. All of them end in `print`,
 * which decides whether this SDK may write at all.
 */
const BANNER = "color: white; font-size: x-large; background-color: gray; padding: 20px";
const INFO = "color: gray; font-style: italic; padding: 5px";
const ERROR = "color: red; font-size: x-medium; background-color: pink; padding: 5px";
const VERBOSE = "color: blue; font-size: x-medium; background-color: lightblue; padding: 5px";

/** The console of a page belongs to one SDK: its global one, or the newer one that replaces it. */
class Log {
  logEnabled = false;
  verboseEnabled = false;
  noRemote = false;
  /** Whether this SDK is the page's global one. */
  isGlobal: () => boolean = () => true;

  banner(version: string): void {
    this.print(`♕ Varnok SDK ${version} ♕`, BANNER);
  }

  /**
   * An arrow function held in a field keeps its `this` when it is passed on as a callback.
   */
  readonly info = (...values: unknown[]): void => {
    if (this.logEnabled) this.print(values.map(asText).join(" "), INFO);
  };

  error(value: unknown): void {
    this.print(reasonOf(value), ERROR);
  }

  verbose(value: unknown): void {
    if (this.verboseEnabled) this.print(reasonOf(value), VERBOSE);
  }

  private print(text: unknown, style: string): void {
    // Silence needs all three: `window.Varnok` exists, `isGlobal` says no, and `noRemote` is off.
    if (!window.Varnok || this.isGlobal() || this.noRemote) console.log(`%c${text}`, style);
  }
}

function asText(value: unknown): string {
  if (typeof value !== "object" || value === null) return String(value);
  try {
    return JSON.stringify(value);
  } catch {
    // A cycle or a BigInt inside the value makes `JSON.stringify` throw.
    return String(value);
  }
}

function reasonOf(value: unknown): unknown {
  if (typeof value !== "object" || value === null) return value;
  const { stack, message } = value as Partial<Error>;
  // The stack tells where an error arose, so the message is used only when there is none.
  return stack ?? message;
}

export const log = new Log();
