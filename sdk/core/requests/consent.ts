import { settings } from "../settings";

let waiting: (() => void)[] = [];
let given = false;

/** Runs what tells players apart once they have agreed to it, or never. */
export function afterConsent(action: () => void): void {
  if (hasConsent()) action();
  else waiting.push(action);
}

export const hasConsent = (): boolean => given || settings.consentGiven;

export function giveConsent(): void {
  given = true;
  for (const action of waiting) action();
  waiting = [];
}
