/*
 * Builds a SWF in memory for tests, with a video stream, a tag for each coded frame and a clip
 * that steps through them.
 */
import { library, place, sprite } from "../../../swf/instance/testing";
import type { SWF } from "../../../swf/SWF";
import { TagDefineVideoStream, TagVideoFrame } from "../../../swf/tags/video";
import { HEIGHT, WIDTH } from "./noiseVideo";

/** A file with a clip, character 2, that shows one frame of the video after the other. */
export function film(codecId: number, frames: readonly Uint8Array<ArrayBuffer>[]): SWF {
  const size = { width: WIDTH, height: HEIGHT, numFrames: frames.length };
  const video = Object.assign(new TagDefineVideoStream(), { characterId: 1, codecId, ...size });
  const content = frames.map((data, frameNum) => {
    const tag = Object.assign(new TagVideoFrame(), { streamId: 1, frameNum });
    // Takes the whole buffer behind the array, so each frame needs a buffer of its own.
    tag.videoData.__fromArrayBuffer(data.buffer);
    return tag;
  });
  // The first placement creates the video and later ones only move it; `ratio` counts 0, 1, 2 like
  // `frameNum` above.
  const placements = frames.map((_, ratio) => [
    place(1, ratio === 0 ? { characterId: 1, ratio } : { moves: true, ratio }),
  ]);
  return library([video, ...content, sprite(2, ...placements), place(1, { characterId: 2 })]);
}
