import { theGame } from "../framework/theGame";
import type { SoundFabric } from "./SoundFabric";

/** Plays a sound once; with `x` it comes from that place of the game's area. */
export function play(request: string, x = Number.NaN): SoundFabric | null {
  return theGame.current?.playSound(request, x) ?? null;
}

/** Call it on every frame: the loop sounds while `on` is true. Keep the answer and pass it back. */
export function playLoop(
  on: boolean,
  sound: SoundFabric | null,
  request: string,
  x = Number.NaN,
): SoundFabric | null {
  return theGame.current?.playStopLoop(on, sound, request, x) ?? null;
}
