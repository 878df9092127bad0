import type { MovieClip } from "zovir/display";
import { register } from "zovir/model";
import { BaseAnimation1f } from "../framework/BaseAnimation1f";

/** The animations of somebody, by name. Who is animated decides what follows one that has ended. */
export class WumbaAnim extends BaseAnimation1f {
  onEndHandler: (() => void) | null = null;
  private readonly _names: ReadonlySet<string>;

  static {
    register(WumbaAnim, "VurArev::WumbaAnim");
  }

  constructor(clip: MovieClip) {
    super(null, clip, "stand");
    this._names = new Set(clip.currentLabels.map(({ name }) => name));
  }

  hasLabel(name: string): boolean {
    return this._names.has(name);
  }

  override onEndAnimation(): void {
    this.onEndHandler?.();
  }
}
