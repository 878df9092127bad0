import type { MovieClip, SimpleButton, Sprite } from "zovir/display";
import type { Sound } from "zovir/media";
import type { TextField } from "zovir/text";
import { getDefinitionByName } from "zovir/utils";
import type * as branding from "./branding";
import type * as comics from "./comics";
import type * as controls from "./controls";
import type { ClipRow } from "./LibraryTable";
import type { WumbaSounds } from "./WumbaSounds";
import type { WumbasInterface } from "./WumbasInterface";
import type { WumbasLib } from "./WumbasLib";

/** The rows of all libraries of a module, by symbol. */
type RowsOf<Libraries> = Intersection<
  {
    [Name in keyof Libraries]: Libraries[Name] extends { symbols: infer Rows } ? Rows : never;
  }[keyof Libraries]
>;
type Intersection<Union> = (Union extends unknown ? (each: Union) => void : never) extends (
  all: infer All,
) => void
  ? All
  : never;

type Rows = (typeof WumbasInterface)["symbols"] &
  (typeof WumbasLib)["symbols"] &
  (typeof WumbaSounds)["symbols"] &
  RowsOf<typeof comics> &
  RowsOf<typeof controls> &
  RowsOf<typeof branding>;

interface Bases {
  MovieClip: MovieClip;
  SimpleButton: SimpleButton;
  Sprite: Sprite;
  Sound: Sound;
  Font: object;
}

/** What a row promises, as a type: names in "_btn" are buttons, those in "_txt" are texts. */
type Child<Name, Row> = Name extends `${string}_btn`
  ? SimpleButton
  : Name extends `${string}_txt`
    ? TextField
    : MovieClip & Children<Row>;
type Children<Row> = Row extends ClipRow
  ? {
      readonly [Name in NonNullable<Row["children"]>[number]]: Child<
        Name,
        Row extends { inside: infer Inside }
          ? Name extends keyof Inside
            ? Inside[Name]
            : unknown
          : unknown
      >;
    }
  : unknown;
type BaseOf<Row> = Row extends { base: infer Base extends keyof Bases } ? Bases[Base] : MovieClip;

export type SymbolName = keyof Rows;
export type SymbolClip<Name extends SymbolName> = BaseOf<Rows[Name]> & Children<Rows[Name]>;

/** The class of a library's symbol. */
export function symbolClass<Name extends SymbolName>(name: Name): new () => SymbolClip<Name> {
  return getDefinitionByName(name) as new () => SymbolClip<Name>;
}

/** A new instance of a library's symbol, with the children that its row promises. */
export function create<Name extends SymbolName>(name: Name): SymbolClip<Name> {
  return new (symbolClass(name))();
}
