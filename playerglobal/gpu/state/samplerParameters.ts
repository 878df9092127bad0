import { WContext3DTextureFilter as Filter, WContext3DMipFilter } from "../constants";
import { ANISOTROPY, GL, MIN_FILTERS, WRAP_MODES } from "../glCodes";
import type { WGLContext3D } from "../WGLContext3D";
import type { WSamplerState } from "./WSamplerState";

const PARAMETERS = [
  GL.TEXTURE_MIN_FILTER,
  GL.TEXTURE_MAG_FILTER,
  GL.TEXTURE_WRAP_S,
  GL.TEXTURE_WRAP_T,
  GL.TEXTURE_MAX_ANISOTROPY_EXT,
] as const;

/** In the order of the parameters. The last one exists only where the GPU offers anisotropy. */
const values = [0, 0, 0, 0, 0];

/** Anisotropic filters are linear ones beside their anisotropy. */
function translate(device: WGLContext3D, state: WSamplerState, mipFilter: number): number {
  const most = device.__maxAnisotropyTexture2D;
  const column = state.filter === Filter.NEAREST ? 0 : 1;
  const wrap = WRAP_MODES[state.wrapMode]!;
  values[0] = MIN_FILTERS[mipFilter]![column];
  values[1] = column === 0 ? GL.NEAREST : GL.LINEAR;
  values[2] = wrap[0];
  values[3] = wrap[1];
  values[4] = Math.min(ANISOTROPY[state.filter]!, most);
  return most > 0 ? PARAMETERS.length : PARAMETERS.length - 1;
}

/** WebGL 2 keeps sampler state in objects of its own. */
export function writeSampler(
  device: WGLContext3D,
  gl: WebGL2RenderingContext,
  sampler: WebGLSampler,
  state: WSamplerState,
): void {
  const count = translate(device, state, state.mipFilter);
  for (let i = 0; i < count; i++) gl.samplerParameteri(sampler, PARAMETERS[i], values[i]);
}

/** WebGL 1 keeps it in the bound texture, which is black when it lacks the smaller levels. */
export function writeTextureParameters(
  device: WGLContext3D,
  target: number,
  state: WSamplerState,
  hasMipmaps: boolean,
): void {
  const gl = device.__gl;
  const mipFilter = hasMipmaps ? state.mipFilter : WContext3DMipFilter.MIPNONE;
  const count = translate(device, state, mipFilter);
  for (let i = 0; i < count; i++) gl.texParameteri(target, PARAMETERS[i], values[i]);
}
