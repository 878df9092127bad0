import { decodeBase64 } from "../base64";
import { Error } from "../errors/Error";
import type { CoreExports, CoreImports, CreateCore } from "./core";

/** Globals that the built scripts set; they are loaded only where they are needed. */
interface BuiltScripts {
  /** The module as text, for pages that may not fetch. */
  codecsBase64?: string;
  /** The module without WebAssembly. */
  createPlainCodecs?: (imports: CoreImports) => CoreExports;
}
const built = globalThis as BuiltScripts;

/** The built files lie at the same place below the page's script and below the checkout. */
const FOLDER = import.meta.url.replace(/(playerglobal\/kernel\/native\/)?[^/]*$/, "native/built/");

export const createWasmCore: CreateCore = async (imports) => {
  const { instance } = await instantiate(imports);
  return instance.exports as unknown as CoreExports;
};

/** For web views without WebAssembly. */
export const createPlainCore: CreateCore = async (imports) => {
  await runScript("codecs.plain.js");
  if (!built.createPlainCodecs) throw new Error("codecs.plain.js has no codecs");
  return built.createPlainCodecs(imports);
};

async function instantiate(
  imports: WebAssembly.Imports,
): Promise<WebAssembly.WebAssemblyInstantiatedSource> {
  if (typeof document === "undefined") {
    return WebAssembly.instantiate(readFile("codecs.wasm"), imports);
  }
  if (FOLDER.startsWith("http")) {
    try {
      return await WebAssembly.instantiateStreaming(fetch(`${FOLDER}codecs.wasm`), imports);
    } catch {
      // Some servers and shells send no usable type, or intercept the request.
    }
  }
  await runScript("codecs.wasm.js");
  const bytes = decodeBase64(built.codecsBase64 ?? "");
  delete built.codecsBase64;
  return WebAssembly.instantiate(bytes, imports);
}

function readFile(name: string): Uint8Array<ArrayBuffer> {
  const { readFileSync } = process.getBuiltinModule("node:fs");
  return new Uint8Array(readFileSync(new URL(name, FOLDER)));
}

function runScript(name: string): Promise<void> {
  if (typeof document === "undefined") {
    const { runInThisContext } = process.getBuiltinModule("node:vm");
    runInThisContext(new TextDecoder().decode(readFile(name)));
    return Promise.resolve();
  }
  return new Promise((resolve, reject) => {
    const script = document.createElement("script");
    script.src = FOLDER + name;
    script.onload = () => resolve();
    script.onerror = () => reject(new Error(`${script.src} could not be loaded`));
    document.head.append(script);
  });
}
