import type { NativeModule } from "./contract";

declare global {
  /** For scripts outside the bundle; typed code imports the binding below. */
  var ModuleCPP: NativeModule | undefined;
}

/** The running module; `startNative` must have resolved before the first use. */
export let ModuleCPP: NativeModule;

export function publishModule(module: NativeModule): void {
  ModuleCPP = module;
  globalThis.ModuleCPP = module;
}
