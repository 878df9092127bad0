import { cpSync, writeFileSync } from "node:fs";
import { join, relative, resolve } from "node:path";
import { build, type Plugin } from "vite";
import { Maker } from "../assets/compiler/Maker";
import { checkedData } from "./checkedData";
import { borrowing, EXTRAS, lending, lentModule } from "./lending";
import { licences } from "./licences";
import { reflection } from "./reflection";

/** Something of the site that is made by itself. */
export interface Part {
  /** Whether a change of this file may change it. */
  isMadeOf(file: string): boolean;
  /** Drafts are made faster, and easier to follow in a debugger. */
  make(folder: string, isDraft: boolean): Promise<void>;
}

/** The last browsers of devices that are no longer updated: phones that end at iOS 15, computers at Windows 8. */
const TARGET = ["es2020", "safari14"];

/** For the scripts that may be the first of a page. */
const standIns: Plugin = {
  name: "stand-ins",
  transform: {
    filter: { id: /\/(game|sdk)\/start\.ts$/ },
    handler: (code) => ({
      code: `import ${JSON.stringify(resolve("tools/standIns.ts"))}; ${code}`,
      map: null,
    }),
  },
};

/** A script of the page: a classic one, so that a page opened from a file runs it too. */
class Script implements Part {
  modules: ReadonlySet<string> = new Set();

  constructor(
    private readonly _entry: string,
    private readonly _file: string,
    /** Where it finds modules by their places alone, so that a new one is not yet known. */
    private readonly _folders: RegExp,
    private readonly _plugins: readonly Plugin[] = [],
    private readonly _target: string | string[] = TARGET,
  ) {}

  isMadeOf(file: string): boolean {
    return this.modules.has(file) || this._folders.test(file);
  }

  async make(folder: string, isDraft: boolean): Promise<void> {
    const modules = new Set<string>();
    const noting: Plugin = {
      name: "noting",
      buildEnd() {
        for (const id of this.getModuleIds()) modules.add(relative(".", id.replace(/\?.*/, "")));
      },
    };
    await build({
      configFile: false,
      logLevel: "warn",
      publicDir: false,
      // Classic scripts have no address of their own under that name.
      define: { "import.meta.url": "document.currentScript.src" },
      resolve: { tsconfigPaths: true },
      plugins: [checkedData, ...this._plugins, noting],
      build: {
        outDir: folder,
        emptyOutDir: false,
        target: this._target,
        minify: !isDraft,
        sourcemap: true,
        lib: { entry: this._entry, formats: ["iife"], name: "_", fileName: () => this._file },
        // Pages of portals may be in any encoding, and their scripts are read in the same.
        rolldownOptions: { output: { charset: "ascii", globals: lentModule } },
      },
    });
    this.modules = modules;
  }
}

/** For drafts it stays, and remembers all that has not changed. */
const maker = new Maker();

const assets: Part = {
  isMadeOf: (file) => /^(assets|game\/symbols|playerglobal\/swf)\//.test(file),
  make: (folder, isDraft) => maker.make({ folder, isDraft }),
};

/** Scripts of their own, or for the studio alone. */
const NOT_COPIED = /(page\.js|biome\.json|\.test\.ts)$/;

/** What is published as it stands. */
const copied = (from: string, to = ""): Part => ({
  isMadeOf: (file) => file.startsWith(`${from}/`),
  make: async (folder) =>
    cpSync(from, join(folder, to), {
      recursive: true,
      filter: (file) => !NOT_COPIED.test(file),
    }),
});

// With DEVELOP set, the page knows "?develop=1", which opens the levels with their editor.
const entry = process.env.DEVELOP ? "game/develop.ts" : "game/start.ts";

const scripts = {
  extras: new Script("playerglobal/extras.ts", "extras.js", EXTRAS, [reflection, borrowing]),
  game: new Script(entry, "Wumbas.js", /^(playerglobal|game|assets\/levels)\//, [
    standIns,
    lending,
  ]),
  sdk: new Script("sdk/start.ts", "sdk.js", /^sdk\//, [standIns]),
  // This script tells older browsers that they cannot run the others.
  page: new Script("www/page.js", "page.js", /^$/, [], "es2015"),
};

/** The notices name all that the scripts have taken in, so the scripts come first. */
export const notices: Part = {
  isMadeOf: () => false,
  make: async (folder) => {
    const sources = Object.values(scripts).flatMap(({ modules }) => [...modules]);
    writeFileSync(join(folder, "licences.txt"), licences(sources));
  },
};

/** Parts that fit each other only when they were made of the same sources stand together, in their order. */
export const groups: readonly (readonly Part[])[] = [
  [assets],
  [scripts.extras, scripts.game],
  [scripts.sdk],
  [copied("www"), scripts.page],
  // With the sources of the modules, which some of their licences ask for.
  [copied("native", "native")],
];
