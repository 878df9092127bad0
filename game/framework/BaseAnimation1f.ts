import { MovieClip } from "zovir/display";
import { register } from "zovir/model";
import { BaseAnimation } from "./BaseAnimation";

/** For clips with one frame a label, in which a clip of its own plays the animation. */
export class BaseAnimation1f extends BaseAnimation {
  /** Called when an animation that is not cyclic has ended. */
  endHandler!: (() => void) | null;
  /** The clip whose last frame is waited for. */
  private _watched!: MovieClip | null;
  /** The clip that was stopped at its end. */
  private _ended!: MovieClip | null;

  static {
    // The base's constructor shows the static frame, before initialisers of this class would run.
    const fields = BaseAnimation1f.prototype;
    fields.endHandler = null;
    fields._watched = null;
    fields._ended = null;
    register(BaseAnimation1f, "VurArev.GameTemplate::BaseAnimation1f");
  }

  /** The third argument is without effect: what is not cyclic always stops at its end. */
  override showAnimation(label: string, cyclic = true, _stopInTheEnd = false): void {
    this.isCyclicAnimation = cyclic;
    this.delAnimationInnerScript(false);
    this.goTo(label);
    this.i_mc.stop();
    const inner = this.get_inner_mc();
    if (inner !== null && inner === this._ended) inner.gotoAndPlay(1);
    this._ended = null;
    if (!cyclic) this.onMcFrame();
  }

  /** The clip that plays within the frame; null when there is none. */
  get_inner_mc(clip: MovieClip | null = null): MovieClip | null {
    const outer = clip ?? this.i_mc;
    const inner =
      outer.getChildByName("in_mc") ?? (outer.numChildren > 0 ? outer.getChildAt(0) : null);
    return inner instanceof MovieClip ? inner : null;
  }

  /** Called at the end of an animation that is not cyclic. */
  onEndAnimation(): void {
    this.endHandler?.();
    this.handleAction();
  }

  protected handleAction(): void {
    this.showStatic();
  }

  onMcFrame(): void {
    const inner = this.get_inner_mc();
    if (inner === null) this.handleAction();
    else if (inner.totalFrames === 1) this.onMcFrameInner();
    else {
      this._watched = inner;
      inner.addFrameScript(inner.totalFrames - 1, this.onMcFrameInner);
    }
  }

  onMcFrameInner(): void {
    this.delAnimationInnerScript(true);
    this.onEndAnimation();
  }

  protected delAnimationInnerScript(stop = true): void {
    const inner = this._watched;
    this._watched = null;
    if (inner === null) return;
    inner.addFrameScript(inner.totalFrames - 1, null);
    if (!stop) return;
    inner.stop();
    this._ended = inner;
  }
}
