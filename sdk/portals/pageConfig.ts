import { requestBytes } from "../core/requests/request";
import { limits } from "../core/settings";

/** A file that a portal's edition of the game has beside its page. */
export async function pageConfig(name: string): Promise<Record<string, string>> {
  const bytes = await requestBytes({ url: name, timeLimit: limits.startStep });
  return JSON.parse(new TextDecoder().decode(bytes));
}
