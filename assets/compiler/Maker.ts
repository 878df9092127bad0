import { type ChildProcess, fork } from "node:child_process";
import { fileURLToPath } from "node:url";

/** All files of the page, or the libraries of these names. */
export type Order = { readonly folder: string } | { readonly libraries: readonly string[] };

const SCRIPT = fileURLToPath(new URL("makerProcess.mjs", import.meta.url));
const ROOT = fileURLToPath(new URL("../..", import.meta.url));

/** A process that makes libraries from drawings and modules as they are when it is asked. */
export class Maker {
  private _process: ChildProcess | null = null;

  constructor(private readonly _isQuiet = false) {}

  /** Throws what is wrong with the sources. */
  async make(order: Order): Promise<void> {
    const isFirst = this._process === null;
    this._process ??= fork(SCRIPT, {
      cwd: ROOT,
      execArgv: [],
      stdio: ["ignore", this._isQuiet ? "ignore" : "inherit", "inherit", "ipc"],
    });
    const fault = await answerOf(this._process, order);
    if (fault === "") return;
    if (fault !== null) throw Object.assign(new Error(fault), { stack: fault });
    // It ends when it is of no more use, but never before its first answer.
    this._process = null;
    if (isFirst) throw new Error("The compiler of the libraries has ended without a word.");
    await this.make(order);
  }

  end(): void {
    this._process?.disconnect();
    this._process = null;
  }
}

/** Null when it has ended instead. */
function answerOf(maker: ChildProcess, order: Order): Promise<string | null> {
  return new Promise((resolve) => {
    const end = (): void => resolve(null);
    maker.once("exit", end);
    maker.once("message", (fault: string) => {
      maker.off("exit", end);
      resolve(fault);
    });
    if (maker.connected) maker.send(order);
    else end();
  });
}
