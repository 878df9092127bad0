import { Error } from "../../kernel/errors/Error";
import { ArgumentError } from "../../kernel/errors/topLevel";
import { WGLBlendModeShaders } from "../../render/programs/WGLBlendModeShaders";
import { BlendMode } from "../../swf/consts/BlendMode";
import { Dirty, Edited } from "../geometry/changes";
import type { DisplayObjectInternal } from "./DisplayObjectInternal";
import { updateLook } from "./draw";

const { NORMAL_1, LAYER, ALPHA, ERASE, SHADER } = BlendMode;

export function getBlendMode(twin: DisplayObjectInternal): string {
  return BlendMode.PUBLIC[twin._blendMode] ?? "normal";
}

export function setBlendMode(twin: DisplayObjectInternal, name: string): void {
  const mode = BlendMode.AMF.get(name);
  if (mode === undefined) Error.throwError(ArgumentError, 2008, "blendMode");
  if (mode !== SHADER) twin.__blendShader = null;
  if ((mode || NORMAL_1) === twin._blendMode) return;
  applyBlendMode(twin, mode);
  twin.__edited |= Edited.BLEND;
  twin.__setDirty(Dirty.CONTENT);
}

/** Takes a blend number, also one of a placement in a file; 0 counts as 1. */
export function applyBlendMode(twin: DisplayObjectInternal, mode: number): void {
  twin._blendMode = mode || NORMAL_1;
  twin._blendModeWithShader = mode === SHADER || WGLBlendModeShaders.sBlendModeWithShader.has(mode);
  twin._blendModeLayer = mode === LAYER ? 1 : 0;
  twin._blendModeLayerNeed = 0;
  twin._blendModeRequiresLayer = mode === ALPHA || mode === ERASE ? 1 : 0;
  twin.__setNeedCache();
  updateLook(twin);
}
