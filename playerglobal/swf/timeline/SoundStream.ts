import type { uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { ByteArray } from "../../language/ByteArray";
import { Endian } from "../../language/Endian";
import { SoundCompression } from "../consts/media";

/** What stands in front of the MP3 frames of a block: counts of samples and of seek samples. */
const BLOCK_HEADER = 4;

/** What the tag in front of the blocks tells about them. */
export interface StreamHead {
  readonly streamSoundCompression: uint;
  readonly streamSoundRate: uint;
  readonly streamSoundSize: uint;
  readonly streamSoundType: uint;
}

/** The sound that is spread over the frames of a timeline. */
export class SoundStream {
  startFrame: uint = 0;
  /** Blocks so far. */
  numFrames: uint = 0;
  numSamples: uint = 0;
  compression: uint = 0;
  rate: uint = 0;
  size: uint = 0;
  type: uint = 0;
  /** The MP3 frames of all blocks. */
  readonly data = new ByteArray();

  static {
    register(SoundStream, "zovir.__native.format.swf.timeline::SoundStream", { plain: true });
  }

  static fromHead(head: StreamHead): SoundStream {
    const stream = new SoundStream();
    stream.compression = head.streamSoundCompression;
    stream.rate = head.streamSoundRate;
    stream.size = head.streamSoundSize;
    stream.type = head.streamSoundType;
    return stream;
  }

  /** Only MP3 is collected. */
  addBlock(block: ByteArray): void {
    this.numFrames++;
    if (this.compression !== SoundCompression.MP3 || block.length < BLOCK_HEADER) return;
    block.endian = Endian.LITTLE_ENDIAN;
    block.position = 0;
    const samples = block.readUnsignedShort();
    if (samples === 0) return;
    this.numSamples += samples;
    if (block.length > BLOCK_HEADER) this.data.writeBytes(block, BLOCK_HEADER);
  }

  toString(): string {
    return (
      `[SoundStream] StartFrame: ${this.startFrame}, Frames: ${this.numFrames}` +
      `, Samples: ${this.numSamples}, Bytes: ${this.data.length}`
    );
  }
}
