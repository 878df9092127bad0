// Writes playerglobal/zovir/: what programs import, from the names that the runtime's classes are
// registered under. With --check it only tells whether the files fit.
import { spawnSync } from "node:child_process";
import { existsSync, mkdirSync, readFileSync, writeFileSync } from "node:fs";
import { dirname, relative } from "node:path";
import { globSync } from "tinyglobby";

const ROOT = "playerglobal/zovir";
/**
 * Finds quoted names such as "zovir.some.path::Thing": the package stands before the colons, the
 * member after them.
 */
const NAME = /"(zovir(?:\.\w+)*)::([\w$]+)"/g;
/**
 * The list of functions ends at the first closing brace, so it must not hold braces of its own.
 */
const FUNCTIONS = /registerFunctions\("(zovir[.\w]*)", \{([^}]*)\}/g;
/**
 * Sees only declarations that begin a line. Names in an export list, and async functions, are not
 * found.
 */
const EXPORTED = /^export (?:abstract )?(?:class|const|function|interface|type) ([\w$]+)/gm;

const TYPED_VECTORS = "language/vector/typedVectors.ts";

/**
 * matchAll works on a copy of the expression, so the global ones above can be used for file after
 * file without a position left over from the last.
 */
const exportsOf = (text: string): ReadonlySet<string> =>
  new Set(Array.from(text.matchAll(EXPORTED), ([, name]) => name));

/** Package → member → file. */
const packages = new Map<string, Map<string, string>>();
// Sorted, so that the same file wins on every machine when two of them offer one name. The folder
// that is written to is left out, as its files are results and not sources.
for (const file of globSync("playerglobal/**/*.ts", {
  ignore: ["**/*.test.ts", "**/testing/**", `${ROOT}/**`],
}).sort()) {
  const text = readFileSync(file, "utf8");
  const exported = exportsOf(text);
  // A file may mention a name that it does not export, and such a mention must not become an
  // import from there. The first file to offer a name keeps it.
  const add = (path: string, name: string): void => {
    if (!exported.has(name) || path.includes(".__native")) return;
    const members = packages.get(path) ?? new Map<string, string>();
    packages.set(path, members.set(name, members.get(name) ?? file));
  };
  for (const [, path, name] of text.matchAll(NAME)) add(path, name);
  for (const [, path, names] of text.matchAll(FUNCTIONS)) {
    // Takes keys and values alike: of `{ a: b }` both are tried, and add() drops what the file
    // does not export.
    for (const [name] of names.matchAll(/[\w$]+/g)) add(path, name);
  }
}
/**
 * Classes of the top level have no package of their own; programs import them from these. What the
 * class model offers to classes of programs is in "model".
 */
const topLevel = [
  ["zovir.model", "display/graphics/drawingAhead.ts", "drawAhead endDrawingAhead"],
  ["zovir.model", "kernel/constants.ts", "constants"],
  ["zovir.model", "kernel/definitions.ts", "lazy"],
  ["zovir.model", "kernel/log.ts", "logError"],
  ["zovir.model", "kernel/log.ts", "logError trace"],
  ["zovir.model", "kernel/deliveries.ts", "libraryReady whenLibraryReady"],
  ["zovir.model", "kernel/numbers.ts", "int uint"],
  ["zovir.model", "kernel/register.ts", "declareInterface register"],
  ["zovir.model", "kernel/typeTests.ts", "as is strict"],
  ["zovir.model", "language/Base64.ts", "Base64"],
  ["zovir.model", "language/rare/RegExp.ts", "RegExp"],
  ["zovir.model", "language/vector/Vector.ts", "Vector$any"],
  ["zovir.model", TYPED_VECTORS, [...exportsOf(read(`playerglobal/${TYPED_VECTORS}`))].join(" ")],
  ["zovir.model", "media/mastering.ts", "mastering"],
  ["zovir.assets", "startup/embed.ts", "embed"],
  ["zovir.errors", "kernel/errors/Error.ts", "Error"],
  ["zovir.errors", "kernel/errors/topLevel.ts", "ArgumentError RangeError ReferenceError"],
  ["zovir.errors", "kernel/errors/topLevel.ts", "SecurityError TypeError"],
  ["zovir.xml", "language/xml/XML.ts", "XML"],
  ["zovir.xml", "language/xml/XMLList.ts", "XMLList"],
  ["zovir.xml", "language/xml/names.ts", "Namespace QName"],
];
// Comes after the search, so an entry of the table replaces a file that was found for the same
// name. Entries for one package add up.
for (const [path, file, names] of topLevel) {
  const members = packages.get(path) ?? new Map<string, string>();
  for (const name of names.split(" ")) members.set(name, `playerglobal/${file}`);
  packages.set(path, members);
}

const checking = process.argv.includes("--check");
let stale = 0;
for (const [path, members] of packages) {
  const file = `playerglobal/${path.replaceAll(".", "/")}/index.ts`;
  const text = listing(file, members);
  // A missing file reads as empty text, so it counts as stale and is written.
  if (statementsOf(read(file)) === statementsOf(text)) continue;
  stale++;
  if (checking) console.error(`${file} is out of date: run \`npx tsx tools/interface.ts\`.`);
  else {
    mkdirSync(dirname(file), { recursive: true });
    writeFileSync(file, text);
  }
}
if (stale > 0) {
  // A check changes no file and answers through the exit code alone. Otherwise the formatter goes
  // over the folder once, after the last file is written.
  if (checking) process.exitCode = 1;
  else spawnSync("node_modules/.bin/biome", ["check", "--write", ROOT], { stdio: "inherit" });
}

/**
 * Writes one export line for each source file, with a path relative to the index. From
 * playerglobal/zovir/model/index.ts, the file playerglobal/kernel/log.ts becomes
 * "../../kernel/log".
 */
function listing(file: string, members: ReadonlyMap<string, string>): string {
  const byFile = new Map<string, string[]>();
  for (const [name, source] of members) byFile.set(source, [...(byFile.get(source) ?? []), name]);
  const lines = [...byFile].map(([source, names]) => {
    const target = relative(dirname(file), source).replace(/\.ts$/, "");
    return `export { ${names.sort().join(", ")} } from "${target}";`;
  });
  return lines.sort().join("\n");
}

function read(file: string): string {
  return existsSync(file) ? readFileSync(file, "utf8") : "";
}

/** The same for files that differ in layout and order only: the formatter decides on those. */
function statementsOf(text: string): string {
  // Both `export { b, a, } from "x";` and `export { a, b } from "x";` end as the same sorted
  // pieces. The comma before a closing brace goes first, since it would leave an empty piece that
  // the other form lacks.
  const flat = text.replace(/\s+/g, "").replaceAll(",}", "}");
  const statements = flat.split(";").map((statement) => statement.split(/[{},]/).sort().join());
  return statements.sort().join(";");
}
