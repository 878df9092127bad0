/*
 * Reads and sets an object's blend mode, which is kept as a number and told to programs by name.
 * The setter checks the name and records the edit; the flags for layers and shaders are derived in
 * `applyBlendMode`, which can also be called without marking an edit.
 */
import { Error } from "../../kernel/errors/Error";
import { ArgumentError } from "../../kernel/errors/topLevel";
import { WGLBlendModeShaders } from "../../render/programs/WGLBlendModeShaders";
import { BlendMode } from "../../swf/consts/BlendMode";
import { Dirty, Edited } from "../geometry/changes";
import type { DisplayObjectInternal } from "./DisplayObjectInternal";
import { updateLook } from "./draw";

const { NORMAL_1, LAYER, ALPHA, ERASE, SHADER } = BlendMode;

export function getBlendMode(internal: DisplayObjectInternal): string {
  return BlendMode.PUBLIC[internal._blendMode] ?? "normal";
}

export function setBlendMode(internal: DisplayObjectInternal, name: string): void {
  const mode = BlendMode.AMF.get(name);
  if (mode === undefined) Error.throwError(ArgumentError, 2008, "blendMode");
  // Done before the early return, so the shader goes even if the number stays the same.
  if (mode !== SHADER) internal.__blendShader = null;
  // Compared in the stored form, where 0 has become `NORMAL_1`.
  if ((mode || NORMAL_1) === internal._blendMode) return;
  applyBlendMode(internal, mode);
  internal.__edited |= Edited.BLEND;
  internal.__setDirty(Dirty.CONTENT);
}

/** Takes a blend number, also one of a placement in a file; 0 counts as 1. */
export function applyBlendMode(internal: DisplayObjectInternal, mode: number): void {
  internal._blendMode = mode || NORMAL_1;
  internal._blendModeWithShader =
    mode === SHADER || WGLBlendModeShaders.sBlendModeWithShader.has(mode);
  internal._blendModeLayer = mode === LAYER ? 1 : 0;
  internal._blendModeLayerNeed = 0;
  internal._blendModeRequiresLayer = mode === ALPHA || mode === ERASE ? 1 : 0;
  internal.__setNeedCache();
  updateLook(internal);
}
