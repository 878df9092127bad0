/** A program for tests of the libraries: it constructs each symbol that the bundle brings. */
import "../../../playerglobal/startup/asc";
import "../../../playerglobal/startup/assets";
import "../../../playerglobal/startup/stage";
import "../../../playerglobal/classes";
import type { MovieClip } from "zovir/display";
import { Sprite } from "zovir/display";
import { tables } from "../../../assets/libraries/tables";
import { catalogInfo } from "../../../playerglobal/kernel/catalog";
import { definition } from "../../../playerglobal/kernel/definitions";
import { register } from "../../../playerglobal/kernel/register";
import "../classes";
import type { ClipRow } from "../LibraryTable";

declare global {
  /** What the symbols lack, and how many there are. */
  var findings: { count: number; faults: string[] };
}

/**
 * Keys need the registered form to match the catalog's names, so a name with one dot gets "::" in
 * its place.
 */
const rows = new Map(
  tables.flatMap(({ symbols }) =>
    Object.entries(symbols).map(([name, row]) => [name.replace(".", "::"), row] as const),
  ),
);

/**
 * Lists what the clip lacks, descending into named children with a growing path such as
 * "el_comix_last.in_mc". A child counts as present only if the clip is its parent, so a null
 * member is a fault too. Objects without currentLabels are treated as having no labels.
 */
function faultsOf(path: string, clip: MovieClip, row: ClipRow): string[] {
  const { children = [], labels = [], inside = {} } = row;
  const members = clip as unknown as Record<string, MovieClip | null>;
  const known = clip.currentLabels?.map(({ name }) => name) ?? [];
  return [
    ...children.filter((name) => members[name]?.parent !== clip).map((name) => `${path}.${name}`),
    ...labels.filter((label) => !known.includes(label)).map((label) => `${path} ${label}`),
    ...Object.entries(inside).flatMap(([name, inner]) =>
      members[name] ? faultsOf(`${path}.${name}`, members[name], inner) : [],
    ),
  ];
}

/**
 * The whole check happens in the constructor, so creating the main class is enough to produce the
 * findings.
 */
export class Main extends Sprite {
  static {
    register(Main, "Main");
  }

  constructor() {
    super();
    const names = catalogInfo.global;
    const faults = names.flatMap((name) => {
      const symbol = new (definition(name) as new () => MovieClip)();
      // A symbol without its definition is an empty object.
      const isEmpty = !("width" in symbol ? symbol.width : "__isBuilt" in symbol);
      // Anything with a width must have one above zero; anything else must carry __isBuilt. Each
      // name also needs a row: without one, faultsOf throws and the findings are never set.
      return [...(isEmpty ? [`${name} is empty`] : []), ...faultsOf(name, symbol, rows.get(name)!)];
    });
    globalThis.findings = { count: names.length, faults };
  }
}
