/*
 * Presents a timeline to scripts as a movie clip, with __player holding the position, labels,
 * scripts and playing state. Members that depend on the current frame or change it call
 * __restoreTimeline before they ask the player; frame counts, the label list and isPlaying are
 * read without it. Mouse events pass through here as well: they move clips in button mode to the
 * frame labelled for the pointer's state, and only then is the event dispatched.
 */
import { MovieClip } from "../../display/MovieClip";
import type { Scene } from "../../display/Scene";
import type { Event } from "../../events/Event";
import { MouseEvent } from "../../events/input/MouseEvent";
import { int } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import type { FrameLabel } from "../FrameLabel";
import type { FrameScript, TimelinePlayer } from "./TimelinePlayer";
import { withTimeline } from "./withTimeline";

/** The frame that a clip in button mode goes to, where it has one of that name. */
const POINTER_LABELS: ReadonlyMap<string, string> = new Map([
  [MouseEvent.MOUSE_DOWN, "_down"],
  [MouseEvent.MOUSE_OUT, "_up"],
  [MouseEvent.MOUSE_OVER, "_over"],
  [MouseEvent.MOUSE_UP, "_over"],
]);

/** A clip of a SWF file. Symbol classes pass their definition to the constructor. */
export class MovieClipSymbol extends withTimeline(MovieClip) {
  static {
    // The cast is needed because __player is typed as never null, while the prototype starts it at
    // null.
    const fields = MovieClipSymbol.prototype as { __player: TimelinePlayer | null };
    fields.__player = null;
    MovieClipSymbol.prototype.__data = null;
    register(MovieClipSymbol, "zovir.__native.format.swf.instance::MovieClip");
  }

  constructor(...definitions: readonly unknown[]) {
    super();
    this.constructFromTag(...definitions);
  }

  override get currentFrame(): int {
    this.__restoreTimeline();
    return this.__player.currentFrame;
  }

  /** The label of this very frame. */
  override get currentFrameLabel(): string | null {
    this.__restoreTimeline();
    // Takes the first entry of the frame, where currentLabel takes the last. No frame or no label
    // gives null.
    return this.__player.frame?.currentFrameLabel?.[0] ?? null;
  }

  /** The last label up to this frame. */
  override get currentLabel(): string | null {
    this.__restoreTimeline();
    return this.__player.frame?.currentLabel?.at(-1) ?? null;
  }

  override get currentLabels(): FrameLabel[] {
    return this.__player.labels;
  }

  override get currentScene(): Scene {
    this.__restoreTimeline();
    return this.__player.scene;
  }

  override get scenes(): Scene[] {
    return [this.currentScene];
  }

  override get framesLoaded(): int {
    // Equals totalFrames, so a script that waits for the two to match goes on at once.
    return this.__player.totalFrames;
  }

  override get totalFrames(): int {
    return this.__player.totalFrames;
  }

  override get isPlaying(): boolean {
    return this.__player.isPlaying;
  }

  /** A later script takes the place of an earlier one. */
  override addFrameScript(...scripts: unknown[]): void {
    this.__restoreTimeline();
    // Arguments come in pairs of frame and script: (2, f, 5, null) sets f for 2 and null for 5.
    // Anything that is not a function, also a missing last script, counts as null.
    for (let i = 0; i < scripts.length; i += 2) {
      const script = scripts[i + 1];
      const isScript = typeof script === "function";
      this.__player.setScript(int(scripts[i]), isScript ? (script as FrameScript) : null);
    }
  }

  /** All frames are in one scene. */
  override gotoAndPlay(frame: number | string, _scene: string | null = null): void {
    this.__restoreTimeline();
    this.__player.goto(frame, true);
  }

  override gotoAndStop(frame: number | string, _scene: string | null = null): void {
    this.__restoreTimeline();
    this.__player.goto(frame, false);
  }

  override nextFrame(): void {
    this.__restoreTimeline();
    // Read after the restore, so that the step counts from the restored frame. No bound is checked
    // here: on the last frame, goto gets a number past the end.
    this.__player.goto(this.__player.currentFrame + 1, false);
  }

  override prevFrame(): void {
    this.__restoreTimeline();
    this.__player.goto(this.__player.currentFrame - 1, false);
  }

  override play(): void {
    this.__restoreTimeline();
    this.__player.play();
  }

  override stop(): void {
    this.__restoreTimeline();
    this.__player.stop();
  }

  /** Also the clips around the one that takes the pointer may be buttons. */
  override __dispatchMouse(event: Event): boolean {
    const label = POINTER_LABELS.get(event._type);
    // Goes from the nearest parent outwards and passes over objects of other kinds; the clip
    // itself follows after the loop. All of this precedes the dispatch, so a listener finds the
    // frames already changed.
    for (let at = this.__eventParent; label !== undefined && at !== null; at = at.__eventParent) {
      if (at instanceof MovieClipSymbol) at.__showPointerState(label);
    }
    if (label !== undefined) this.__showPointerState(label);
    return super.__dispatchMouse(event);
  }

  __showPointerState(label: string): void {
    // Checked before anything moves: a clip without the label stays where it is. With all labels
    // present, a press and release leads to "_down" and then "_over".
    if (!this._buttonMode || !this.__player.hasLabel(label)) return;
    this.__restoreTimeline();
    this.__player.goto(label, false);
  }
}
