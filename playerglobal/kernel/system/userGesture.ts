import { device } from "./device";

/** Phones allow sound and the like only after the user has touched the page. */
export const userGesture = { wasGesture: !device.mobile };

if (device.mobile) {
  globalThis.addEventListener?.("mousedown", () => (userGesture.wasGesture = true), { once: true });
}
