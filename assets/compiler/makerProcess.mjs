// Makes libraries, or all files of the page, as `Maker.ts` orders. It keeps what it has loaded: after a change
// in a drawing, only the clips that show it are made anew.
import { statSync } from "node:fs";
import { createRequire } from "node:module";
import { register } from "tsx/cjs/api";

/** Who draws comes back within minutes. Then its memory is for others: it takes half a gigabyte. */
const IDLE = 10 * 60_000;

register();
const require = createRequire(import.meta.url);
const { loading } = require("./loading.ts");
const { isUnchanged, sourcesOf } = require("./sources.ts");

/** When the modules were written that are loaded. @type {Map<string, number>} */
const times = new Map();
/** @param {string} file */
const timeOf = (file) => statSync(file, { throwIfNoEntry: false })?.mtimeMs ?? 0;

const load = /** @type {NonNullable<NodeJS.RequireExtensions[string]>} */ (
  require.extensions[".ts"]
);
require.extensions[".ts"] = (module, file) => {
  const outer = loading.module;
  loading.module = file;
  times.set(file, timeOf(file));
  load(module, file);
  loading.module = outer;
};
loading.library = async (name) => require(`../libraries/${name}/index.ts`);

let idle = setTimeout(process.exit, IDLE).unref();
process.on("message", async (/** @type {import("./Maker").Order} */ order) => {
  clearTimeout(idle);
  forgetChanged();
  try {
    if ("folder" in order) await require("./buildAssets.ts").buildAssets(order.folder);
    else await makeLibraries(order.libraries);
    process.send?.("");
  } catch (error) {
    const { name, message, stack } = /** @type {Error} */ (error);
    process.send?.(name === "Refusal" ? message : stack);
  }
  idle = setTimeout(process.exit, IDLE).unref();
});

/** @param {readonly string[]} names */
async function makeLibraries(names) {
  const { tables } = require("../libraries/tables.ts");
  const { makeLibrary } = require("./makeLibrary.ts");
  for (const table of tables) if (names.includes(table.name)) await makeLibrary(table);
}

/** Modules that have changed, or whose sources have, go with all that import them. */
function forgetChanged() {
  const modules = Object.values(require.cache).flatMap((module) => module ?? []);
  const forget = (/** @type {NodeModule} */ module) => {
    if (!(module.id in require.cache)) return;
    delete require.cache[module.id];
    for (const each of modules) if (each.children.includes(module)) forget(each);
  };
  for (const module of modules) {
    const hasChanged = times.has(module.id) && times.get(module.id) !== timeOf(module.id);
    // The class model names each class once: with another runtime it has to start anew.
    if (hasChanged && !module.id.includes("/assets/libraries/")) process.exit();
    const sources = Object.entries(sourcesOf([module.id]));
    if (hasChanged || !sources.every(isUnchanged)) forget(module);
  }
  const state = require.cache[require.resolve("./modules.ts")];
  if (state) forget(state);
}
