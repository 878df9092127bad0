import { VAST_ROWS } from "../ads/networks/vastRows";
import { settings } from "../core/settings";

/** The publisher has an account of his own at every network, with all that its tag asks for. */
export function openAccounts(): void {
  const { accounts } = settings.ads;
  for (const [network, row] of Object.entries(VAST_ROWS)) {
    accounts[network] ??= {};
    for (const [, name] of JSON.stringify(row).matchAll(/\{(\w+)\}/g)) {
      accounts[network][name] ||= "";
    }
  }
  for (const account of Object.values(accounts)) {
    for (const name in account) account[name] ||= "own";
  }
}
