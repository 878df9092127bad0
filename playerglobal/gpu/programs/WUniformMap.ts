/*
 * Tells which uniforms of a stage must be sent again after constant registers change, and sends
 * them before a draw. Writers mark registers; `flush` then walks the uniforms and clears the
 * marks. While `_allDirty` holds, so does `_anyDirty`, and both start true, so the first flush
 * goes through every uniform.
 */
import { register } from "../../kernel/register";
import type { WUniform } from "./WUniform";

/** The constant uniforms of one shader stage, found by the registers that they show. */
export class WUniformMap {
  private readonly _registerLookup: (WUniform | undefined)[] = [];
  private _allDirty = true;
  private _anyDirty = true;

  static {
    register(this, "zovir.__native.renderer3D.shaders::WUniformMap", { plain: true });
  }

  constructor(private readonly _uniforms: readonly WUniform[]) {
    for (const uniform of _uniforms) {
      const end = uniform.regIndex + uniform.regCount;
      for (let at = uniform.regIndex; at < end; at++) this._registerLookup[at] = uniform;
    }
  }

  markDirty(firstRegister: number, registerCount: number): void {
    if (this._allDirty) return;
    const end = Math.min(firstRegister + registerCount, this._registerLookup.length);
    let at = firstRegister;
    while (at < end) {
      const uniform = this._registerLookup[at];
      if (uniform === undefined) {
        at++;
        continue;
      }
      uniform.isDirty = true;
      this._anyDirty = true;
      // Jumps past the uniform's last register, so a wide one is marked once. With a four-register
      // uniform at 4, `markDirty(6, 3)` finds it at 6 and goes on at 8.
      at = uniform.regIndex + uniform.regCount;
    }
  }

  markAllDirty(): void {
    this._allDirty = true;
    this._anyDirty = true;
  }

  flush(): void {
    if (!this._anyDirty) return;
    // Runs before every draw, where an iterator would be garbage.
    for (let i = 0; i < this._uniforms.length; i++) {
      const uniform = this._uniforms[i];
      if (!this._allDirty && !uniform.isDirty) continue;
      uniform.flush();
      uniform.isDirty = false;
    }
    this._allDirty = false;
    this._anyDirty = false;
  }
}
