import type { LibraryTable } from "../../game/symbols/LibraryTable";
import { WumbaSounds } from "../../game/symbols/WumbaSounds";
import { WumbasInterface } from "../../game/symbols/WumbasInterface";

/** The libraries that are made so far, in the order in which the bundle has them. */
export const tables: readonly LibraryTable[] = [WumbasInterface, WumbaSounds];
