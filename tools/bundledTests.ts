import { readFileSync } from "node:fs";
import { relative } from "node:path";
import { globSync } from "tinyglobby";
import { build, type Plugin, type Rolldown } from "vite";
import { reflection } from "./reflection.ts";

/*
 * A test in the browser needs some hundred modules. Loaded one by one, for each page anew, they take
 * longer than the tests: so the tests come with all that they import in a few files.
 */

const TESTS = "{assets,controls,game,playerglobal,sdk,tools}/**/*.test.ts";
const CHUNK = "tests-chunk:";

/** Traces name the lines of the tests alone; pages would read maps of all else, four times its size. */
const NO_MAP = { mappings: "" };

/** A part of the bundle by its path: that of the test, or the name of what several tests share. */
type Bundle = ReadonlyMap<string, Rolldown.OutputChunk>;

/** Each project loads this module anew, but all share the process. */
const shared = globalThis as { testBundle?: Promise<Bundle> };

export const bundledTests: Plugin = {
  name: "bundled-tests",
  enforce: "pre",
  // Tests that are watched need a changed module at once. Tests in Node have no such server.
  apply: (config) => config.server?.watch === null,
  resolveId(source) {
    const [, name] = source.match(/\/(bundled-[^/]*)$/) ?? [];
    return name && CHUNK + name;
  },
  async load(id) {
    const name = id.startsWith(CHUNK) ? id.slice(CHUNK.length) : relative(".", id);
    if (!id.startsWith(CHUNK) && !name.endsWith(".test.ts")) return null;
    shared.testBundle ??= makeBundle();
    const chunk = (await shared.testBundle).get(name);
    return chunk && { code: chunk.code, map: id.startsWith(CHUNK) ? NO_MAP : chunk.map };
  },
  transform: (code, id) => (id.includes("/node_modules/") ? { code, map: NO_MAP } : null),
};

async function makeBundle(): Promise<Bundle> {
  const files = globSync(TESTS, { ignore: "**/*.node.test.ts" });
  // Modules can be replaced only while they are files of their own.
  const input = files.filter((file) => !readFileSync(file, "utf8").includes("vi.mock("));
  const { output } = (await build({
    configFile: false,
    logLevel: "error",
    publicDir: false,
    plugins: [servedFiles, reflection],
    resolve: { tsconfigPaths: true },
    build: {
      write: false,
      // Traces name the sources from here.
      outDir: ".",
      target: "esnext",
      minify: false,
      sourcemap: true,
      modulePreload: false,
      rolldownOptions: {
        input: Object.fromEntries(input.map((file) => [file, file])),
        external: /^vitest(\/|$)/,
        preserveEntrySignatures: "strict",
        output: {
          entryFileNames: "[name]",
          chunkFileNames: "bundled-[name]-[hash].js",
          sourcemapExcludeSources: true,
        },
      },
    },
  })) as Rolldown.RolldownOutput;
  return new Map(output.flatMap((each) => (each.type === "chunk" ? [[each.fileName, each]] : [])));
}

/** What modules load by an address stays where it is. */
const servedFiles: Plugin = {
  name: "served-files",
  enforce: "pre",
  async resolveId(source, importer) {
    if (!source.endsWith("?url")) return null;
    const found = await this.resolve(source, importer, { skipSelf: true });
    return found && { id: found.id, external: "absolute" };
  },
  transform(code, id) {
    if (!code.includes("import.meta.url")) return null;
    const address = `(location.origin + "/${relative(".", id)}")`;
    return { code: code.replaceAll("import.meta.url", address), map: null };
  },
};
