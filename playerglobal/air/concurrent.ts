import { AS3Object } from "../kernel/AS3Object";
import { register, registerFunctions } from "../kernel/register";
import { strict } from "../kernel/typeTests";
import { ByteArray } from "../language/ByteArray";
import { answer } from "../language/rare/stubs";

/* Programs run on one thread: nobody ever waits for a lock, or gets one. */

export class Mutex extends AS3Object {
  static {
    register(Mutex, "zovir.concurrent::Mutex");
    answer(Mutex, { reads: { isSupported: false } });
    answer(Mutex.prototype, { returns: { lock: undefined, tryLock: false, unlock: undefined } });
  }
}

export class Condition extends AS3Object {
  private readonly _mutex: Mutex | null;

  static {
    register(Condition, "zovir.concurrent::Condition");
    answer(Condition, { reads: { isSupported: false } });
    answer(Condition.prototype, {
      returns: { notify: undefined, notifyAll: undefined, wait: false },
    });
  }

  constructor(mutex: Mutex | null) {
    super();
    this._mutex = strict(mutex, Mutex);
  }

  get mutex(): Mutex | null {
    return this._mutex;
  }
}

// No bytes rather than weak ones.
registerFunctions("zovir.crypto", { generateRandomBytes: () => null });

export class EmbeddedMovieClip extends AS3Object {
  static {
    register(EmbeddedMovieClip, "zovir.compiler.embed::EmbeddedMovieClip");
  }

  constructor(bytes: ByteArray | null, _width: number, _height: number) {
    super();
    strict(bytes, ByteArray);
  }
}
