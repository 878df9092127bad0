/*
 * Reads, writes and lists the two tags that make up an embedded video. TagDefineVideoStream
 * describes the stream as a whole: its size, frame count, smoothing and codec. Each TagVideoFrame
 * brings the encoded data of one frame and points to its stream by streamId, which matches the
 * stream's characterId. The codec data is carried as bytes and not decoded here, and nothing here
 * checks the frame count against the frames that follow.
 */
import type { uint } from "../../kernel/numbers";
import { ByteArray } from "../../language/ByteArray";
import { VideoCodecID, VideoDeblockingType } from "../consts/media";
import { TagType } from "../consts/TagType";
import { IDefinitionTag } from "../ITag";
import type { SWFData } from "../SWFData";
import { registerTag, TagBase } from "../TagBase";
import { takeBytes } from "./byteViews";

/** A video, whose frames follow in tags of their own. */
export class TagDefineVideoStream extends TagBase implements IDefinitionTag {
  static readonly TYPE: uint = TagType.DefineVideoStream;

  characterId: uint = 0;
  numFrames: uint = 0;
  width: uint = 0;
  height: uint = 0;
  deblocking: uint = 0;
  smoothing = false;
  codecId: uint = 0;

  static {
    registerTag(TagDefineVideoStream, "DefineVideoStream", 6, { implements: IDefinitionTag });
  }

  override parse(data: SWFData): void {
    this.characterId = data.readUI16();
    this.numFrames = data.readUI16();
    this.width = data.readUI16();
    this.height = data.readUI16();
    const flags = data.readUI8();
    // Bit 0 is the smoothing and bits 1 to 3 are the deblocking: a byte of 5 gives deblocking 2
    // and smoothing on. The upper four bits are dropped and written as zero.
    this.deblocking = (flags >> 1) & 7;
    this.smoothing = (flags & 1) === 1;
    this.codecId = data.readUI8();
  }

  clone(): TagDefineVideoStream {
    // All fields are plain values, so copying them one by one gives an independent tag. A new
    // field has to be added here too.
    const copy = new TagDefineVideoStream();
    copy.characterId = this.characterId;
    copy.numFrames = this.numFrames;
    copy.width = this.width;
    copy.height = this.height;
    copy.deblocking = this.deblocking;
    copy.smoothing = this.smoothing;
    copy.codecId = this.codecId;
    return copy;
  }

  protected override writeContent(content: SWFData): void {
    content.writeUI16(this.characterId);
    content.writeUI16(this.numFrames);
    content.writeUI16(this.width);
    content.writeUI16(this.height);
    content.writeUI8(((this.deblocking & 7) << 1) | (this.smoothing ? 1 : 0));
    content.writeUI8(this.codecId);
  }

  protected override describe(): string {
    return [
      `ID: ${this.characterId}`,
      `Frames: ${this.numFrames}`,
      `Width: ${this.width}`,
      `Height: ${this.height}`,
      `Deblocking: ${VideoDeblockingType.toString(this.deblocking)}`,
      `Smoothing: ${this.smoothing}`,
      `Codec: ${VideoCodecID.toString(this.codecId)}`,
    ].join(", ");
  }
}

/** One frame of a video. */
export class TagVideoFrame extends TagBase {
  static readonly TYPE: uint = TagType.VideoFrame;

  streamId: uint = 0;
  frameNum: uint = 0;
  /**
   * Starts as an empty array, so the getter has something to give before parse has run.
   */
  private _videoData = new ByteArray();

  static {
    registerTag(TagVideoFrame, "VideoFrame", 6);
  }

  get videoData(): ByteArray {
    return this._videoData;
  }

  override parse(data: SWFData, length: uint): void {
    const end = data.position + length;
    this.streamId = data.readUI16();
    this.frameNum = data.readUI16();
    // The data has no length of its own: it is whatever follows the two numbers, so a record of 10
    // bytes leaves 6. The second argument is the end position, not a count, and must be worked out
    // before the first read.
    this._videoData = takeBytes(data, end);
  }

  protected override writeContent(content: SWFData): void {
    content.writeUI16(this.streamId);
    content.writeUI16(this.frameNum);
    content.writeBytes(this._videoData);
  }

  protected override describe(): string {
    return `StreamID: ${this.streamId}, Frame: ${this.frameNum}`;
  }
}
