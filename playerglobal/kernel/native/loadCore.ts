import { decodeBase64 } from "../base64";
import { Error } from "../errors/Error";
import type { CoreExports, CoreImports, CreateCore } from "./core";

/** The names of the built files: what every page needs, and what pages with videos need besides. */
export type ModuleName = "codecs" | "video";

/** Globals that the built scripts set; they are loaded only where they are needed. */
type BuiltScripts = {
  /** The module as text, for pages that may not fetch. */
  [Text in `${ModuleName}Base64`]?: string;
} & {
  /** The module without WebAssembly. */
  [Plain in `${ModuleName}Plain`]?: (imports: CoreImports) => CoreExports;
};
const built = globalThis as BuiltScripts;

/** The page's script, or this module; a script that was put in as text has no address. */
const HOME: string | undefined = import.meta.url;
/** The built files lie at the same place below the page's script and below the checkout. */
const FOLDER = HOME?.replace(/(playerglobal\/kernel\/native\/)?[^/]*$/, "native/built/") ?? "";

/** Loads a module in the form for web views with WebAssembly, or in that for those without. */
export async function loadCore<Exports extends CoreExports>(
  name: ModuleName,
  withWebAssembly: boolean,
): Promise<CreateCore<Exports>> {
  const create = await (withWebAssembly ? loadWasm(name) : loadPlain(name));
  return create as CreateCore<Exports>;
}

async function loadWasm(name: ModuleName): Promise<CreateCore<CoreExports>> {
  const module = await compile(name);
  return async (imports) => {
    const instance = await WebAssembly.instantiate(module, imports);
    return instance.exports as unknown as CoreExports;
  };
}

async function loadPlain(name: ModuleName): Promise<CreateCore<CoreExports>> {
  await runScript(`${name}.plain.js`);
  const create = built[`${name}Plain`];
  if (!create) throw new Error(`${name}.plain.js has no module`);
  return (imports) => Promise.resolve(create(imports));
}

async function compile(name: ModuleName): Promise<WebAssembly.Module> {
  if (typeof document === "undefined") return WebAssembly.compile(readFile(`${name}.wasm`));
  if (FOLDER.startsWith("http")) {
    try {
      return await compileResponse(await fetch(`${FOLDER}${name}.wasm`));
    } catch {
      // Some shells answer their own address and still let nothing be fetched.
    }
  }
  await runScript(`${name}.wasm.js`);
  const bytes = decodeBase64(built[`${name}Base64`] ?? "");
  delete built[`${name}Base64`];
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
