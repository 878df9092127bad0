import { Event } from "../../../events/Event";
import { IOErrorEvent } from "../../../events/IOErrorEvent";
import { Error } from "../../../kernel/errors/Error";
import type { uint } from "../../../kernel/numbers";
import { ByteArray } from "../../../language/ByteArray";
import type { Sound } from "../../../media/Sound";
import { SoundCompression, SoundRate, SoundSize, SoundType } from "../../consts/media";
import { TagType } from "../../consts/TagType";
import { MPEGFrame } from "../../data/MPEGFrame";
import { decoders } from "../../decoders";
import { IDefinitionTag } from "../../ITag";
import type { SWFData } from "../../SWFData";
import { registerTag, TagBase } from "../../TagBase";
import { copyBytes, requireBytes, takeBytes } from "../byteViews";
import { summarizeMP3 } from "./mp3Frames";

const RATES = new Map<number, uint>([
  [44100, SoundRate.KHZ_44],
  [22050, SoundRate.KHZ_22],
  [11025, SoundRate.KHZ_11],
]);

/** A sound. It is decoded when it is first played; only MP3 is. */
export class TagDefineSound extends TagBase implements IDefinitionTag {
  static readonly TYPE: uint = TagType.DefineSound;

  characterId: uint = 0;
  soundFormat: uint = 0;
  soundRate: uint = 0;
  soundSize: uint = 0;
  soundType: uint = 0;
  /** Of each channel. */
  soundSampleCount: uint = 0;
  /** MP3 data stands behind two seek bytes. Null once it is decoded. */
  soundData: ByteArray | null = new ByteArray();
  /** 1: whoever prepares the file leaves the sound alone. */
  readonly decodeSynchronous = 1;
  private _decoded = false;
  private _instance: Sound | null = null;

  static {
    registerTag(TagDefineSound, "DefineSound", 1, { implements: IDefinitionTag });
  }

  static create(
    characterId: uint,
    soundFormat: uint = SoundCompression.MP3,
    soundRate: uint = SoundRate.KHZ_44,
    soundSize: uint = SoundSize.BIT_16,
    soundType: uint = SoundType.STEREO,
    soundSampleCount: uint = 0,
    soundData: ByteArray | null = null,
  ): TagDefineSound {
    const tag = new TagDefineSound();
    tag.characterId = characterId;
    tag.soundFormat = soundFormat;
    tag.soundRate = soundRate;
    tag.soundSize = soundSize;
    tag.soundType = soundType;
    tag.soundSampleCount = soundSampleCount;
    if (soundData !== null) tag.soundData = copyBytes(soundData);
    return tag;
  }

  /** From the bytes of an MP3 file. */
  static createWithMP3(characterId: uint, mp3: ByteArray | null): TagDefineSound {
    if (mp3 === null || mp3.length === 0) throw new Error("No MP3 data.");
    const tag = TagDefineSound.create(characterId);
    tag.processMP3(mp3);
    return tag;
  }

  override parse(data: SWFData, length: uint): void {
    const end = data.position + length;
    this.characterId = data.readUI16();
    const format = data.readUI8();
    this.soundFormat = format >> 4;
    this.soundRate = (format >> 2) & 3;
    this.soundSize = (format >> 1) & 1;
    this.soundType = format & 1;
    this.soundSampleCount = data.readUI32();
    this.soundData = takeBytes(data, end);
  }

  clone(): TagDefineSound {
    return TagDefineSound.create(
      this.characterId,
      this.soundFormat,
      this.soundRate,
      this.soundSize,
      this.soundType,
      this.soundSampleCount,
      requireBytes(this.soundData, this.characterId),
    );
  }

  /** The same sound each time, which may not be playable yet; null for formats that are not played. */
  getInstance(): Sound | null {
    if (!this._decoded) this.decode();
    return this._instance;
  }

  /** Answers before the sound is decoded; the callbacks get an event. */
  decode(onComplete?: (result: Event) => void, onError?: (reason: Event) => void): number {
    const decoder = decoders.sound;
    if (decoder === null || this.soundData === null) {
      onComplete?.(new Event(Event.COMPLETE));
      return 1;
    }
    this._decoded = true;
    if (this.soundFormat !== SoundCompression.MP3) {
      onError?.(new IOErrorEvent(IOErrorEvent.IO_ERROR));
      return 1;
    }
    this._instance = decoder.decode(this.soundData, {
      complete: () => {
        this.__gc();
        onComplete?.(new Event(Event.COMPLETE));
      },
      error: (reason) => {
        this.__gc();
        onError?.(new IOErrorEvent(IOErrorEvent.IO_ERROR, false, false, String(reason)));
      },
    });
    return 1;
  }

  /** Takes over sound and format of an MP3 file, without its titles and pictures. */
  processMP3(mp3: ByteArray): void {
    const bytes = mp3.__bytes();
    const { start, end, samples, samplingRate, channelMode } = summarizeMP3(bytes);
    const rate = RATES.get(samplingRate);
    if (rate === undefined) throw new Error(`Unsupported sampling rate: ${samplingRate} Hz`);
    this.soundSampleCount = samples;
    this.soundFormat = SoundCompression.MP3;
    this.soundSize = SoundSize.BIT_16;
    this.soundType =
      channelMode === MPEGFrame.CHANNEL_MODE_MONO ? SoundType.MONO : SoundType.STEREO;
    this.soundRate = rate;
    const data = new ByteArray();
    data.writeShort(0);
    data.__writeRaw(bytes.subarray(start, end));
    this.soundData = data;
  }

  __gc(): void {
    this.soundData = null;
  }

  protected override writeContent(content: SWFData): void {
    const bytes = requireBytes(this.soundData, this.characterId);
    content.writeUI16(this.characterId);
    content.writeUB(4, this.soundFormat);
    content.writeUB(2, this.soundRate);
    content.writeUB(1, this.soundSize);
    content.writeUB(1, this.soundType);
    content.writeUI32(this.soundSampleCount);
    content.writeBytes(bytes);
  }

  protected override describe(): string {
    return [
      `SoundID: ${this.characterId}`,
      `Format: ${SoundCompression.toString(this.soundFormat)}`,
      `Rate: ${SoundRate.toString(this.soundRate)}`,
      `Size: ${SoundSize.toString(this.soundSize)}`,
      `Type: ${SoundType.toString(this.soundType)}`,
      `Samples: ${this.soundSampleCount}`,
    ].join(", ");
  }
}
