import { register } from "../../kernel/register";

/** How the texture of one sampler unit is filtered and wrapped. */
export class WSamplerState {
  static {
    register(this, "zovir.__native.renderer3D.state::WSamplerState", { plain: true });
  }

  copyFrom(_other: WSamplerState | null): void {}

  equals(_other: WSamplerState | null): boolean {
    return false;
  }
}
