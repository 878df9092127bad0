import { logError } from "../../../kernel/log";
import type { uint } from "../../../kernel/numbers";
import type { ByteArray } from "../../../language/ByteArray";
import { SubByteArray } from "../../../language/SubByteArray";
import { type ActionModel, actionModel } from "../../actionModel";
import type { SWFData } from "../../SWFData";

type Read<T> = (data: SWFData, model: ActionModel) => T;

/**
 * Actions at the end of a tag. They stay bytes until somebody asks for them, so that a file costs no
 * more for having any, and loads whatever is wrong with them.
 */
export class LateActions<T> {
  private _value: T | null = null;
  private _isTaken = false;
  private _isDamaged = false;

  private constructor(
    private readonly _data: SWFData,
    private readonly _start: uint,
    private readonly _read: Read<T>,
  ) {}

  /** Leaves the data at `end`, unless what stands in front of the actions went on beyond it. */
  static from<T>(data: SWFData, end: uint, read: Read<T>): LateActions<T> {
    // Actions note their places in the file, so the window starts where the file does.
    const late = new LateActions(data.window(0, end), Math.min(data.position, end), read);
    data.position = Math.max(data.position, end);
    return late;
  }

  /** To be looked at only; null while the package of the bytecode is not there, and for damage. */
  peek(): T | null {
    const model = actionModel.current;
    if (this._value !== null || this._isDamaged || model === null) return this._value;
    this._data.position = this._start;
    try {
      this._value = this._read(this._data, model);
    } catch (reason) {
      this._isDamaged = true;
      logError(`The actions of a tag are damaged: ${reason}`);
    }
    return this._value;
  }

  /** For callers who may change them: what they leave is written in place of the bytes. */
  take(): T | null {
    const value = this.peek();
    this._isTaken = value !== null;
    return value;
  }

  /** As they stand in the file; null once they were taken. */
  get bytes(): ByteArray | null {
    return this._isTaken ? null : new SubByteArray(this._data, this._start);
  }

  /** Another reader of the same bytes. */
  again(): LateActions<T> {
    return new LateActions(this._data, this._start, this._read);
  }
}
