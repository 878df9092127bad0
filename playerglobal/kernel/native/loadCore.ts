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

/** The page's script, or this module; a script that was put in as text has no address. */
const HOME: string | undefined = import.meta.url;
/** The built files lie at the same place below the page's script and below the checkout. */
const FOLDER = HOME?.replace(/(playerglobal\/kernel\/native\/)?[^/]*$/, "native/built/") ?? "";

export async function loadWasm(): Promise<CreateCore> {
  const module = await compile();
  return async (imports) => {
    const instance = await WebAssembly.instantiate(module, imports);
    return instance.exports as unknown as CoreExports;
  };
}

/** For web views without WebAssembly. */
export async function loadPlain(): Promise<CreateCore> {
  await runScript("codecs.plain.js");
  const create = built.createPlainCodecs;
  if (!create) throw new Error("codecs.plain.js has no codecs");
  return (imports) => Promise.resolve(create(imports));
}

async function compile(): Promise<WebAssembly.Module> {
  if (typeof document === "undefined") return WebAssembly.compile(readFile("codecs.wasm"));
  if (FOLDER.startsWith("http")) {
    try {
      return await compileResponse(await fetch(`${FOLDER}codecs.wasm`));
    } catch {
      // Some shells answer their own address and still let nothing be fetched.
    }
  }
  await runScript("codecs.wasm.js");
  const bytes = decodeBase64(built.codecsBase64 ?? "");
  delete built.codecsBase64;
  return WebAssembly.compile(bytes);
}

/** Compiling while the file arrives needs the right type, which not every server sends. */
async function compileResponse(response: Response): Promise<WebAssembly.Module> {
  const isTyped = response.headers.get("content-type") === "application/wasm";
  return isTyped
    ? WebAssembly.compileStreaming(response)
    : WebAssembly.compile(await response.arrayBuffer());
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
