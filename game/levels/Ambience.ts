/*
 * Plays the background sound of a place and, for some places, single calls from random spots over
 * it. Each call has its own timer, which plays it once and then sets the next, so a chain goes on
 * until stop. Call stop before another start, or the old chains go on beside the new ones.
 */
import { TimerEvent } from "zovir/events";
import { Timer } from "zovir/utils";
import { AREA } from "../framework/Cor";
import { random } from "../framework/random";
import type { BaseGame } from "../sound/BaseGame";

type Call = readonly [name: string, shortest: number, longest: number];

const BIRDS: readonly Call[] = [
  ["bird_scream1", 3000, 12000],
  ["bird_scream2", 3000, 12000],
];
/** What is heard now and then, by the sound that is always there; in milliseconds. */
const CALLS: Readonly<Record<string, readonly Call[]>> = {
  fon_forest_stereo: BIRDS,
  fon_night_stereo: BIRDS,
  fon_tribe_stereo: [["drums_sound", 10000, 25000]],
  fon_mountain_stereo: [["bird_scream3", 8000, 20000]],
};

/** The sounds of a place, and calls from somewhere in it. */
export class Ambience {
  private readonly _timers = new Set<Timer>();

  constructor(private readonly _game: BaseGame) {}

  start(name: string): void {
    if (name) this._game.playSound(name, Number.NaN, true, false, true);
    else if (this._game.sound_fon) this._game._stopSound(this._game.sound_fon, false);
    for (const call of CALLS[name] ?? []) this._await(call);
  }

  stop(): void {
    for (const timer of this._timers) timer.stop();
    this._timers.clear();
  }

  private _await(call: Call): void {
    const [name, shortest, longest] = call;
    // With a random of 0.5, a bird waits 3000 + 0.5 * 9000 = 7500 ms.
    const timer = new Timer(shortest + random() * (longest - shortest), 1);
    timer.addEventListener(TimerEvent.TIMER, () => {
      // What has fired leaves the set, so it holds just the timers that stop must still reach.
      this._timers.delete(timer);
      this._game.playSound(name, random() * AREA.width);
      this._await(call);
    });
    this._timers.add(timer);
    timer.start();
  }
}
