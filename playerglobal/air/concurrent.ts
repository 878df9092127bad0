/*
 * Lets programs that name locks, random bytes or embedded clips load and run, with answers that
 * promise nothing. Locking and notifying do nothing, while trying and waiting answer false at
 * once.
 */
import { AS3Object } from "../kernel/AS3Object";
import { register, registerFunctions } from "../kernel/register";
import { strict } from "../kernel/typeTests";
import { ByteArray } from "../language/ByteArray";

/* Programs run on one thread: nobody ever waits for a lock, or gets one. */

export class Mutex extends AS3Object {
  /**
   * Typed as boolean rather than the literal false, so that code which asks is not checked as if
   * one branch could not be reached.
   */
  static readonly isSupported: boolean = false;

  static {
    register(Mutex, "zovir.concurrent::Mutex");
  }

  lock(): void {}

  tryLock(): boolean {
    return false;
  }

  unlock(): void {}
}

export class Condition extends AS3Object {
  static readonly isSupported: boolean = false;

  private readonly _mutex: Mutex | null;

  static {
    register(Condition, "zovir.concurrent::Condition");
  }

  constructor(mutex: Mutex | null) {
    super();
    // The condition checks and keeps its mutex only to hand it back.
    this._mutex = strict(mutex, Mutex);
  }

  get mutex(): Mutex | null {
    return this._mutex;
  }

  notify(): void {}

  notifyAll(): void {}

  /**
   * Returns at once, whatever the timeout.
   */
  wait(_timeout = -1): boolean {
    return false;
  }
}

/** No bytes rather than weak ones. */
export const generateRandomBytes = (_count: number): null => null;

registerFunctions("zovir.crypto", { generateRandomBytes });

export class EmbeddedMovieClip extends AS3Object {
  static {
    register(EmbeddedMovieClip, "zovir.compiler.embed::EmbeddedMovieClip");
  }

  constructor(bytes: ByteArray | null, _width: number, _height: number) {
    super();
    // Only the type of the bytes is checked; neither they nor the size are kept.
    strict(bytes, ByteArray);
  }
}
