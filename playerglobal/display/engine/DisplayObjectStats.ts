import { ObjectPool } from "../../kernel/ObjectPool";

/** What an object gives to draw, not counting what its children hold. */
export class DisplayObjectStats {
  static readonly __pool = new ObjectPool<DisplayObjectStats>(() => new DisplayObjectStats());

  __children = 0;
  __drawCalls = 0;

  init(): this {
    this.__children = 0;
    this.__drawCalls = 0;
    return this;
  }
}
