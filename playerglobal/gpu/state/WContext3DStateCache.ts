/*
 * Keeps the last value reported for a device setting and answers whether the caller has to apply
 * the new one. Reports of single settings pass through `_report`; the viewport compares four
 * numbers as one setting, and registers are not compared at all. `disableCache` is shared by all
 * instances and starts true, so every report answers true until it is turned off. The class only
 * records and answers; applying the setting is up to the caller.
 */
import { register } from "../../kernel/register";

const FLOATS_PER_REGISTER = 4;
const MAX_NUM_REGISTERS = 1024;
const UNKNOWN_REGISTER = -999999999;

/**
 * Fields that `_report` may compare and store by name. The viewport's four are absent because
 * `updateViewport` handles them together.
 */
type Setting =
  | "_srcBlendFactor"
  | "_srcBlendFactorAlpha"
  | "_destBlendFactor"
  | "_destBlendFactorAlpha"
  | "_equation"
  | "_equationAlpha"
  | "_depthTestEnabled"
  | "_depthTestMask"
  | "_depthTestCompareMode"
  | "_program"
  | "_cullingMode"
  | "_activeTexture"
  | "_activeVertexArray";

/**
 * Remembers the settings that callers asked the device for, in the device's codes. Each report
 * answers whether the setting has to be applied; with `disableCache` on that is always so.
 * Repeated GL calls are held back one level lower, by `GLState`, which sees all of them.
 */
export class WContext3DStateCache {
  static disableCache = true;
  static readonly FLOATS_PER_REGISTER = FLOATS_PER_REGISTER;
  static readonly MAX_NUM_REGISTERS = MAX_NUM_REGISTERS;

  /**
   * With the cache on, a first report equal to the starting value answers false: 0 does for this
   * field, while `_destBlendFactor` starts at null and lets any number through.
   */
  _srcBlendFactor: number | null = 0;
  _srcBlendFactorAlpha: number | null = 0;
  _destBlendFactor: number | null = null;
  _destBlendFactorAlpha: number | null = null;
  _equation: number | null = 0;
  _equationAlpha: number | null = 0;
  _depthTestEnabled = false;
  _depthTestMask = false;
  _depthTestCompareMode: number | null = null;
  _program: object | null = null;
  _cullingMode: number | null = null;
  _activeTexture = -1;
  _activeVertexArray = -1;
  _viewportOriginX = -1;
  _viewportOriginY = -1;
  _viewportWidth = -1;
  _viewportHeight = -1;
  readonly _registers = new Array<number>(FLOATS_PER_REGISTER * MAX_NUM_REGISTERS);

  static {
    register(this, "zovir.__native.renderer3D.state::WContext3DStateCache", { plain: true });
  }

  constructor() {
    // The array has a length but no elements until this fills its 4 * 1024 slots.
    this.clearRegisters();
  }

  /**
   * Repeats the starting values of the fields, so a change to one there belongs here too.
   * `disableCache` stays as it is.
   */
  clearSettings(): void {
    this._srcBlendFactor = 0;
    this._srcBlendFactorAlpha = 0;
    this._destBlendFactor = null;
    this._destBlendFactorAlpha = null;
    this._equation = 0;
    this._equationAlpha = 0;
    this._depthTestEnabled = false;
    this._depthTestMask = false;
    this._depthTestCompareMode = null;
    this._program = null;
    this._cullingMode = null;
    this._activeTexture = -1;
    this._activeVertexArray = -1;
    this._viewportOriginX = -1;
    this._viewportOriginY = -1;
    this._viewportWidth = -1;
    this._viewportHeight = -1;
    this.clearRegisters();
  }

  clearRegisters(): void {
    this._registers.fill(UNKNOWN_REGISTER);
  }

  updateBlendSrcFactor(factor: number | null): boolean {
    return this._report("_srcBlendFactor", factor);
  }

  updateBlendDestFactor(factor: number | null): boolean {
    return this._report("_destBlendFactor", factor);
  }

  updateBlendEquation(equation: number | null): boolean {
    return this._report("_equation", equation);
  }

  updateBlendSrcFactorAlpha(factor: number | null): boolean {
    return this._report("_srcBlendFactorAlpha", factor);
  }

  updateBlendDestFactorAlpha(factor: number | null): boolean {
    return this._report("_destBlendFactorAlpha", factor);
  }

  updateBlendEquationAlpha(equation: number | null): boolean {
    return this._report("_equationAlpha", equation);
  }

  updateDepthTestEnabled(enabled: boolean): boolean {
    return this._report("_depthTestEnabled", enabled);
  }

  updateDepthTestMask(mask: boolean): boolean {
    return this._report("_depthTestMask", mask);
  }

  updateDepthCompareMode(mode: number): boolean {
    return this._report("_depthTestCompareMode", mode);
  }

  updateCullingMode(mode: number): boolean {
    return this._report("_cullingMode", mode);
  }

  updateProgram3D(program: object | null): boolean {
    return this._report("_program", program);
  }

  updateActiveTextureSample(unit: number): boolean {
    return this._report("_activeTexture", unit);
  }

  updateActiveVertexArray(index: number): boolean {
    return this._report("_activeVertexArray", index);
  }

  /**
   * Compares and stores nothing, so registers count as changed on each call and `_registers` keeps
   * its filler.
   */
  updateRegisters(_data: unknown, _firstRegister: number, _count: number): boolean {
    return true;
  }

  updateViewport(x: number, y: number, width: number, height: number): boolean {
    // After (0, 0, 8, 8), a report of (0, 0, 4, 8) differs in width alone, which is enough to
    // answer true.
    if (
      !WContext3DStateCache.disableCache &&
      this._viewportOriginX === x &&
      this._viewportOriginY === y &&
      this._viewportWidth === width &&
      this._viewportHeight === height
    ) {
      return false;
    }
    this._viewportOriginX = x;
    this._viewportOriginY = y;
    this._viewportWidth = width;
    this._viewportHeight = height;
    return true;
  }

  /**
   * Stores the value even while the cache is disabled, so comparisons start from current values
   * once it is turned on. Objects such as the program are compared by identity.
   */
  private _report<S extends Setting>(setting: S, value: this[S]): boolean {
    if (!WContext3DStateCache.disableCache && this[setting] === value) return false;
    this[setting] = value;
    return true;
  }
}
