import { bus } from "../emitter";
import { SdkEvent } from "../events";
import { inPhoneShell } from "../phoneShell";
import { limits, settings } from "../settings";
import { RequestLoader } from "./request";

const TRIES = 3;
const PAUSE = 1000;

/** Loads scripts at once; each runs as it comes. `sizes` help where the server tells none. */
export async function downloadScripts(
  addresses: readonly string[],
  sizes: readonly number[],
  run: (script: string) => void,
): Promise<void> {
  const foreign = addresses.find((address) => !isTrusted(address));
  if (foreign !== undefined) throw new Error(`Scripts do not come from ${foreign}`);
  // An app's own files answer to script elements only.
  if (inPhoneShell()) await Promise.all(addresses.map(addScript));
  else await Promise.all(addresses.map((address, i) => download(address, sizes[i]).then(run)));
  bus.emit(SdkEvent.COMPLETE);
}

function isTrusted(address: string): boolean {
  const { origin } = new URL(address, location.href);
  return origin === location.origin || settings.scriptOrigins.includes(origin);
}

export function addScript(address: string): Promise<void> {
  const script = document.createElement("script");
  return new Promise<void>((resolve, reject) => {
    script.onload = () => resolve();
    script.onerror = () => reject(new Error(`The script ${address} does not load`));
    script.src = address;
    document.head.append(script);
  }).finally(() => script.remove());
}

/** A server that refuses is asked again; without a network there is no use in it. */
function download(url: string, size: number, tries = TRIES): Promise<string> {
  return new Promise((resolve, reject) => {
    const loader = new RequestLoader();
    const fail = () => reject(new Error(`The script ${url} does not load`));
    loader.on(SdkEvent.PROGRESS, (loaded: number, total: number) => {
      const whole = total > 0 ? total : size;
      if (whole > 0) bus.emit(SdkEvent.PROGRESS, loaded, whole);
      else bus.emit(SdkEvent.COMPLETE);
    });
    loader.on(SdkEvent.COMPLETE, () => {
      bus.emit(SdkEvent.PROGRESS, 100, 100);
      resolve(loader.data as string);
    });
    loader.on(SdkEvent.ERROR, () => {
      if (tries === 1) fail();
      else setTimeout(() => download(url, size, tries - 1).then(resolve, reject), PAUSE);
    });
    loader.on(SdkEvent.ERROR_SECURITY, fail);
    loader.load({ url, contentType: "text/javascript", timeLimit: limits.download });
    bus.emit(SdkEvent.LOADING_STARTED);
  });
}

/** Runs a script as if it were the page's own. */
export function runScript(script: string): void {
  const element = document.createElement("script");
  element.text = script;
  document.head.append(element);
  element.remove();
}
