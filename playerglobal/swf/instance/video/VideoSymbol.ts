/*
 * Shows a video stored in a SWF file. The definition gives size, codec and smoothing, a
 * `NetStream` made for the object holds the picture, and the ratio of the placement picks the
 * frame. Ratio and timeline are remembered, because the stream is disposed of when the video
 * leaves the stage and a new one must show the same frame on return. On loading, the module also
 * enters the class and the start of video decoding into the tables that make symbols.
 */
import { addVideoObject } from "../../../display/engine/cachedObjects";
import { Dirty } from "../../../display/geometry/changes";
import type { Stage } from "../../../display/Stage";
import { Error } from "../../../kernel/errors/Error";
import type { uint } from "../../../kernel/numbers";
import { register } from "../../../kernel/register";
import { settings } from "../../../kernel/settings";
import { NetStream } from "../../../media/video/NetStream";
import { startVideo } from "../../../media/video/startVideo";
import { Video } from "../../../media/video/Video";
import type { SWFTimelineContainer } from "../../SWFTimelineContainer";
import { type Definition, symbolFactory } from "../../symbolFactory";
import { TagDefineVideoStream, type TagVideoFrame } from "../../tags/video";
import { bindToFile, leaveFile } from "../definitions";
import type { SymbolObject } from "../SymbolObject";
import { classes } from "../symbols";

/** A video of a SWF file. Its placements say which frame it shows. */
export class VideoSymbol extends Video implements SymbolObject {
  __tag!: TagDefineVideoStream | null;
  __data!: SWFTimelineContainer | null;
  private _ratio!: uint;
  private _timeline!: SWFTimelineContainer | null;

  static {
    // Start values stand on the prototype. Initialisers would run within the constructor and wipe
    // out a definition that `presetTag` had set before it.
    const fields = VideoSymbol.prototype;
    fields.__tag = null;
    fields.__data = null;
    fields._ratio = 0;
    fields._timeline = null;
    register(VideoSymbol, "zovir.__native.format.swf.instance::Video");
  }

  /** Takes what a plain video takes, or a definition. */
  constructor(...args: readonly unknown[]) {
    // Only two positive numbers are passed on as a size: `(320, 240)` is, `(320, 0)` is not. A
    // definition turns into NaN and so fails the test too.
    super(...((Number(args[0]) > 0 && Number(args[1]) > 0 ? args : []) as []));
    this.constructFromTag(...args);
  }

  presetTag(definition: Definition | null): void {
    if (!(definition instanceof TagDefineVideoStream)) return;
    this.__tag = definition;
    this._prepareStream(definition);
  }

  constructFromTag(...definitions: readonly unknown[]): void {
    const tag = definitions.find((each) => each instanceof TagDefineVideoStream) ?? this.__tag;
    if (tag === null) return;
    if (this.__data === null) bindToFile(this, tag);
    this.__width = tag.width;
    this.__height = tag.height;
    this.deblocking = tag.deblocking;
    this.smoothing = tag.smoothing;
    this._prepareStream(tag);
  }

  /** Frames stand in the timeline that shows them, or in the file's main one. */
  __setPlacedRatio(ratio: uint, timeline: SWFTimelineContainer): void {
    // Stored before the checks, so that a placement without a stream is not lost.
    this._ratio = ratio;
    this._timeline = timeline;
    const tag = this.__tag;
    const stream = this.__netStream;
    if (tag === null || stream === null) return;
    const id = stream.__getCharacterID();
    const frames = timeline.getVideoFrames(id) ?? tag.root?.getVideoFrames(id);
    if (frames) {
      // A repeated ratio brings no new frame, and then nothing is drawn again.
      const isNew = stream.__setFrameWithTag(frames as readonly TagVideoFrame[], ratio);
      if (isNew) this.__setDirty(Dirty.CONTENT);
    } else if (tag.numFrames > 0 && !settings.release) {
      throw new Error(`Can't find frames data at stream (${id})`);
    }
  }

  /** Off the stage, where it may stay for ever, a video holds no decoder. */
  override __broadcastSetStage(stage: Stage | null, isPart: boolean, silent = false): void {
    super.__broadcastSetStage(stage, isPart, silent);
    if (stage === null) this.__netStream?.dispose();
    else if (this.__tag !== null && this._timeline !== null) {
      // The stream has to come first, since a disposed one is still attached and would be asked
      // for the frame.
      this._prepareStream(this.__tag);
      this.__setPlacedRatio(this._ratio, this._timeline);
    }
  }

  override __stopAllMovieClips(unload: boolean, swfUID: number): void {
    leaveFile(this, swfUID);
    super.__stopAllMovieClips(unload, swfUID);
  }

  private _prepareStream(tag: TagDefineVideoStream): void {
    // A living stream is kept, so presetting, constructing and entering the stage may all call
    // this without making a second one.
    if (this.__netStream !== null && !this.__netStream._disposed) return;
    const stream = new NetStream();
    stream.__setCharacterID(tag.characterId);
    stream.__setCodecID(tag.codecId);
    this.attachNetStream(stream);
    addVideoObject(this);
  }
}

classes.Video = VideoSymbol;
classes.own.add(VideoSymbol);
symbolFactory.prepareVideo = startVideo;
