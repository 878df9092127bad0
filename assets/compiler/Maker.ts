import { type ChildProcess, fork } from "node:child_process";
import { fileURLToPath } from "node:url";

/** All files of the page, or the libraries of these names. */
export type Order =
  | { readonly folder: string; readonly isDraft: boolean }
  | { readonly libraries: readonly string[] };

const SCRIPT = fileURLToPath(new URL("makerProcess.mjs", import.meta.url));
const ROOT = fileURLToPath(new URL("../..", import.meta.url));
/** Most of what it makes is gone at once: with more room for that, it cleans up less often. */
const OPTIONS = ["--max-semi-space-size=64"];

/** A process that makes libraries from drawings and modules as they are when it is asked. */
export class Maker {
  private _process: ChildProcess | null = null;

  /** Throws what is wrong with the sources. */
  async make(order: Order): Promise<void> {
    const isFirst = this._process === null;
    this._process ??= fork(SCRIPT, {
      cwd: ROOT,
      execArgv: OPTIONS,
      stdio: ["ignore", "inherit", "inherit", "ipc"],
    });
    const fault = await answerOf(this._process, order);
    if (fault === "") return;
    if (fault !== null) throw Object.assign(new Error(fault), { stack: fault });
    // The process ends when it is of no more use, but never before its first answer.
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
    const answer = (fault: string | null): void => {
      maker.off("exit", end);
      maker.off("message", answer);
      // The maker ends with this process, which does not wait for it.
      maker.unref();
      maker.channel?.unref();
      resolve(fault);
    };
    const end = (): void => answer(null);
    maker.once("exit", end);
    maker.once("message", answer);
    if (!maker.connected) {
      end();
      return;
    }
    maker.ref();
    maker.channel?.ref();
    maker.send(order);
  });
}
