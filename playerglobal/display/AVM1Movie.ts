/*
 * Both ways of talking to such a movie throw an IllegalOperationError with number 2014, whatever
 * the arguments.
 */
import { Error } from "../kernel/errors/Error";
import { IllegalOperationError } from "../kernel/errors/IllegalOperationError";
import { register } from "../kernel/register";
import { DisplayObject } from "./DisplayObject";

/** Stands for a movie of the older script machine, with which no program can talk. */
export class AVM1Movie extends DisplayObject {
  callbackTable!: Record<string, unknown> | null;

  static {
    AVM1Movie.prototype.callbackTable = null;
    register(AVM1Movie, "zovir.display::AVM1Movie");
  }

  constructor() {
    super();
    // Gives the instance its own table; until the constructor runs, the null of the prototype
    // shows through.
    this.callbackTable = {};
  }

  call(_functionName: string, ..._arguments: unknown[]): unknown {
    return Error.throwError(IllegalOperationError, 2014);
  }

  addCallback(_functionName: string, _closure: unknown): void {
    Error.throwError(IllegalOperationError, 2014);
  }
}
