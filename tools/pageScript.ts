import { fileURLToPath } from "node:url";
import { build, type Plugin, type Rolldown } from "vite";

const ROOT = fileURLToPath(new URL("..", import.meta.url));

interface Options {
  /** The page's variable that has what the file exports. */
  readonly name?: string;
  readonly minify?: boolean;
  readonly plugins?: Plugin[];
}

/** A file and all that it imports as one script, for pages of tests and tools. Its path begins in the project's folder. */
export async function pageScript(
  entry: string,
  { name = "_", minify = false, plugins }: Options = {},
): Promise<string> {
  const [{ output }] = (await build({
    root: ROOT,
    configFile: false,
    logLevel: "error",
    publicDir: false,
    plugins,
    // Code that a test runs on the page by itself has no address.
    define: { "import.meta.url": "document.currentScript?.src" },
    resolve: { tsconfigPaths: true },
    build: { write: false, target: "es2022", minify, lib: { entry, formats: ["iife"], name } },
  })) as Rolldown.RolldownOutput[];
  return output[0].code;
}
