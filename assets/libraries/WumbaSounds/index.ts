/*
 * Builds a table from each sound's name to a SoundFile made with that same name.
 */
import type { Character } from "../../compiler/characters/Character";
import { SoundFile } from "../../compiler/characters/SoundFile";

const NAMES = ["click_sound", "music_track_menu_loop"];

export const symbols: Readonly<Record<string, Character>> = Object.fromEntries(
  NAMES.map((name) => [name, new SoundFile(name)]),
);
