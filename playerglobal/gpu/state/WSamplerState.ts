import { define } from "../../kernel/definitions";
import { register } from "../../kernel/register";
import { WContext3DMipFilter, WContext3DTextureFilter, WContext3DWrapMode } from "../constants";

/** How the texture of one sampler unit is filtered and wrapped, in the device's codes. */
export class WSamplerState {
  static {
    const native = "zovir.__native.renderer3D";
    register(this, `${native}.state::WSamplerState`, { plain: true });
    define(`${native}.webgl.webgl20.state::WGL20SamplerState`, this);
    define(`${native}.webgl.webgl10.state::WGL10SamplerState`, this);
  }

  /** With `ignoreSampler` a program leaves the unit's state as it is. */
  constructor(
    public filter: number = WContext3DTextureFilter.LINEAR,
    public mipFilter: number = WContext3DMipFilter.MIPNONE,
    public wrapMode: number = WContext3DWrapMode.CLAMP,
    readonly ignoreSampler = false,
  ) {}

  /** Equal states have equal keys, others never. */
  get key(): number {
    return (this.filter << 8) | (this.mipFilter << 4) | this.wrapMode;
  }

  copyFrom(other: WSamplerState | null): void {
    if (!other || other.ignoreSampler) return;
    this.filter = other.filter;
    this.mipFilter = other.mipFilter;
    this.wrapMode = other.wrapMode;
  }
}
