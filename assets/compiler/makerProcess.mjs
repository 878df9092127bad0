// Makes libraries, or all files of the page, as `Maker.ts` orders. It keeps what it has loaded: after a change
// in a drawing, only the clips that show it are made anew.
import { createRequire } from "node:module";
import { register } from "tsx/cjs/api";

/** @typedef {import("../../game/symbols/LibraryTable").LibraryTable} LibraryTable */

/** The class model names each class once: with other modules than these the process has to start anew. */
const REPLACEABLE = /[\\/](assets[\\/]libraries|game[\\/]symbols)[\\/]/;
/** Who draws saves within this time. Then its memory is for others: it takes half a gigabyte. */
const IDLE = 30 * 60_000;

register();
const require = createRequire(import.meta.url);
const { fileState, lookAgain } = require("./files.ts");
const { forgetSources, isUnchanged, readingFor, sourcesOf } = require("./sources.ts");

/** What the loaded modules were when they were loaded. @type {Map<string, string>} */
const loaded = new Map();
for (const kind of [".ts", ".json"]) {
  const load = /** @type {NonNullable<NodeJS.RequireExtensions[string]>} */ (
    require.extensions[kind]
  );
  require.extensions[kind] = (module, file) => {
    loaded.set(file, fileState(file).hash);
    forgetSources(file);
    readingFor(file, () => load(module, file));
  };
}

const idle = setTimeout(process.exit, IDLE).unref();
process.on("message", async (/** @type {import("./Maker").Order} */ order) => {
  idle.refresh();
  lookAgain();
  forgetChanged();
  process.send?.(await faultOf(() => make(order)));
  if ("folder" in order && order.isDraft) await faultOf(getReady);
});

/** @param {import("./Maker").Order} order */
async function make(order) {
  if ("folder" in order) {
    await require("./buildAssets.ts").buildAssets(order.folder, order.isDraft);
    return;
  }
  const { makeLibrary } = require("./makeLibrary.ts");
  const { tables } = require("../libraries/tables.ts");
  for (const table of tables) if (order.libraries.includes(table.name)) makeLibrary(table);
}

/** Makes what it has never made, so that the first change of it is seen as soon as the next ones. */
async function getReady() {
  for (;;) {
    // Orders come first.
    await new Promise(setImmediate);
    const { isKnown, makeLibrary } = require("./makeLibrary.ts");
    const { tables } = require("../libraries/tables.ts");
    const next = tables.find((/** @type {LibraryTable} */ table) => !isKnown(table));
    if (!next) return;
    makeLibrary(next);
  }
}

/** @param {() => Promise<void>} work */
async function faultOf(work) {
  try {
    await work();
    return "";
  } catch (error) {
    const { name, message, stack } = /** @type {Error} */ (error);
    return name === "Refusal" ? message : (stack ?? message);
  }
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
    const hasChanged = loaded.has(module.id) && loaded.get(module.id) !== fileState(module.id).hash;
    if (hasChanged && !REPLACEABLE.test(module.id)) process.exit();
    const sources = Object.entries(sourcesOf([module.id]));
    if (hasChanged || !sources.every(isUnchanged)) forget(module);
  }
}
