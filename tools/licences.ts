/*
 * Builds the text of licences that goes with the site. Packages are found from the paths of the
 * bundled sources, while native libraries and fonts come from the lists that the project keeps of
 * them. All of them pass through section(), which reads the terms and throws when there are none,
 * so a gap stops the work instead of going out unnoticed.
 */
import { existsSync, readdirSync, readFileSync } from "node:fs";
import { deviceFaces, embeddedFaces } from "../assets/fonts/faces";
import { type Library, modules } from "../native/libraries";

const PACKAGE = /^node_modules\/((?:@[^/]+\/)?[^/]+)\//;
const TEXT = /^(licen[cs]e|copying|notice)/i;
const LINE = "=".repeat(80);

const HEAD = `3 Wumbas

The game's own code, drawings and sounds have no licence yet: ask their owner before you use any of them
elsewhere. What others have made for it stands below, with their terms in their own words.

The module that plays videos (native/built/video.*) is built on FFmpeg and covered by the LGPL, version 2.1 or
later. You may change it for your own use, find out how it works for that, and put yours in its place: the page
loads whatever lies there. All that it is made of can be had:
- FFmpeg itself: %FFMPEG%;
- everything else, changes and settings among it: the folder "native" beside this file.
To build it anew, take Debian 12 with emscripten, patch and Node, and run in that folder:
    npm install vite tsx
    npm pkg set type=module
    npx tsx build.ts
`;

/**
 * Whose work is in the site, and on what terms. The sources are those that scripts are made of. Throws when
 * something is shipped without a word of its authors.
 */
export function licences(sources: Iterable<string>): string {
  // Files outside node_modules all give the empty name, which is taken out again below.
  const packages = new Set(Array.from(sources, (file) => PACKAGE.exec(file)?.[1] ?? ""));
  packages.delete("");
  const natives = Object.values(modules).flatMap(({ libraries }) => Object.entries(libraries));
  // The family is what stands before the first hyphen, so Name-Regular and Name-Bold share one
  // section and one licence file.
  const fonts = new Set([...deviceFaces, ...embeddedFaces].map(({ file }) => file.split("-")[0]));
  const parts = [
    ...Array.from(packages, (name) => section(name, textsOf(name))),
    ...natives.map(([name, library]) =>
      section(originOf(library), [`native/licences/${name}.txt`]),
    ),
    section("musl, the C library in native/built", ["native/licences/musl.txt"]),
    ...Array.from(fonts, (name) =>
      section(`${name}, a font`, [`assets/fonts/${name}-LICENSE.txt`]),
    ),
  ];
  return HEAD.replace("%FFMPEG%", originOf(modules.video.libraries.ffmpeg)) + parts.join("");
}

/**
 * May answer an empty list, and section() then throws for that package.
 */
function textsOf(name: string): string[] {
  const folder = `node_modules/${name}`;
  const texts = readdirSync(folder).filter((file) => TEXT.test(file));
  return texts.map((file) => `${folder}/${file}`);
}

function originOf({ source, archive }: Library): string {
  return `${source} (${archive} in Debian's sources)`;
}

function section(title: string, files: readonly string[]): string {
  // Files that do not exist drop out here, and it fails only when none is left.
  const found = files.filter(existsSync);
  if (found.length === 0)
    throw new Error(`The site ships ${title} without the text of its licence.`);
  const texts = found.map((file) => readFileSync(file, "utf8").trim());
  return `\n${LINE}\n${title}\n${LINE}\n\n${texts.join("\n\n")}\n`;
}
