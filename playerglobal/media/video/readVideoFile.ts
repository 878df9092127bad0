/** The frames of a video file, as places in its bytes. */
export interface VideoFile {
  readonly codecId: number;
  readonly fps: number;
  /** Of the coded picture, the last columns and rows are not to be seen. */
  readonly hiddenColumns: number;
  readonly hiddenRows: number;
  readonly frames: readonly FramePlace[];
}

interface FramePlace {
  readonly at: number;
  readonly size: number;
}

const SIGNATURE = [0x46, 0x4c, 0x56];
/** Where the header tells its length. */
const LENGTH_AT = 5;
const HEADER = 9;
/** The length of the tag before stands ahead of each tag. */
const BETWEEN_TAGS = 4;
const TAG_HEADER = 11;
const VIDEO_TAG = 9;
/** Before a frame: its codec, and what is hidden of the picture. */
const FRAME_HEADER = 2;

/** Reads a FLV file; null when it is none, or has no video. A tag that is cut off ends it. */
export function readVideoFile(bytes: Uint8Array): VideoFile | null {
  if (bytes.length < HEADER || SIGNATURE.some((byte, i) => bytes[i] !== byte)) return null;
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.length);
  const frames: FramePlace[] = [];
  let first = 0;
  let lastTime = 0;
  for (let at = view.getUint32(LENGTH_AT) + BETWEEN_TAGS; at + TAG_HEADER < bytes.length; ) {
    const size = view.getUint32(at) & 0xffffff;
    const content = at + TAG_HEADER;
    if (content + size > bytes.length) break;
    if (bytes[at] === VIDEO_TAG && size > FRAME_HEADER) {
      first ||= content;
      lastTime = view.getUint32(at + 4) >>> 8;
      frames.push({ at: content + FRAME_HEADER, size: size - FRAME_HEADER });
    }
    at = content + size + BETWEEN_TAGS;
  }
  if (frames.length === 0) return null;
  return {
    codecId: bytes[first] & 15,
    fps: lastTime === 0 ? 0 : (1000 * (frames.length - 1)) / lastTime,
    hiddenColumns: bytes[first + 1] >> 4,
    hiddenRows: bytes[first + 1] & 15,
    frames,
  };
}
