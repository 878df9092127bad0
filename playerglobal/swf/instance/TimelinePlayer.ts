import { setPublicScope } from "../../display/engine/dirty";
import { Dirty } from "../../display/geometry/changes";
import { Scene } from "../../display/Scene";
import { timelineObjects } from "../../display/stage/registries";
import { stageHook } from "../../events/stageHook";
import { Error } from "../../kernel/errors/Error";
import { ArgumentError } from "../../kernel/errors/topLevel";
import { logError } from "../../kernel/log";
import { int, type uint } from "../../kernel/numbers";
import { e2e } from "../../kernel/thrown";
import { frameClock } from "../../render/frameClock";
import type { FrameLabel } from "../FrameLabel";
import type { SWFTimelineContainer } from "../SWFTimelineContainer";
import type { TagDefineScalingGrid } from "../tags/TagDefineScalingGrid";
import type { Frame } from "../timeline/Frame";
import type { FrameObject } from "../timeline/FrameObject";
import { registeredSWFs } from "../usage";
import { unwrapFields, wrapFields } from "./offStageFields";
import type { SymbolObject } from "./SymbolObject";
import { showFrame } from "./showFrame";
import type { TimelineClip } from "./withTimeline";

export type FrameScript = () => unknown;

/** An object that the timeline has placed, with what it was last placed by. */
export interface TimelineRecord {
  readonly object: SymbolObject;
  frameObject: FrameObject;
}

/** So often scripts of new children may send their own timeline on before one frame is shown. */
const MOST_JUMPS = 100;
const NEVER = -1;

/**
 * Plays the timeline of one clip. A frame is the full list of what stands in it, so that going to any
 * frame means to compare two lists, whatever lies between them.
 */
export class TimelinePlayer {
  container: SWFTimelineContainer | null = null;
  isPlaying = false;
  /** What the timeline has placed, the lowest depth first. */
  placed: TimelineRecord[] = [];
  /** Empty between frames. */
  nextPlaced: TimelineRecord[] = [];
  /** Objects that left the timeline, by character. They are used again. */
  readonly pool = new Map<uint, TimelineRecord[]>();
  /** The list that the frame shown last has; frames that change nothing have the same. */
  shownObjects: readonly FrameObject[] | null = null;
  /** The children may differ from what the frame says, for instance since the program moved one. */
  isDisturbed = false;
  /** Places, in ascending order, of the children that the program added. They keep them. */
  readonly programPlaces: int[] = [];
  /** While the clip stands still off the stage: what its fields held. */
  wrappedFields: Map<string, unknown> | null = null;

  private readonly _clip: TimelineClip;
  private readonly _scripts = new Map<int, FrameScript>();
  /** The number of the frame that was shown, or whose script was run, last; 0 for none. */
  private _shownFrame = 0;
  private _evaluatedFrame = 0;
  private _isShowing = false;
  private _isHandled = false;
  /** Frames left to play off the stage. */
  private _framesOffStage = 1;
  /** Movie frame in which the clip stopped off the stage by itself. */
  private _stoppedAt = NEVER;
  private _scene: Scene | null = null;

  constructor(clip: TimelineClip) {
    this._clip = clip;
  }

  get currentFrame(): uint {
    return this._clip.__internal._currentFrame;
  }

  get totalFrames(): uint {
    return this._clip.__internal._totalFrames;
  }

  get frame(): Frame | null {
    return this.container?._frames[this.currentFrame - 1] ?? null;
  }

  get labels(): FrameLabel[] {
    return this.container?.getCurrentLabels().slice() ?? [];
  }

  get scene(): Scene {
    const name = this.container?._scenes[0]?.name ?? null;
    this._scene ??= new Scene(this.labels, name, this.totalFrames);
    return this._scene;
  }

  /** Builds the clip from a timeline, of which it plays no more than the given number of frames. */
  build(container: SWFTimelineContainer, mostFrames: number): void {
    this.container = container.__read();
    const internal = this._clip.__internal;
    const { characterId = 0 } = container as { characterId?: uint };
    internal.__swfUID = (container.root ?? container).uid ?? -1;
    internal.__swfTagUID = characterId;
    internal.__updateReferenceCount();
    internal._totalFrames = Math.max(1, Math.min(container._frames.length, mostFrames));
    internal._concatenatedTotalFrames = internal._totalFrames;
    this.takeScalingGrid();
    this.begin();
  }

  /** Nine slices scale each in its own way where the file says so. */
  takeScalingGrid(): void {
    const internal = this._clip.__internal;
    const tag = this.container?.getScalingGrid(internal.__swfTagUID) as TagDefineScalingGrid | null;
    internal._scale9Grid = tag?.splitter?.clone() ?? null;
  }

  /** Shows the first frame of a new clip, or of one that shall be as new. */
  begin(): void {
    const internal = this._clip.__internal;
    internal.__static = 1;
    internal.__staticContent = 1;
    internal._currentFrame = 1;
    this._shownFrame = 0;
    this._evaluatedFrame = 0;
    this._framesOffStage = internal._totalFrames;
    this._scripts.clear();
    this.isDisturbed = true;
    // This is no change to the content: it is the content.
    const scope = setPublicScope(0);
    try {
      this.update();
    } finally {
      setPublicScope(scope);
    }
    this.isPlaying = internal._totalFrames > 1;
    this.handle(true);
  }

  // What the program asks for.

  play(): void {
    this.isPlaying = this.totalFrames > 1;
    if (this.isPlaying) this.handle(true);
  }

  stop(): void {
    this.isPlaying = false;
  }

