import { comix01 } from "../../game/symbols/comics";
import type { LibraryTable } from "../../game/symbols/LibraryTable";
import { WumbaSounds } from "../../game/symbols/WumbaSounds";
import { WumbasLib } from "../../game/symbols/WumbasLib";
import { tables } from "./tables";

/** Some symbols of a library, or all of them. */
export interface Portion {
  readonly table: LibraryTable;
  /** Nameless is the one that has the library's own id. */
  readonly part: string;
  readonly has: (symbol: string) => boolean;
}

/** Each stands in the first portion of its library that has it. */
const portion = (table: LibraryTable, part: string, pattern: RegExp): Portion => ({
  table,
  part,
  has: (symbol) => pattern.test(symbol),
});
const whole = (table: LibraryTable): Portion => portion(table, "", /./);

/** What holds the screens; it is there before any of them. */
const containers = portion(
  WumbasLib,
  "containers",
  /^(GameMask|Clip(Game|Level|WorkZone|ScreenMap))$/,
);
const sounds = (part: string, pattern: RegExp): Portion => portion(WumbaSounds, part, pattern);

const opening = [sounds("opening", /^(click_sound|scrolling|shadow\d_sound)$/), whole(comix01)];
const menuMusic = [sounds("menuMusic", /^music_track_menu_loop$/)];
const levels = [whole(WumbasLib)];
const effects = [sounds("", /^(?!music_|fon_)/)];
const ambiences = [sounds("ambiences", /^fon_/)];
const music = [sounds("music", /^music_/)];
/** Only editions for publishers show these, and they ask for them first. */
const publishers = tables.filter(({ name }) => /^(Korrimund|Sponsor)/.test(name));
const later = new Set<LibraryTable>([WumbasLib, WumbaSounds, comix01, ...publishers]);

/**
 * The files of the bundle in the order in which players need them: the first one brings the menu, and
 * the rest comes while the game runs. Nobody waits for a picture because of music.
 */
export const deliveries: Readonly<Record<string, readonly Portion[]>> = {
  menu: [...tables.filter((table) => !later.has(table) && !isComic(table)).map(whole), containers],
  opening,
  levels,
  menuMusic,
  effects,
  comics: tables.filter((table) => !later.has(table) && isComic(table)).map(whole),
  ambiences,
  publishers: publishers.map(whole),
  music,
};

function isComic({ name }: LibraryTable): boolean {
  return name.startsWith("comix");
}
