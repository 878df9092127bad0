/*
 * Wraps the calls on sdk.game: each member hands ask a function that makes the call, with a second
 * argument of null, false or States.IDLE to match its own result, and keeps no state here.
 */
import { int, register } from "zovir/model";
import { States } from "./names";
import { ask, askText } from "./pageSDK";
import { SDKPromise } from "./SDKPromise";

/** Tells the SDK how play goes. */
export class Game {
  static {
    register(Game, "com.varnokware.__.game::Game");
  }

  start(): void {
    ask((sdk) => sdk.game.start(), null);
  }

  /** An advertisement may follow; the game goes on in the continuation. */
  endAsync(result: string, score = 0, level = -1): SDKPromise {
    return new SDKPromise(ask((sdk) => sdk.game.endAsync(result, Number(score), int(level)), null));
  }

  abandon(score = 0, level = -1): void {
    ask((sdk) => sdk.game.abandon(Number(score), int(level)), null);
  }

  /**
   * Boolean makes a strict true or false of whatever ask answers, so undefined counts as false.
   */
  get pauseIsExpected(): boolean {
    return Boolean(ask((sdk) => sdk.game.pauseIsExpected, false));
  }

  pause(): void {
    ask((sdk) => sdk.game.pause(), null);
  }

  resume(): void {
    ask((sdk) => sdk.game.resume(), null);
  }

  getState(): string | null {
    return askText((sdk) => sdk.game.getState(), States.IDLE);
  }
}
