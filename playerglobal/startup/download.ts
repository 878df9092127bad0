import { TOLD_TO_PLAYERS } from "../kernel/errorScreen";
import { Error } from "../kernel/errors/Error";
import { logError } from "../kernel/log";
import { e2e } from "../kernel/thrown";

const ADVICE = "The game could not be loaded. Please check the connection and open it again.";

/** Waits for a part of the program; if it does not come, the player can see to that. */
export async function arrivalOf<T>(download: Promise<T>): Promise<T> {
  try {
    return await download;
  } catch (thrown) {
    logError(e2e(thrown).getStackTrace());
    throw new Error(ADVICE, TOLD_TO_PLAYERS);
  }
}
