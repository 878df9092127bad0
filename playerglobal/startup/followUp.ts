import { type Delivery, endDelivery, nextDelivery } from "../kernel/deliveries";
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
    await bring(next);
    await constructAssets();
    endDelivery(next);
  }
  await parts.extras?.();
}

/** A connection that breaks off comes back some time. */
async function bring({ file }: Delivery): Promise<void> {
  for (let pause = FIRST_PAUSE; ; pause = Math.min(2 * pause, LONGEST_PAUSE)) {
    try {
      readBundle(await downloadBundle(file));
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
