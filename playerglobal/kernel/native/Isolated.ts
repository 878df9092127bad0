import { ASMMemOwner } from "./ASMMemOwner";
import { BUFFER, Core, type CreateCore, FAILED, HEIGHT, OFFSET, SIZE, WIDTH } from "./core";

/**
 * A second instance of the module for the JPEG XR library, which damaged files lead to write where
 * they like. Nothing else lives in its memory, and each call finds it as new.
 */
export class Isolated {
  private readonly _core: Core;
  /** The instance's first bytes as they were at its start. */
  private readonly _state: Uint8Array;
  private readonly _stack: number;

  private constructor(core: Core) {
    this._core = core;
    this._state = core.HEAPU8.slice(0, core.exports.data_end());
    this._stack = core.exports.stackSave();
  }

  static async start(create: CreateCore): Promise<Isolated> {
    let core: Core;
    core = await Core.start(create, (size) => core.grow(size));
    return new Isolated(core);
  }

  /** Like a call on the main instance: the bytes come from there, and the result goes there. */
  run(
    main: Core,
    entry: "decode" | "encode_jxr",
    address: number,
    length: number,
    ...args: number[]
  ): number {
    const core = this._core;
    try {
      const input = core.exports.take(length, ASMMemOwner.OWNER_TMP) >>> 0;
      if (input === 0) return FAILED;
      core.HEAPU8.set(main.HEAPU8.subarray(address, address + length), input);
      const state = core.exports[entry](input, length, ...args);
      return state === 0 ? this._handOver(main) : state;
    } catch {
      return FAILED;
    } finally {
      core.HEAPU8.fill(0);
      core.HEAPU8.set(this._state);
      core.exports.stackRestore(this._stack);
    }
  }

  private _handOver(main: Core): number {
    const core = this._core;
    const start = core.answer(BUFFER) >>> 0;
    const size = core.answer(SIZE) >>> 0;
    if (start + size > core.HEAPU8.length) return FAILED;
    const address = main.exports.take(size, ASMMemOwner.OWNER_IMAGE) >>> 0;
    if (address === 0) return FAILED;
    main.HEAPU8.set(core.HEAPU8.subarray(start, start + size), address);
    main.reply(BUFFER, address);
    main.reply(OFFSET, 0);
    main.reply(SIZE, size);
    main.reply(WIDTH, core.answer(WIDTH));
    main.reply(HEIGHT, core.answer(HEIGHT));
    return 0;
  }
}
