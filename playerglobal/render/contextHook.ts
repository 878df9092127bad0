import type { WebGLContext2D } from "./WebGLContext2D";

/** The drawing contexts of the stages; start-up fills it. */
interface ContextHook {
  /** Makes the context of a stage on its first call. */
  getCtx(stageIndex: number): WebGLContext2D;
}
/** Empty where nothing can be drawn, as in Node. */
export const contextHook: { current: ContextHook | null } = { current: null };
