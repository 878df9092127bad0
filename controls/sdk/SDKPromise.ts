import { logError, register } from "zovir/model";
import { setTimeout } from "zovir/utils";
import { pageSDK } from "./pageSDK";

/** How long the game waits for an answer, in milliseconds in which it is seen. */
const PATIENCE = 10_000;
/** While an advertisement covers the game the wait begins anew, so many times at most. */
const EXTENSIONS = 12;

type Callback = () => unknown;

/**
 * What the game goes on with after a question to the SDK. It goes on in any case: after an answer, a
 * refusal, or long silence, and at once when there was nobody to ask.
 */
export class SDKPromise {
  /** Null when the wait is over. */
  private _waiting: Callback[] | null = null;

  static {
    register(SDKPromise, "com.varnokware::Promise", { plain: true });
  }

  constructor(answer: PromiseLike<unknown> | null = null) {
    if (answer === null) return;
    this._waiting = [];
    const end = () => this._end();
    Promise.resolve(answer).then(end, (reason) => {
      logError(`The publishing SDK refused: ${reason}`);
      end();
    });
    this._watch(EXTENSIONS);
  }

  /** The callback runs once, without arguments, on a later frame. */
  // biome-ignore lint/suspicious/noThenProperty: games wait for this as for any promise.
  then(callback: Callback): void {
    if (this._waiting) this._waiting.push(callback);
    else setTimeout(() => callback(), 0);
  }

  private _watch(extensions: number): void {
    setTimeout(() => {
      if (this._waiting === null) return;
      if (extensions > 0 && pageSDK()?.isPrerollShowed === true) this._watch(extensions - 1);
      else {
        logError("The publishing SDK does not answer.");
        this._end();
      }
    }, PATIENCE);
  }

  private _end(): void {
    const callbacks = this._waiting ?? [];
    this._waiting = null;
    for (const callback of callbacks) this.then(callback);
  }
}
