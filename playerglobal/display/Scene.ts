/*
 * Describes a stretch of frames by its labels, name and frame count, all fixed at construction.
 * `MovieClip` uses a single one, with no labels, no name and one frame, for all its objects.
 */
import { AS3Object } from "../kernel/AS3Object";
import { int } from "../kernel/numbers";
import { register } from "../kernel/register";
import { is } from "../kernel/typeTests";
import type { FrameLabel } from "../swf/FrameLabel";

/** A part of a timeline. */
export class Scene extends AS3Object {
  private readonly _labels: readonly FrameLabel[] | null;
  private readonly _name: string | null;
  private readonly _numFrames: int;

  static {
    register(Scene, "zovir.display::Scene");
  }

  /** Labels come before the name; a value of another type counts as missing. */
  constructor(labels?: unknown, name?: unknown, numFrames?: unknown) {
    super();
    // The array is kept without a copy, but the getter hands out a copy, so callers cannot change
    // the scene through it.
    this._labels = Array.isArray(labels) ? labels : null;
    this._name = is(name, String) ? name : null;
    this._numFrames = is(numFrames, int) ? numFrames : 0;
  }

  get labels(): FrameLabel[] {
    return this._labels?.slice() ?? [];
  }
  get name(): string | null {
    return this._name;
  }
  get numFrames(): int {
    return this._numFrames;
  }

  override toString(): string {
    return "[object Scene]";
  }
}
