import { language } from "../framework/Texts";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import * as comics from "../symbols/comics";
import type { LibraryTable } from "../symbols/LibraryTable";
import { WumbasInterface } from "../symbols/WumbasInterface";
import { WumbasLib } from "../symbols/WumbasLib";

type ElementClass = new (id: string) => PhysicsMovie;

/** A new element is one file there, and the name of its class in the row of its symbol. */
const files = import.meta.glob<Record<string, ElementClass>>(
  ["../physics/PhysicsMovie.ts", "../{elements,creatures,heroes}/*.ts", "!../**/*.test.ts"],
  { eager: true },
);
const classes = new Map(Object.values(files).flatMap((exported) => Object.entries(exported)));
const libraries: readonly LibraryTable[] = [WumbasLib, WumbasInterface, ...Object.values(comics)];
const rows = new Map(libraries.flatMap(({ symbols }) => Object.entries(symbols)));

/** What is seen of an element; some with words in them have a second symbol for French. */
export function symbolOf(id: string): string {
  const french = `el_${id}_fr`;
  return language.current === "fr" && rows.has(french) ? french : `el_${id}`;
}

/** The element of that name with its behaviour, plain when it has none; null for an unknown name. */
export function makeElement(id: string): PhysicsMovie | null {
  const row = rows.get(`el_${id}`);
  if (!row) return null;
  const Behaviour = classes.get(row.element ?? "") ?? classes.get("PhysicsMovie");
  return Behaviour ? new Behaviour(id) : null;
}
