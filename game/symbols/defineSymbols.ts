/*
 * Turns the rows of a library table into classes registered by name. Each row yields a subclass of
 * the base it names, and its constructor looks up the symbol's definition by library id and name,
 * so registering alone needs no definition. Frame commands are parsed once, while the class is
 * made, and kept on its prototype; each new instance then attaches them to its own timeline.
 */
import { Error } from "../../playerglobal/kernel/errors/Error";
import { register } from "../../playerglobal/kernel/register";
import { FontSymbol } from "../../playerglobal/swf/instance/FontSymbol";
import { MovieClipSymbol } from "../../playerglobal/swf/instance/MovieClipSymbol";
import { SimpleButtonSymbol } from "../../playerglobal/swf/instance/SimpleButtonSymbol";
import { SoundSymbol } from "../../playerglobal/swf/instance/SoundSymbol";
import { SpriteSymbol } from "../../playerglobal/swf/instance/SpriteSymbol";
import { swfRegistry } from "../../playerglobal/swf/registry";
import type { LibraryTable, SymbolRow } from "./LibraryTable";

type Base = new (...definitions: readonly unknown[]) => object;

const bases: Readonly<Record<NonNullable<SymbolRow["base"]>, Base>> = {
  MovieClip: MovieClipSymbol,
  SimpleButton: SimpleButtonSymbol,
  Sprite: SpriteSymbol,
  Sound: SoundSymbol,
  Font: FontSymbol,
};

type Command = (clip: MovieClipSymbol, argument: string) => void;

/** The timeline commands that a frame can give. */
const COMMANDS: readonly (readonly [RegExp, Command])[] = [
  [/^$/, () => {}],
  [/^stop$/, (clip) => clip.stop()],
  [/^gotoAndPlay\((\d+)\)$/, (clip, frame) => clip.gotoAndPlay(Number(frame))],
  [/^gotoAndPlay\("(.+)"\)$/, (clip, label) => clip.gotoAndPlay(label)],
  [/^gotoAndStop\(totalFrames\)$/, (clip) => clip.gotoAndStop(clip.totalFrames)],
];

/** Makes the classes of a library's symbols, which programs find by name. */
export function defineSymbols({ id, symbols }: LibraryTable): void {
  for (const [name, row] of Object.entries(symbols)) defineSymbol(id, name, row);
}

function defineSymbol(libraryId: string, name: string, row: SymbolRow): void {
  const scripts = Object.entries(row.scripts ?? {});
  // Row keys count frames from 1, the timeline from 0: key 361 becomes index 360.
  const frames = scripts.map(([frame]) => Number(frame) - 1);
  const Base = bases[row.base ?? "MovieClip"];
  class LibrarySymbol extends Base {
    constructor() {
      const definition = swfRegistry.tag(libraryId, name);
      super(definition);
      // Only a sound can be built first and filled later, so it alone is given the pending tag.
      if (definition === null && this instanceof SoundSymbol) {
        this.__await(swfRegistry.arrivingTag(libraryId, name));
      }
      // Scripts need a MovieClip base, which the cast does not check; rows without scripts never
      // get here, so other bases are unaffected.
      if (frames.length > 0) addScripts(this as unknown as ScriptedClip, frames);
    }
  }
  const members = LibrarySymbol.prototype as unknown as Record<string, unknown>;
  // The nulls sit on the prototype because a class field would be set after super() and overwrite
  // a child the base constructor had already placed.
  for (const child of row.children ?? []) members[child] = null;
  for (const [frame, command] of scripts) members[`frame${frame}`] = scriptOf(name, command);
  const dot = name.lastIndexOf(".");
  // Only the last dot separates package from class: "comix_last_fla.credits_30" is registered as
  // "comix_last_fla::credits_30".
  register(LibrarySymbol, dot < 0 ? name : `${name.slice(0, dot)}::${name.slice(dot + 1)}`);
}

type ScriptedClip = MovieClipSymbol & Readonly<Record<`frame${number}`, () => void>>;

function addScripts(clip: ScriptedClip, frames: readonly number[]): void {
  // Arguments alternate between index and function: a script on frame 25 passes 24, then
  // clip.frame25.
  clip.addFrameScript(...frames.flatMap((index) => [index, clip[`frame${index + 1}`]]));
}

/**
 * The patterns are anchored, so the whole text has to match. An unknown command throws while the
 * library is being defined, not when its frame plays.
 */
function scriptOf(name: string, text: string): (this: MovieClipSymbol) => void {
  for (const [pattern, command] of COMMANDS) {
    const found = pattern.exec(text);
    if (found === null) continue;
    return function () {
      command(this, found[1]);
    };
  }
  throw new Error(`${name}: the command "${text}" is unknown.`);
}
