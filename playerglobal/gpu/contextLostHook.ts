import type { WContext3D } from "./WContext3D";

/**
 * Told when the browser takes a device's GPU context away. It never comes back: the stage shows
 * a screen with a button that reloads the page. While the slot is empty the loss is an error.
 */
export const contextLostHook: { current: ((device: WContext3D) => void) | null } = {
  current: null,
};
