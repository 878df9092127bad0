import { ASMMemOwner } from "../../kernel/native/ASMMemOwner";
import { ModuleCPP } from "../../kernel/native/ModuleCPP";
import type { uint } from "../../kernel/numbers";
import type { ByteArray } from "../../language/ByteArray";

/** Gives the native decoder bytes to read; the caller frees them. 0 when there is no room. */
export function copyToHeap(bytes: ByteArray): uint {
  const address = ModuleCPP.CPPBuffer.getBuffer(bytes.length, ASMMemOwner.OWNER_VIDEO);
  if (address !== 0) ModuleCPP.HEAPU8.set(bytes.__bytes(), address);
  return address;
}