  /** The scripts of the frame run at the end of the movie frame. */
  goto(frame: unknown, plays: boolean): void {
    this._clip.__internal._currentFrame = this._find(frame);
    this.isPlaying = plays && this.totalFrames > 1;
    if (this.isPlaying || this._evaluatedFrame !== this.currentFrame) this.handle(true);
    this.update();
  }

  setScript(index: int, script: FrameScript | null): void {
    if (script === null) this._scripts.delete(index);
    else this._scripts.set(index, script);
  }

  hasLabel(name: string): boolean {
    return this.container?.frameIndexes.has(name) ?? false;
  }

  /** Any number leads to a frame; one too high, to the last. */
  private _find(frame: unknown): uint {
    const isNumber = frame !== null && frame !== "" && Number(frame) === int(frame);
    if (isNumber && int(frame) <= this.totalFrames) return Math.max(1, int(frame));
    const labelled = this.container?.frameIndexes.get(String(frame));
    if (labelled !== undefined) return Math.min(labelled, this.totalFrames);
    if (isNumber) return this.totalFrames;
    return Error.throwError(ArgumentError, 2109, String(frame));
  }

  // The frames of the movie.

  /** Has the stage call the two steps below, or no longer. */
  handle(isHandled: boolean): void {
    if (this._isHandled === isHandled) return;
    this._isHandled = isHandled;
    if (isHandled) timelineObjects.add(this._clip);
    else timelineObjects.remove(this._clip);
  }

  /** Goes on by one frame. */
  enter(): void {
    if (!this._isHandled || !this.isPlaying) return;
    // Of a clip that was made at the end of the last frame, no script may be left out.
    if (this._evaluatedFrame !== this.currentFrame) this.evaluate();
    if (!this.isPlaying || this._evaluatedFrame !== this.currentFrame) return;
    const internal = this._clip.__internal;
    internal._currentFrame =
      internal._currentFrame >= internal._totalFrames ? 1 : internal._currentFrame + 1;
    this.update();
  }

  /** Runs the scripts of a frame that was reached. `counts`: a movie frame ends. */
  exit(counts: boolean): void {
    if (!this._isHandled) return;
    if (this._evaluatedFrame !== this.currentFrame) this.evaluate();
    if (!this.isPlaying) {
      // A script may have sent the clip to another frame, whose turn comes next.
      if (this._evaluatedFrame === this.currentFrame) this.handle(false);
      return;
    }
    const internal = this._clip.__internal;
    if (internal._stage !== null) {
      this._framesOffStage = internal._concatenatedTotalFrames;
      // No picture of what stands around the clip may be kept with the clip in it.
      if (internal.__static === 1) internal.__setDirty(Dirty.LOOK);
    } else if (counts && --this._framesOffStage <= 0) this._stopOffStage();
  }

  /** An error in a script must not stop the movie. */
  evaluate(): void {
    this._evaluatedFrame = this.currentFrame;
    const script = this._scripts.get(this.currentFrame - 1);
    if (script === undefined) return;
    const scope = setPublicScope(1);
    try {
      script.call(this._clip);
    } catch (thrown) {
      const error = e2e(thrown);
      if (stageHook.current === null) logError(error.getStackTrace());
      else stageHook.current.handleError(error);
    } finally {
      setPublicScope(scope);
    }
  }

  /**
   * Shows the current frame. Constructors of new children may send the clip to another frame
   * meanwhile; that is shown when this one stands.
   */
  update(): void {
    if (this._isShowing) return;
    this._isShowing = true;
    try {
      for (let i = 0; this._shownFrame !== this.currentFrame && i < MOST_JUMPS; i++) {
        const isBackwards = this._shownFrame > this.currentFrame;
        this._shownFrame = this.currentFrame;
        const { frame } = this;
        if (frame === null || !registeredSWFs.has(this._clip.__internal.__swfUID)) return;
        showFrame(this, this._clip, frame, isBackwards);
      }
    } finally {
      this._isShowing = false;
    }
  }

  // Clips that nobody sees stop after one loop, and catch up when they are needed.

  get isStoppedOffStage(): boolean {
    return this._stoppedAt !== NEVER;
  }

  private _stopOffStage(): void {
    this.handle(false);
    this._stoppedAt = frameClock.frame;
    this.wrappedFields = wrapFields(this._clip);
  }

  /** The frames in between are neither shown, nor do their scripts run. */
  catchUp(): void {
    const elapsed = frameClock.frame - this._stoppedAt;
    this.forgetStop();
    // A program that has looked at the clip may look again: it plays on for another loop.
    this._framesOffStage = this._clip.__internal._concatenatedTotalFrames;
    if (elapsed > 0) {
      const internal = this._clip.__internal;
      internal._currentFrame += elapsed % internal._totalFrames;
      if (internal._currentFrame > internal._totalFrames)
        internal._currentFrame -= internal._totalFrames;
      this.update();
      if (this._evaluatedFrame !== this.currentFrame) this.evaluate();
    }
    if (this.isPlaying) this.handle(true);
  }

  forgetStop(): void {
    if (this._stoppedAt === NEVER) return;
    this._stoppedAt = NEVER;
    const fields = this.wrappedFields;
    this.wrappedFields = null;
    if (fields !== null) unwrapFields(this._clip, fields);
  }

  // The end.

  /** The clip has left its timeline: its scripts do not run any more. */
  unload(): void {
    this.forgetStop();
    this.isPlaying = false;
    this._evaluatedFrame = this.currentFrame;
  }

  /** The file is gone, and with it all that the clip could show. */
  release(): void {
    this.unload();
    this.handle(false);
    this.container = null;
    this.placed = [];
    this.pool.clear();
    this.shownObjects = null;
    this._scripts.clear();
    this._scene = null;
  }
}
