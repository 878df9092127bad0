import type { SWF } from "./SWF";

/** The files in use, by their uid; the SWF registry keeps it. */
export const registeredSWFs = new Map<number, SWF>();

/** How many objects use a file, by its uid. While any does, an unloaded file stays registered. */
export const swfUsage = new Map<number, number>();

export function countSWFUse(uid: number, delta: 1 | -1): void {
  const uses = swfUsage.get(uid) ?? 0;
  if (delta > 0 || uses > 0) swfUsage.set(uid, uses + delta);
}
