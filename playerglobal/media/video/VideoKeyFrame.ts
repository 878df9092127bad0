import { AS3Object } from "../../kernel/AS3Object";
import type { int, uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";

/** A frame of a stream that needs no other one, in a list by their numbers. */
export class VideoKeyFrame extends AS3Object {
  frameIndex: int;
  /** How many frames after it are known to build on it. */
  deltaFrames: uint = 0;
  prevKeyFrame: VideoKeyFrame | null = null;
  nextKeyFrame: VideoKeyFrame | null = null;

  static {
    register(VideoKeyFrame, "zovir.__native.media::VideoKeyFrame", { plain: true });
  }

  constructor(frameIndex: int = 0) {
    super();
    this.frameIndex = frameIndex;
  }

  setDeltaFrame(frame: int): void {
    this.deltaFrames = Math.max(this.deltaFrames, frame - this.frameIndex);
  }

  hasFrame(frame: int): boolean {
    return frame >= this.frameIndex && frame <= this.frameIndex + this.deltaFrames;
  }

  /** The last key frame up to that number; null when all come later. */
  __lastUpTo(frame: int): VideoKeyFrame | null {
    let found: VideoKeyFrame | null = this;
    while (found !== null && found.frameIndex > frame) found = found.prevKeyFrame;
    while (found?.nextKeyFrame && found.nextKeyFrame.frameIndex <= frame)
      found = found.nextKeyFrame;
    return found;
  }

  /** Takes its place in the list of another one. */
  __join(other: VideoKeyFrame): void {
    const before = other.__lastUpTo(this.frameIndex);
    let after = before === null ? other : before.nextKeyFrame;
    while (before === null && after?.prevKeyFrame) after = after.prevKeyFrame;
    this.prevKeyFrame = before;
    this.nextKeyFrame = after;
    if (before !== null) before.nextKeyFrame = this;
    if (after !== null) after.prevKeyFrame = this;
  }
}
