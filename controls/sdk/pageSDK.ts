import { Stage } from "zovir/display";
import { logError } from "zovir/model";
import { Capabilities } from "zovir/system";
import type { PublishingSDK } from "../../sdk/contract";

type Question<T> = (sdk: PublishingSDK) => T;

/** Undefined until somebody asks for it. */
let bound: PublishingSDK | null | undefined;

/**
 * The SDK on the page, or null. It is looked for once, at the first question: one that comes later
 * is not used.
 */
export function pageSDK(): PublishingSDK | null {
  if (bound === undefined) bindSDK(window.Varnok);
  return bound!;
}

export function bindSDK(found: unknown): void {
  bound = typeof found === "object" ? (found as PublishingSDK | null) : null;
  // Its log follows the runtime's debug mode.
  ask((sdk) => sdk.setDevelop(Capabilities.isDebugger, Capabilities.isDebugger), null);
  placeRoot();
}

/** The SDK shows its own things in the element that holds the stage. */
export function placeRoot(): void {
  const body = Stage.sCurrent?.__getBodyInternal();
  if (body) ask((sdk) => sdk.setRoot(body), null);
}

/** The SDK's answer, or the given one when there is no SDK or when it fails. */
export function ask<T, D>(question: Question<T>, otherwise: D): T | D {
  const sdk = pageSDK();
  if (sdk === null) return otherwise;
  try {
    return question(sdk);
  } catch (error) {
    logError(`The publishing SDK failed: ${error}`);
    return otherwise;
  }
}

/** The same for texts. What is no text counts as none. */
export function askText(question: Question<unknown>, otherwise: string): string | null {
  const answer = ask(question, otherwise);
  return typeof answer === "string" ? answer : null;
}
