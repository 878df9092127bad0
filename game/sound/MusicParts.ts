import { register, trace } from "zovir/model";
import { MyFunc } from "../framework/MyFunc";
import type { BaseGame } from "./BaseGame";
import type { MusicQueue } from "./QuestData";
import type { SoundFabric } from "./SoundFabric";

/** Plays tracks one after another, each drawn from those that may follow the last one. */
export class MusicParts {
  mainSound: SoundFabric | null = null;
  private lastInd = Number.NaN;

  static {
    register(MusicParts, "VurArev.GameTemplate::MusicParts");
  }

  constructor(
    private readonly _queue: MusicQueue,
    readonly game: BaseGame,
    readonly isLoad: boolean,
  ) {
    this.randomNextMusic();
  }

  /** Answers the place of the track in the queue. */
  randomNextMusic(): number {
    const { arr, good, start } = this._queue;
    const isFirst = Number.isNaN(this.lastInd);
    const candidates = isFirst ? start : good[this.lastInd];
    const index = candidates[MyFunc.random(candidates.length)];
    const isLast = good.length === 1 || (!isFirst && candidates.length === 1);
    this.lastInd = index;
    trace("rememberMusic", isLast);
    this.mainSound = this.game.playMusic(arr[index], isLast, this.isLoad);
    if (this.mainSound) this.mainSound.onEnd = isLast ? null : this.randomNextMusic;
    return index;
  }
}
