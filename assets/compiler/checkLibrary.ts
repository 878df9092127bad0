/*
 * Compares the symbols of a library with the rows of its table and returns one line of text for
 * each mismatch, so an empty array means that they agree. The walk starts at the exported symbols
 * and goes down through clips along their named children and nested rows. It gathers faults
 * instead of stopping at the first, but a character of the wrong kind ends its own branch.
 */
import type { ClipRow, LibraryTable, SymbolRow } from "../../game/symbols/LibraryTable";
import { Button } from "./characters/Button";
import type { Character } from "./characters/Character";
import { Clip } from "./characters/Clip";
import { Font } from "./characters/Font";
import { SoundFile } from "./characters/SoundFile";
import { TextField } from "./characters/TextField";

const KINDS: Readonly<Record<NonNullable<SymbolRow["base"]>, new (...args: never[]) => Character>> =
  { MovieClip: Clip, Sprite: Clip, SimpleButton: Button, Sound: SoundFile, Font };

/** Tells where the symbols lack what their rows promise to programs. */
export function checkLibrary(
  table: LibraryTable,
  symbols: Readonly<Record<string, Character>>,
): string[] {
  return Object.entries(symbols).flatMap(([name, symbol]) => {
    const row = table.symbols[name];
    if (row === undefined) return [`${name}: it has no row in the table of ${table.name}.`];
    const kind = KINDS[row.base ?? "MovieClip"];
    if (!(symbol instanceof kind)) return [`${name}: it is no ${kind.name}.`];
    return symbol instanceof Clip ? checkClip(name, row, symbol) : [];
  });
}

function checkClip(path: string, row: SymbolRow, clip: Clip): string[] {
  const { children = [], labels = [], inside = {} } = row;
  // A script needs its frame to exist, so the highest frame with a script counts too: `frames: 5`
  // with scripts on 3 and 8 asks for 8.
  const frames = Math.max(row.frames ?? 1, ...Object.keys(row.scripts ?? {}).map(Number));
  const faults = labels
    .filter((label) => !clip.labels.includes(label))
    .map((label) => `${path}: the frame label "${label}" is missing.`);
  if (clip.frames < frames) faults.push(`${path}: it has ${clip.frames} of ${frames} frames.`);
  // The set keeps a child that is listed and also has a row of its own from being reported twice.
  for (const name of new Set([...children, ...Object.keys(inside)])) {
    faults.push(...checkChild(`${path}.${name}`, name, clip.child(name), inside[name]));
  }
  return faults;
}

function checkChild(
  path: string,
  name: string,
  child: Character | undefined,
  row: ClipRow = {},
): string[] {
  if (child === undefined) return [`${path}: it is missing.`];
  // The ending of the name decides the kind: "play_btn" has to be a Button, "score_txt" a
  // TextField, and a name with neither ending a Clip.
  const kind = name.endsWith("_btn") ? Button : name.endsWith("_txt") ? TextField : Clip;
  if (!(child instanceof kind)) return [`${path}: it is no ${kind.name}.`];
  return child instanceof Clip ? checkClip(path, row, child) : [];
}
