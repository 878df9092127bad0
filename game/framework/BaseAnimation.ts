import type { MovieClip } from "zovir/display";
import { Error } from "zovir/errors";
import { logError, register, trace } from "zovir/model";
import { Base } from "./Base";

export type ClipClass = new () => MovieClip;

/** Plays the parts of a clip that begin at its labels. */
export class BaseAnimation extends Base {
  i_mc: MovieClip;
  /** Shown whenever another animation is over. */
  staticFrame: string | null;
  isCyclicAnimation = false;
  stopInTheEnd = false;
  traceFrame = false;
  protected frameAnimation: string | null = null;
  /** The first and the last frame of each part. */
  private readonly _parts = new Map<string, readonly [first: number, last: number]>();
  /** Where the end of a part is waited for; 0 for nowhere. */
  private stopFrame = 0;

  static {
    register(BaseAnimation, "VurArev.GameTemplate::BaseAnimation");
  }

  /** Plays the given clip where it is, or else a new one of the class, which becomes its child. */
  constructor(
    clipClass: ClipClass | null,
    clip: MovieClip | null = null,
    staticFrame: string | null = null,
  ) {
    super();
    if (!clip && !clipClass) throw new Error("An animation needs a clip or the class of one.");
    this.i_mc = clip ?? new clipClass!();
    if (!clip) this.addChild(this.i_mc);
    this.staticFrame = staticFrame;
    const labels = this.i_mc.currentLabels;
    labels.forEach(({ name, frame }, i) => {
      this._parts.set(name, [frame, (labels[i + 1]?.frame ?? this.i_mc.totalFrames + 1) - 1]);
    });
    if (staticFrame) this.showStatic();
  }

  /** The label that is shown now. */
  get anim(): string | null {
    return this.frameAnimation;
  }

  /** A cyclic part stops on its last frame; after another one the static frame is shown. */
  showAnimation(label: string, cyclic = false, stopInTheEnd = false): void {
    this.isCyclicAnimation = cyclic;
    this.stopInTheEnd = stopInTheEnd;
    this.delWaitFinish();
    this.goTo(label);
    this.stopFrame = this._parts.get(label)?.[1] ?? 0;
    if (this.stopFrame > 0) this.i_mc.addFrameScript(this.stopFrame - 1, this.onFinishAnimation);
  }

  showStatic(): void {
    this.showAnimation(this.staticFrame ?? "", true);
  }

  onFinishAnimation(): void {
    this.delWaitFinish();
    if (this.stopInTheEnd || this.isCyclicAnimation) this.i_mc.stop();
    else this.showStatic();
  }

  /** A label that the clip lacks changes nothing. */
  protected goTo(label: string): void {
    try {
      if (label) this.i_mc.gotoAndPlay(label);
      this.frameAnimation = label;
    } catch (error) {
      logError((error as Error).message);
    }
    if (this.traceFrame) trace("showAnimation", this.frameAnimation);
  }

  protected delWaitFinish(): void {
    if (this.stopFrame > 0) this.i_mc.addFrameScript(this.stopFrame - 1, null);
    this.stopFrame = 0;
  }
}
