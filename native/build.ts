/**
 * Builds the native modules in all their forms from our sources and those of the pinned libraries.
 * Needs Debian's `emscripten` and `patch`; see README.md.
 */
import { execFileSync, spawn } from "node:child_process";
import { createHash } from "node:crypto";
import {
  copyFileSync,
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  rmSync,
  statSync,
  writeFileSync,
} from "node:fs";
import { availableParallelism } from "node:os";
import { basename, dirname, join } from "node:path";
import { fileURLToPath } from "node:url";
import { gzipSync } from "node:zlib";
import { minify } from "vite";
import { type Library, modules } from "./libraries";
import { filesIn, sourceHash } from "./sourceHash";

const HOME = dirname(fileURLToPath(import.meta.url));
/**
 * Holds downloads, unpacked sources, objects and linked modules between builds; what is missing
 * here is made again.
 */
const WORK = join(HOME, "../node_modules/.cache/native");
const BUILT = join(HOME, "built");
/** Where the compiler keeps the source of its allocator. */
const COMPILER_LIBRARY = "/usr/share/emscripten/system/lib";
/** Where this machine has its packages from, it can have their sources. */
const PACKAGE_LISTS = ["/etc/apt/sources.list.d/debian.sources", "/etc/apt/sources.list"];
/**
 * Memory sizes must be multiples of WebAssembly's page of 65536 bytes: this is 65 pages, and 768
 * << 20 is 12288.
 */
const INITIAL_MEMORY = 4259840;
const MAXIMUM_MEMORY = 768 << 20;
/**
 * Lies within the initial memory and does not grow with it.
 */
const STACK = 524288;

type Name = keyof typeof modules;
type Form = keyof typeof forms;

/** Newer instructions would make nothing faster that the game waits for, and shut out old phones. */
const forms = {
  wasm: [],
  // It is long enough.
  script: ["-Os"],
};

// Else emcc does not find its own optimiser when Node comes from elsewhere.
process.env.NODE_PATH = "/usr/share/nodejs";

interface Unit {
  source: string;
  object: string;
  flags: readonly string[];
}

/**
 * Returns the path of the library's archive and fetches it only if it is not there yet. The
 * checksum is compared for a cached archive too, so nothing is unpacked that differs from the
 * pinned one.
 */
function download(library: Library): string {
  const downloads = join(WORK, "downloads");
  const archive = join(downloads, library.archive);
  if (!existsSync(archive)) {
    const apt = join(WORK, "apt");
    for (const name of ["lists/partial", "archives/partial", "parts"]) {
      mkdirSync(join(apt, name), { recursive: true });
    }
    mkdirSync(downloads, { recursive: true });
    // The changed lists go to a private folder, so the machine's own package setup stays as it is.
    for (const list of PACKAGE_LISTS.filter(existsSync)) {
      const sources = readFileSync(list, "utf8").replace(/^(Types: )?deb\b/gm, "$1deb-src");
      writeFileSync(join(apt, "parts", basename(list)), sources);
    }
    // Points apt at private folders for its lists and cache, apart from those of the system. Run
    // by root, it would otherwise download as a user of its own, who may not be allowed to write
    // here.
    const options = [
      "Dir::Etc::SourceList=/dev/null",
      `Dir::Etc::SourceParts=${join(apt, "parts")}`,
      `Dir::State::Lists=${join(apt, "lists")}`,
      `Dir::Cache=${apt}`,
      "APT::Sandbox::User=root",
    ].flatMap((option) => ["-o", option]);
    // apt-get puts a downloaded source into the current directory.
    const run = { cwd: downloads, stdio: "inherit" } as const;
    execFileSync("apt-get", [...options, "update"], run);
    try {
      execFileSync("apt-get", [...options, "source", "--download-only", library.source], run);
    } catch (error) {
      // The packaging archive may be gone; the original one is all that is needed.
      if (!existsSync(archive)) throw error;
    }
  }
  const sum = createHash("sha256").update(readFileSync(archive)).digest("hex");
  if (sum !== library.sha256) throw new Error(`${archive} has the unexpected checksum ${sum}`);
  return archive;
}

/**
 * Unpacks and patches a library unless the stamp shows that this was done with the same archive
 * and the same patches. A changed patch thus starts again from the archive, as patches do not
 * apply to files already patched.
 */
