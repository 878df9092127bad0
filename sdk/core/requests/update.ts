import type { PublishingSDK } from "../../contract";
import { type PortalName, ServiceProvider } from "../portal";
import { limits, settings } from "../settings";
import { within } from "../within";

declare global {
  interface Window {
    /** Where a newer SDK leaves itself for the one that has loaded it. */
    __Varnok?: { cloneObj?: PublishingSDK };
  }
}

/** These portals run only what they have examined. */
const FIXED: readonly string[] = [ServiceProvider.FACEBOOK_INSTANT, ServiceProvider.MSN];

export const update = {
  /** The SDK that has taken over from this one. */
  newer: undefined as PublishingSDK | undefined,
};

/** The newer SDK that the settings name, if it is the one that they know by its hash. */
export async function loadNewerSdk(
  version: string,
  portal: PortalName,
): Promise<PublishingSDK | undefined> {
  const { script, integrity } = settings.update;
  if (!script || !integrity || FIXED.includes(portal)) return undefined;
  const address = script.replaceAll("[ver]", version);
  const withoutScheme = (url: string) => url.replace(/^https?:\/\//, "");
  const present = [...document.scripts].some(
    ({ src }) => withoutScheme(src) === withoutScheme(address),
  );
  if (present) return undefined;
  window.__Varnok = {};
  const element = document.createElement("script");
  // A copy that the browser has kept may be older than the hash.
  const src = `${address}?r=${Math.random()}`;
  Object.assign(element, { src, integrity, crossOrigin: "anonymous" });
  const loaded = new Promise((resolve, reject) => {
    element.onload = resolve;
    element.onerror = () => reject(new Error(`No newer SDK at ${address}`));
  });
  document.head.append(element);
  try {
    await within(limits.startStep, "The newer SDK", () => loaded);
    return window.__Varnok.cloneObj;
  } finally {
    element.remove();
    // A script that comes too late finds nobody who waits for it.
    window.__Varnok = undefined;
  }
}
