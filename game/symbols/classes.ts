/*
 * Loading this module is what matters: it registers a class for each symbol of the listed
 * libraries.
 */
import * as comics from "./comics";
import { defineSymbols } from "./defineSymbols";
import { WumbaSounds } from "./WumbaSounds";
import { WumbasInterface } from "./WumbasInterface";
import { WumbasLib } from "./WumbasLib";

for (const library of [WumbasInterface, WumbasLib, WumbaSounds, ...Object.values(comics)]) {
  defineSymbols(library);
}