function unpack(name: string, library: Library): string {
  const folder = join(WORK, "sources", name);
  const stamp = join(folder, ".complete");
  const patches = join(HOME, "patches");
  const wanted = readdirSync(patches).filter((file) => file.startsWith(`${name}-`));
  const state = [
    library.sha256,
    ...wanted.map((file) => readFileSync(join(patches, file), "utf8")),
  ];
  const text = createHash("sha256").update(state.join()).digest("hex");
  if (existsSync(stamp) && readFileSync(stamp, "utf8") === text) return folder;
  const archive = download(library);
  rmSync(folder, { recursive: true, force: true });
  mkdirSync(folder, { recursive: true });
  // With -m the files get the time of unpacking instead of the older one in the archive. Otherwise
  // isFresh could take objects made from the previous sources for current.
  execFileSync("tar", ["-xmf", archive, "-C", folder, "--strip-components=1"]);
  for (const file of wanted) {
    execFileSync("patch", ["-p1", "-i", join(patches, file)], { cwd: folder, stdio: "inherit" });
  }
  // Written last, so an unpacking that broke off leaves no stamp and is repeated.
  writeFileSync(stamp, text);
  return folder;
}

/**
 * Lists the compiler calls for one module in one form, after unpacking its libraries. Each form
 * has its own folder of objects, since the flags differ.
 */
function collect(name: Name, form: Form): Unit[] {
  const { sources, libraries } = modules[name];
  const objects = join(WORK, form, name);
  mkdirSync(objects, { recursive: true });
  // Of several -O options the last one counts, so the script form is compiled with -Os in spite of
  // -O3.
  const common = ["-O3", "-c", ...forms[form], `-I${join(HOME, "config")}`];
  // Libraries tell where they have failed; that is nothing but a path in them.
  common.push(`-ffile-prefix-map=${join(WORK, "sources")}/=`);
  const units: Unit[] = [];
  const everyInclude: string[] = [];
  for (const [name, library] of Object.entries(libraries)) {
    const folder = unpack(name, library);
    const include = library.include.map((path) => `-I${join(folder, path)}`);
    // Put first, so that our configuration headers are found before the library's own of the same
    // name.
    include.unshift(`-I${join(HOME, "config", name)}`);
    everyInclude.push(...include);
    for (const file of library.files) {
      // The path becomes part of the name, so files of the same name in different folders do not
      // collide: a/b.c of library x gives x-a-b.c.o.
      const object = join(objects, `${name}-${file.replaceAll("/", "-")}.o`);
      // Warnings are silenced for the libraries only; our own sources are compiled with more of
      // them below.
      const flags = [...common, "-w", ...include, ...library.flags];
      units.push({ source: join(folder, file), object, flags });
    }
  }
  const flags = [...common, "-Wall", "-Wextra", ...everyInclude];
  // Folders given by -iquote are searched for includes in quotes only, so they cannot shadow
  // system headers in angle brackets.
  flags.push("-iquote", join(HOME, "src"), "-iquote", COMPILER_LIBRARY);
  // The sources in src go into every module, the others into this one. Their objects are named by
  // file alone, so a name may occur in only one of the two folders.
  for (const folder of ["src", sources]) {
    for (const file of readdirSync(join(HOME, folder))) {
      if (!file.endsWith(".c")) continue;
      units.push({ source: join(HOME, folder, file), object: join(objects, `${file}.o`), flags });
    }
  }
  return units;
}

/** Headers and flags reach every object. */
const newestHeader = Math.max(
  ...["src", "config"]
    .flatMap(filesIn)
    .filter((file) => file.endsWith(".h"))
    .map((file) => statSync(join(HOME, file)).mtimeMs),
  statSync(join(HOME, "libraries.ts")).mtimeMs,
);

function isFresh({ source, object }: Unit): boolean {
  if (!existsSync(object)) return false;
  const made = statSync(object).mtimeMs;
  // Equal times count as stale; an unneeded compilation costs less than an outdated object.
  return made > statSync(source).mtimeMs && made > newestHeader;
}

/**
 * Runs as many workers as the machine has processors to offer, all taking from one list. No unit
 * is taken twice, because nothing can come between a worker's check and its pop. The first failure
 * rejects the whole.
 */
async function compile(units: readonly Unit[]): Promise<void> {
  const waiting = units.filter((unit) => !isFresh(unit));
  const worker = async () => {
    for (let unit = waiting.pop(); unit; unit = waiting.pop()) {
      await run("emcc", [...unit.flags, unit.source, "-o", unit.object]);
    }
  };
  await Promise.all(Array.from({ length: availableParallelism() }, worker));
}

