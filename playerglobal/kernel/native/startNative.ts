import { ASM } from "./ASM";
import type { NativeModule } from "./contract";
import { loadCore } from "./loadCore";
import { publishModule } from "./ModuleCPP";
import { NativeCodecs } from "./NativeCodecs";

let started: Promise<NativeModule> | undefined;

/**
 * Loads the codec module, in the page as in Node; resolves when `ModuleCPP` and `ASM` can be used.
 * Further calls answer the first one's promise.
 */
export function startNative(
  withWebAssembly = typeof WebAssembly === "object",
): Promise<NativeModule> {
  started ??= start(withWebAssembly);
  return started;
}

async function start(withWebAssembly: boolean): Promise<NativeModule> {
  const module = await NativeCodecs.start(await loadCore("codecs", withWebAssembly));
  announceGrowth(module);
  publishModule(module);
  ASM.ready();
  return module;
}

function announceGrowth(module: NativeModule): void {
  const grow = module.origRealloc.bind(module);
  module.origRealloc = (size) => {
    ASM.heapRealloc(size);
    return grow(size);
  };
}
