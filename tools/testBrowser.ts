import { type Browser, chromium } from "playwright";
import { findChromium, TEST_ARGS } from "./chromium.mjs";

let browser: Promise<Browser> | undefined;

/**
 * One for all files of tests that a process runs: starting it takes longer than most of them. It ends
 * with the process.
 */
export function testBrowser(args: readonly string[] = TEST_ARGS): Promise<Browser> {
  browser ??= chromium.launch({ executablePath: findChromium(), args: [...args] });
  return browser;
}

/** At the end of a file: its pages would go on beside the next one. */
export async function closePages(): Promise<void> {
  const contexts = (await browser)?.contexts() ?? [];
  await Promise.all(contexts.map((context) => context.close()));
}