function run(command: string, args: readonly string[]): Promise<void> {
  return new Promise((resolve, reject) => {
    spawn(command, args, { stdio: "inherit" }).on("close", (code) => {
      // A command ended by a signal has the code null and so counts as failed, too.
      if (code === 0) resolve();
      else reject(new Error(`${command} ${args.join(" ")} ended with ${code}`));
    });
  });
}

async function link(name: Name, form: Form, units: readonly Unit[]): Promise<string> {
  const output = join(WORK, `${name}.${form}.wasm`);
  await run("emcc", [
    ...units.map((unit) => unit.object),
    ...["-O3", "--no-entry", "-o", output, ...forms[form]],
    ...[
      "ALLOW_MEMORY_GROWTH=1",
      `INITIAL_MEMORY=${INITIAL_MEMORY}`,
      `TOTAL_STACK=${STACK}`,
    ].flatMap((setting) => ["-s", setting]),
    ...["-s", `MAXIMUM_MEMORY=${MAXIMUM_MEMORY}`],
    ...["-s", "EXPORTED_FUNCTIONS=['stackSave','stackRestore']"],
    ...["-s", "ERROR_ON_UNDEFINED_SYMBOLS=0", "-s", "WARN_ON_UNDEFINED_SYMBOLS=0"],
  ]);
  // The linker lets undefined symbols pass and makes them imports. Those from "host" are supplied
  // when the module is started; an import from elsewhere is a function nobody defines, and stops
  // the build here instead of in the game.
  const module = new WebAssembly.Module(readFileSync(output));
  const missing = WebAssembly.Module.imports(module).filter(({ module }) => module !== "host");
  if (missing.length > 0) {
    throw new Error(`Undefined symbols: ${missing.map(({ name }) => name).join(", ")}`);
  }
  return output;
}

/**
 * Objects are reused while they are fresh, but linking is done every time.
 */
async function build(name: Name, form: Form): Promise<string> {
  const units = collect(name, form);
  await compile(units);
  return link(name, form, units);
}

/** Makes the module without WebAssembly a classic script that sets one global. */
async function translate(name: Name, wasm: string): Promise<string> {
  const output = join(WORK, `${name}.plain.js`);
  await run("wasm2js", ["-O2", wasm, "-o", output]);
  const text = readFileSync(output, "utf8");
  // Cuts off the imports before and the exports after the translated code, which a classic script
  // could not contain. The cut relies on these two texts in the output of wasm2js.
  const body = text.slice(text.indexOf("function Table("), text.indexOf("var retasmFunc"));
  // Assigned without a declaration, the name becomes a global. Calling it with the host's
  // functions starts the module and returns its exports.
  const script = `${name}Plain = function ({ host }) {
    ${body}
    return asmFunc({ abort: host.fail, fail: host.fail, grow: host.grow });
  };`;
  return (await minify(`${name}.plain.js`, script)).code;
}

function publish(name: string, content: string | Uint8Array): void {
  writeFileSync(join(BUILT, name), content);
  // The packed size tells about what a visitor downloads when the server compresses; 10240 bytes
  // are shown as 10 KB.
  const kilobytes = (bytes: number) => `${(bytes / 1024).toFixed()} KB`;
  console.log(
    `${name}: ${kilobytes(content.length)}, ${kilobytes(gzipSync(content).length)} packed`,
  );
}

/** What has to be said with every copy; the compiler's C library is in the modules, too. */
function publishNotices(): void {
  const folder = join(HOME, "licences");
  mkdirSync(folder, { recursive: true });
  copyFileSync(join(COMPILER_LIBRARY, "libc/musl/COPYRIGHT"), join(folder, "musl.txt"));
  for (const { libraries } of Object.values(modules)) {
    for (const [name, library] of Object.entries(libraries)) {
      const texts = library.notices.map((file) =>
        readFileSync(join(WORK, "sources", name, file), "utf8"),
      );
      writeFileSync(join(folder, `${name}.txt`), texts.join("\n"));
    }
  }
}

mkdirSync(BUILT, { recursive: true });
for (const name of Object.keys(modules) as Name[]) {
  const wasm = readFileSync(await build(name, "wasm"));
  publish(`${name}.wasm`, wasm);
  // The same bytes as text, for loading by a script; base64 makes four characters of three bytes.
  publish(`${name}.wasm.js`, `${name}Base64 = "${wasm.toString("base64")}";\n`);
  publish(`${name}.plain.js`, await translate(name, await build(name, "script")));
}
// Has to follow the builds, which unpack the sources that the notices are read from.
publishNotices();
// Comes last, so a build that fails on the way does not record the new hash.
writeFileSync(join(BUILT, "sources.sha256"), `${sourceHash()}\n`);
