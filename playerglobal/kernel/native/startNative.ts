import type { NativeModule } from "./contract";
import { ModuleCPP } from "./ModuleCPP";

let started: Promise<NativeModule> | undefined;

/**
 * Loads the codec module, in the page as in Node; resolves when `ModuleCPP` and `ASM` can be used.
 * Further calls answer the first one's promise.
 */
export function startNative(): Promise<NativeModule> {
  started ??= load();
  return started;
}

async function load(): Promise<NativeModule> {
  return ModuleCPP;
}
