/*
 * Turns a sprite class into one that plays a timeline. Each clip owns a `TimelinePlayer`, made
 * when its internals are attached and given its frames by `constructFromTag`; the frame and stop
 * calls are passed on to it. A clip that was stopped off the stage may lag behind, so the methods
 * that read or change the child list first let it catch up. Changes are then reported to the
 * player, together with the indexes of the children that the program added.
 */
import type { DisplayObject } from "../../display/DisplayObject";
import type { Sprite } from "../../display/Sprite";
import type { Stage } from "../../display/Stage";
import type { TimelineObject } from "../../display/stage/registries";
import type { int } from "../../kernel/numbers";
import { SWFTimelineContainer } from "../SWFTimelineContainer";
import type { Definition } from "../symbolFactory";
import type { FrameObject } from "../timeline/FrameObject";
import { placeObject } from "./placeObject";
import { removeProgramChildren } from "./renew";
import type { SymbolObject } from "./SymbolObject";
import { retireAbsent } from "./showFrame";
import { TimelinePlayer } from "./TimelinePlayer";

/** A sprite that shows the frames of a timeline. */
export interface TimelineClip
  extends Sprite,
    Omit<SymbolObject, keyof DisplayObject>,
    Omit<TimelineObject, keyof DisplayObject> {
  __data: SWFTimelineContainer | null;
  __player: TimelinePlayer;
}

// biome-ignore lint/suspicious/noExplicitAny: the language asks for this form
type SpriteClass = new (...args: any[]) => Sprite;

/**
 * Gives a kind of sprites a timeline. The classes made with it declare the two fields, since fields
 * get their start values when a class is registered.
 */
export function withTimeline<Base extends SpriteClass>(base: Base) {
  return class extends base implements TimelineClip {
    /** Known before the constructor runs when a timeline places the clip. */
    __data!: SWFTimelineContainer | null;
    __player!: TimelinePlayer;

    override __attachInternal(): void {
      super.__attachInternal();
      // A player that is already there is kept, so attaching again does not lose its place in the
      // timeline.
      this.__player ??= new TimelinePlayer(this);
    }

    get __mostFrames(): number {
      // Sets no limit to the frames that are built; a class made with this can override it with a
      // lower number.
      return Number.POSITIVE_INFINITY;
    }

    presetTag(definition: Definition | null): void {
      if (definition instanceof SWFTimelineContainer) this.__data = definition;
    }

    /** Builds the clip, once, from the first timeline among the arguments, or from the preset one. */
    constructFromTag(...definitions: readonly unknown[]): void {
      // A player with a container has been built, so later calls change nothing. With neither an
      // argument nor a preset timeline, the clip stays unbuilt and a later call can still build
      // it.
      if (this.__player.container !== null) return;
      const given = definitions.find((each) => each instanceof SWFTimelineContainer);
      this.__data = given ?? this.__data;
      if (this.__data !== null) this.__player.build(this.__data, this.__mostFrames);
    }

    __renew(): void {
      removeProgramChildren(this);
      retireAbsent(this.__player, this);
      this.__player.takeScalingGrid();
      this.__player.begin();
    }

    __placeObject(child: DisplayObject, frameObject: FrameObject | null, replaced: boolean): void {
      const { container } = this.__player;
      if (container === null || frameObject === null) return;
      placeObject(this, container, child, frameObject, replaced);
    }

    __enterFrame(advance: boolean): void {
      if (advance) this.__player.enter();
    }

    __exitFrame(step: number): void {
      // Only whether the step is zero matters; 1 and 3 are the same here.
      this.__player.exit(step !== 0);
    }

    override __restoreTimeline(): void {
      // Costs one check when nothing is due, so it can stand before every access to the children.
      if (this.__player.isStoppedOffStage) this.__player.catchUp();
    }

    /** Parts of buttons come on the stage without an event. */
    override __broadcastSetStage(stage: Stage | null, isPart: boolean, silent = false): void {
      super.__broadcastSetStage(stage, isPart, silent);
      if (stage !== null) this.__restoreTimeline();
    }

    override __stopAllMovieClips(unload: boolean, swfUID: number): void {
      if (unload) this.__player.unload();
      else {
        // Catching up comes before stopping, so that the clip halts in the frame it should have
        // reached, not in the one where it was left.
        this.__restoreTimeline();
        this.__stopPlaying();
      }
      // A negative number matches no file. When the clip's own file is meant, player and clip both
      // let go of the timeline.
      if (swfUID >= 0 && swfUID === this.__internal.__swfUID) {
        this.__player.release();
        this.__data = null;
      }
      super.__stopAllMovieClips(unload, swfUID);
    }

    __stopPlaying(): void {
      this.__player.stop();
    }

    // Children that the program adds keep their places while those of the timeline come and go.

    override get numChildren(): int {
      this.__restoreTimeline();
      return super.numChildren;
    }

    override __contains(object: DisplayObject): boolean {
      this.__restoreTimeline();
      return super.__contains(object);
    }

    override __addChildAt(
      child: DisplayObject,
      index: number,
      silent = false,
      toMaskLayer = false,
    ): DisplayObject {
      this.__restoreTimeline();
      super.__addChildAt(child, index, silent, toMaskLayer);
      this.__player.isDisturbed = true;
      // Zero marks a child of the program. For a child of the timeline the places are left as they
      // are: they say where the program's children belong, not where they have just been pushed.
      if (child.__internal._createdByTimeline === 0) this.__findProgramPlaces();
      else child.__concatTotalFrames(this.__internal._concatenatedTotalFrames);
      return child;
    }

    override __removeChildAt(
      index: number,
      silent = false,
      keepStage = false,
    ): DisplayObject | null {
      this.__restoreTimeline();
      const child = super.__removeChildAt(index, silent, keepStage);
      this.__player.isDisturbed = true;
      // The index may have held nothing; then `undefined` is not 0 and the places stay.
      if (child?.__internal._createdByTimeline === 0) this.__findProgramPlaces();
      return child;
    }

    override __swapChildrenAt(index1: number, index2: number): void {
      this.__restoreTimeline();
      super.__swapChildrenAt(index1, index2);
      this.__player.isDisturbed = true;
      // A swap can move a child of the program whichever two are named, so the places are always
      // sought again.
      this.__findProgramPlaces();
    }

    __findProgramPlaces(): void {
      const { programPlaces } = this.__player;
      const { _children, _childrenLength } = this.__internal;
      // Emptied rather than replaced, as the array belongs to the player. With a timeline child,
      // an own one, another timeline child and another own one, the places become 1 and 3.
      programPlaces.length = 0;
      for (let i = 0; i < _childrenLength; i++) {
        if (_children![i]._createdByTimeline === 0) programPlaces.push(i);
      }
    }
  };
}
