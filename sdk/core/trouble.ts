import { log } from "./log";
import { within } from "./within";

/** Takes what went wrong. Crash reports fill it when they are on; until then the log has it. */
export const trouble = {
  /** The scripts that the page has downloaded: errors may be theirs. */
  source: "unknown",
  send(_message: string, _stack: string): void {},
};

/** Tells of a failure that the game need not know of. Failures without a value are expected ones. */
export function report(reason: unknown): void {
  if (reason === undefined || reason === null) return;
  log.verbose(reason);
  const { message, stack } = reason instanceof Error ? reason : new Error(String(reason));
  trouble.send(message, stack ?? "");
}

/** Waits for a step that the game can do without: it may fail, or give no answer in time. */
export async function settled(
  time: number,
  step: () => Promise<unknown>,
  isBusy?: () => boolean,
): Promise<void> {
  await within(time, "A portal or an ad", step, isBusy).catch(report);
}
