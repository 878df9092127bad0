import { settings } from "../core/settings";

/** The publisher has an account at every network that needs one of its own. */
export function openAccounts(): void {
  for (const account of Object.values(settings.ads.accounts)) {
    for (const name in account) account[name] ||= "own";
  }
}
