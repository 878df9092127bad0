/*
 * Holds the size and the stream of a video, while the `VideoInternal` from `__createInternal` does
 * the drawing. That object reads `__width`, `__height` and `__netStream` straight from here, so
 * these fields are the state that both share.
 */
import { DisplayObject } from "../../display/DisplayObject";
import { Dirty } from "../../display/geometry/changes";
import { int } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { strict } from "../../kernel/typeTests";
import { Camera } from "../devices/Camera";
import { NetStream } from "./NetStream";
import { VideoInternal } from "./VideoInternal";

/** Where a program states no size. */
const WIDTH = 320;
const HEIGHT = 240;

/** Shows the pictures of a stream. */
export class Video extends DisplayObject {
  __width!: int;
  __height!: int;
  __netStream!: NetStream | null;
  /** Both are kept for the program: pictures are drawn as they are. */
  deblocking!: int;
  smoothing!: boolean;

  static {
    // Values on the prototype exist before a constructor runs, so code that reads the fields
    // during `super()` finds 0, null or false and not undefined.
    const fields = Video.prototype;
    fields.__width = 0;
    fields.__height = 0;
    fields.__netStream = null;
    fields.deblocking = 0;
    fields.smoothing = false;
    register(Video, "zovir.media::Video");
  }

  constructor(width: int = WIDTH, height: int = HEIGHT) {
    super();
    this.__width = int(width);
    this.__height = int(height);
  }

  /**
   * A stored 0 reads as 320 here, while `VideoInternal` draws and measures with the raw `__width`.
   */
  get videoWidth(): int {
    return this.__width || WIDTH;
  }
  get videoHeight(): int {
    return this.__height || HEIGHT;
  }

  /** Null takes the stream away. */
  attachNetStream(stream: NetStream | null): void {
    // The stream that was attached before is let go without being disposed.
    this.__netStream = strict(stream, NetStream);
    this.__setDirty(Dirty.CONTENT);
  }

  /** Cameras are not shown. */
  attachCamera(source: Camera | null): void {
    strict(source, Camera);
  }

  clear(): void {}

  override toString(): string {
    return "[object Video]";
  }

  __attachedNetStream(): NetStream | null {
    return this.__netStream;
  }

  override __stopAllMovieClips(unload: boolean, swfUID: number): void {
    // A negative `swfUID` matches no video, even if the stored one is negative too. On a match the
    // stream is disposed and dropped.
    if (swfUID >= 0 && swfUID === this.__internal.__swfUID) {
      this.__netStream?.dispose();
      this.__netStream = null;
    }
    super.__stopAllMovieClips(unload, swfUID);
  }

  override __createInternal(): VideoInternal {
    return new VideoInternal(this);
  }
}
