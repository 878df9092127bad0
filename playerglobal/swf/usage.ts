import { registeredNameOf } from "../kernel/definitions";
import type { SWF } from "./SWF";

/** The files in use, by their uid; the SWF registry keeps it. */
export const registeredSWFs = new Map<number, SWF>();

/** How often a file is in use, by its uid. While it is, an unloaded file stays registered. */
export const swfUsage = new Map<number, number>();

/** Classes of a loaded file are registered under its hash, as in "__0123…cdef.a::B". */
const ownClass = /^(__.{32})(?:\.|::)/;

/** Adds a use, takes one away, or with 0 forgets them all. */
export function countSWFUse(uid: number, delta: number): void {
  const uses = swfUsage.get(uid) ?? 0;
  if (delta > 0) swfUsage.set(uid, uses + 1);
  else if (uses > 0) swfUsage.set(uid, delta === 0 ? 0 : uses - 1);
}

/** Classes of the runtime and of the program belong to no file and are not counted. */
export function countSWFUseByClass(cls: unknown, delta: number): void {
  const hash = ownClass.exec(registeredNameOf(cls) ?? "")?.[1];
  if (hash === undefined) return;
  for (const [uid, swf] of registeredSWFs) if (swf.getHash() === hash) countSWFUse(uid, delta);
}

interface SWFUser {
  readonly _swf?: { readonly uid?: number } | null;
  readonly __swfInstanceUID?: number;
  readonly __data?: { readonly uid?: number } | null;
}

/** Counts the file of a loader, of an application domain or of a timeline; else that of its class. */
export function countSWFUseByInstance(object: object, delta: number): void {
  const { _swf, __swfInstanceUID, __data } = object as SWFUser;
  const uid = _swf?.uid ?? __swfInstanceUID ?? __data?.uid;
  if (uid === undefined) countSWFUseByClass(object.constructor, delta);
  else if (uid >= 0) countSWFUse(uid, delta);
}
