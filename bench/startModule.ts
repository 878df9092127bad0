import wasm from "../native/built/codecs.wasm?url";
import type { CodecExports } from "../playerglobal/kernel/native/core";
import { publishModule } from "../playerglobal/kernel/native/ModuleCPP";
import { NativeCodecs } from "../playerglobal/kernel/native/NativeCodecs";

/** The codec module, for a page without an address to load it from. */
export async function startModule(): Promise<NativeCodecs> {
  const compiled = await WebAssembly.compileStreaming(fetch(wasm));
  const module = await NativeCodecs.start(async (imports) => {
    const instance = await WebAssembly.instantiate(compiled, imports);
    return instance.exports as unknown as CodecExports;
  });
  publishModule(module);
  return module;
}
