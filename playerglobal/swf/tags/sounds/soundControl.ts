/*
 * Reads, writes and prints the tags by which a timeline starts sounds, and those that describe and
 * carry the sound streamed along with its frames. Each tag's parse takes the fields from SWFData
 * in the order in which writeContent puts them back, so the two have to change together. The form
 * of the stream stands in a head tag, while a block holds bare bytes that stay undecoded here.
 * Static blocks register the classes as soon as the module loads.
 */
import type { uint } from "../../../kernel/numbers";
import { ByteArray } from "../../../language/ByteArray";
import { SoundCompression, SoundRate, SoundSize, SoundType } from "../../consts/media";
import { TagType } from "../../consts/TagType";
import { SWFSoundInfo } from "../../data/SWFSoundInfo";
import type { SWFData } from "../../SWFData";
import { registerTag, TagBase } from "../../TagBase";
import { takeBytes } from "../byteViews";

/* Sounds of a timeline: those that a frame starts, and the one that runs along with the frames. */

/** Starts or stops a sound when its frame is shown. */
export class TagStartSound extends TagBase {
  static readonly TYPE: uint = TagType.StartSound;

  soundId: uint = 0;
  soundInfo = new SWFSoundInfo();

  static {
    registerTag(TagStartSound, "StartSound", 1);
  }

  override parse(data: SWFData): void {
    this.soundId = data.readUI16();
    this.soundInfo = data.readSOUNDINFO();
  }

  protected override writeContent(content: SWFData): void {
    content.writeUI16(this.soundId);
    content.writeSOUNDINFO(this.soundInfo);
  }

  protected override describe(): string {
    return `SoundID: ${this.soundId}, SoundInfo: ${this.soundInfo}`;
  }
}

/** The same with the name of a class for the sound. These sounds are not played. */
export class TagStartSound2 extends TagBase {
  static readonly TYPE: uint = TagType.StartSound2;

  soundClassName = "";
  soundInfo = new SWFSoundInfo();

  static {
    registerTag(TagStartSound2, "StartSound2", 9, { level: 2 });
  }

  override parse(data: SWFData): void {
    // The name stands where TagStartSound has a 16-bit id; the sound info after it is read in the
    // same way.
    this.soundClassName = data.readString();
    this.soundInfo = data.readSOUNDINFO();
  }

  protected override writeContent(content: SWFData): void {
    content.writeString(this.soundClassName);
    content.writeSOUNDINFO(this.soundInfo);
  }

  protected override describe(): string {
    return `SoundClassName: ${this.soundClassName}, SoundInfo: ${this.soundInfo}`;
  }
}

/** Tells the form of the sound that runs along with the frames. */
export class TagSoundStreamHead extends TagBase {
  static readonly TYPE: uint = TagType.SoundStreamHead;

  playbackSoundRate: uint = 0;
  playbackSoundSize: uint = 0;
  playbackSoundType: uint = 0;
  streamSoundCompression: uint = 0;
  streamSoundRate: uint = 0;
  streamSoundSize: uint = 0;
  streamSoundType: uint = 0;
  streamSoundSampleCount: uint = 0;
  /** Of MP3 sounds; a negative number shows as an unsigned one. */
  latencySeek: uint = 0;

  static {
    registerTag(TagSoundStreamHead, "SoundStreamHead", 1);
  }

  override parse(data: SWFData): void {
    // Drops bits left over from an earlier read, so that the fields below start on a whole byte.
    data.bitsPending = 0;
    // Four unused bits fill up the first byte: 4 + 2 + 1 + 1 = 8. The stream's own fields fill a
    // second byte in the same way, which leaves the sample count on a byte boundary.
    data.readUB(4);
    this.playbackSoundRate = data.readUB(2);
    this.playbackSoundSize = data.readUB(1);
    this.playbackSoundType = data.readUB(1);
    this.streamSoundCompression = data.readUB(4);
    this.streamSoundRate = data.readUB(2);
    this.streamSoundSize = data.readUB(1);
    this.streamSoundType = data.readUB(1);
    this.streamSoundSampleCount = data.readUI16();
    if (this.streamSoundCompression === SoundCompression.MP3) {
      // The shift makes a signed value unsigned: -1 is kept as 4294967295, while 5 remains 5. With
      // another compression nothing is read and the field stays 0.
      this.latencySeek = data.readSI16() >>> 0;
    }
  }

  protected override writeContent(content: SWFData): void {
    // The unused bits go out as zeros, whatever parse found in them.
    content.writeUB(4, 0);
    content.writeUB(2, this.playbackSoundRate);
    content.writeUB(1, this.playbackSoundSize);
    content.writeUB(1, this.playbackSoundType);
    content.writeUB(4, this.streamSoundCompression);
    content.writeUB(2, this.streamSoundRate);
    content.writeUB(1, this.streamSoundSize);
    content.writeUB(1, this.streamSoundType);
    content.writeUI16(this.streamSoundSampleCount);
    // This condition has to match the one in parse, or the record would be two bytes longer or
    // shorter than its reader expects.
    if (this.streamSoundCompression === SoundCompression.MP3) content.writeSI16(this.latencySeek);
  }

  protected override describe(): string {
    return `${this._format()}, LatencySeek: ${this.latencySeek}`;
  }

  protected _format(): string {
    const samples = `Samples: ${this.streamSoundSampleCount}`;
    // Without samples the form of the stream says nothing useful, so the count stands alone.
    if (this.streamSoundSampleCount === 0) return samples;
    return [
      `Format: ${SoundCompression.toString(this.streamSoundCompression)}`,
      `Rate: ${SoundRate.toString(this.streamSoundRate)}`,
      `Size: ${SoundSize.toString(this.streamSoundSize)}`,
      `Type: ${SoundType.toString(this.streamSoundType)}`,
      samples,
    ].join(", ");
  }
}

/**
 * Inherits the fields, the reading and the writing, so a change to the layout of
 * TagSoundStreamHead changes this tag too. It needs a TYPE of its own, as the inherited one is the
 * parent's.
 */
export class TagSoundStreamHead2 extends TagSoundStreamHead {
  static override readonly TYPE: uint = TagType.SoundStreamHead2;

  static {
    registerTag(TagSoundStreamHead2, "SoundStreamHead2", 3, { level: 2 });
  }

  /**
   * Leaves out latencySeek, though the inherited parse still reads it for MP3 sounds.
   */
  protected override describe(): string {
    return this._format();
  }
}

/** The part of the running sound that belongs to one frame. */
export class TagSoundStreamBlock extends TagBase {
  static readonly TYPE: uint = TagType.SoundStreamBlock;

  private _soundData = new ByteArray();

  static {
    registerTag(TagSoundStreamBlock, "SoundStreamBlock", 1);
  }

  /**
   * Hands out the tag's own bytes, not a copy: what a caller changes in them goes into the written
   * tag.
   */
  get soundData(): ByteArray {
    return this._soundData;
  }

  override parse(data: SWFData, length: uint): void {
    this._soundData = takeBytes(data, data.position + length);
  }

  /**
   * True whatever the length of the block, even for an empty one.
   */
  protected override hasLongHeader(): boolean {
    return true;
  }

  protected override writeContent(content: SWFData): void {
    content.writeBytes(this._soundData);
  }

  protected override describe(): string {
    return `Length: ${this._soundData.length}`;
  }
}
