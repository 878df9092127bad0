import { endDelivery, nextDelivery } from "../kernel/deliveries";
import { logError } from "../kernel/log";
import { e2e } from "../kernel/thrown";
import { downloadBundle, readBundle } from "./bundle";
import { constructAssets } from "./constructAssets";
import { parts } from "./parts";

/** In seconds. */
const FIRST_PAUSE = 1;
const LONGEST_PAUSE = 30;

/** Brings the files that follow start-up, one after the other, once the first picture is to be seen. */
export async function followUp(): Promise<void> {
  await nextPicture();
  await nextPicture();
  for (let next = nextDelivery(); next !== undefined; next = nextDelivery()) {
    const { file } = next;
    await insist(async () => readBundle(await downloadBundle(file)));
    await constructAssets();
    endDelivery(next);
  }
  if (parts.extras) await insist(parts.extras);
}

/** A connection that breaks off comes back some time. */
async function insist(load: () => Promise<void>): Promise<void> {
  for (let pause = FIRST_PAUSE; ; pause = Math.min(2 * pause, LONGEST_PAUSE)) {
    try {
      await load();
      return;
    } catch (thrown) {
      logError(e2e(thrown).getStackTrace());
    }
    await new Promise((end) => setTimeout(end, 1000 * pause));
  }
}

function nextPicture(): Promise<unknown> {
  return new Promise(requestAnimationFrame);
}
