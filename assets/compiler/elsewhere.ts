import { execFile } from "node:child_process";
import { fileURLToPath } from "node:url";
import { promisify } from "node:util";
import { Refusal } from "./Refusal";
import { ASSETS } from "./sources";

const run = promisify(execFile);

/**
 * Runs a script of the compiler in a process of its own, which sees drawings and modules as they are
 * now. Answers what it has printed; its faults are thrown here.
 */
export async function runElsewhere(script: string, ...args: readonly string[]): Promise<string> {
  const file = fileURLToPath(new URL(`compiler/${script}`, ASSETS));
  try {
    const cwd = fileURLToPath(new URL("..", ASSETS));
    const { stdout } = await run(process.execPath, ["--import", "tsx", file, ...args], { cwd });
    return stdout;
  } catch (error) {
    // It has said where; the way through this process would only hide it.
    const message = (error as { stderr: string }).stderr.trim();
    throw Object.assign(new Error(message), { stack: message });
  }
}

/** For such a script: says what is wrong, without a trace when it is something in a source. */
export async function tellingFaults(work: () => Promise<void>): Promise<void> {
  try {
    await work();
  } catch (error) {
    const { message, stack } = error as Error;
    console.error(error instanceof Refusal ? message : stack);
    process.exitCode = 1;
  }
}
