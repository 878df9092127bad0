/*
 * Gathers the sound buttons, the menu screen and the logo into one table by symbol name; the
 * screen is given the font.
 */
import type { Character } from "../../compiler/characters/Character";
import { Font } from "../../compiler/characters/Font";
import { soundButtons } from "./buttons";
import { logo } from "./logo";
import { screenMenu1 } from "./screenMenu1";

const font = new Font("WumbasInterface", "Fredoka");

export const symbols: Readonly<Record<string, Character>> = {
  ...soundButtons,
  screenMenu1: screenMenu1(font),
  "WumbasInterface_fla.logo_x2_70": logo,
};
