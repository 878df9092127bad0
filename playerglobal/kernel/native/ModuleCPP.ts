import type { NativeModule } from "./contract";

/** The running module; `startNative` must have resolved before the first use. */
export let ModuleCPP: NativeModule;

/** Scripts outside the bundle find the module as a global of the page. */
export function publishModule(module: NativeModule): void {
  ModuleCPP = module;
  Object.assign(globalThis, { ModuleCPP: module });
}
