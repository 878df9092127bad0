/*
 * Decodes the header of an MPEG sound frame from single bytes. The setters store four header bytes
 * and two checksum bytes, and each getter works its value out of them anew, so there is nothing to
 * refresh after a change. Version and layer choose the table of bit rates and the number of
 * samples; `size` joins these with the sampling rate and the padding. The results mean something
 * only once all four header bytes are set.
 */
import type { uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";

/** In kilobits a second, by the index in the header. */
const RATES_1_I = [0, 32, 64, 96, 128, 160, 192, 224, 256, 288, 320, 352, 384, 416, 448];
const RATES_1_II = [0, 32, 48, 56, 64, 80, 96, 112, 128, 160, 192, 224, 256, 320, 384];
const RATES_1_III = [0, 32, 40, 48, 56, 64, 80, 96, 112, 128, 160, 192, 224, 256, 320];
const RATES_2_I = [0, 32, 48, 56, 64, 80, 96, 112, 128, 144, 160, 176, 192, 224, 256];
/**
 * Serves layers II and III alike for the versions below 1.
 */
const RATES_2 = [0, 8, 16, 24, 32, 40, 48, 56, 64, 80, 96, 112, 128, 144, 160];

/** Of version 1; version 2 halves them, version 2.5 quarters them. */
const SAMPLING_RATES = [44100, 48000, 32000];

const HEADER_LENGTH = 4;
const CRC_LENGTH = 2;

/** The header of one frame of MPEG sound. Reserved values count as 0. */
export class MPEGFrame {
  static readonly MPEG_VERSION_2_5 = 0;
  static readonly MPEG_VERSION_2_0 = 2;
  static readonly MPEG_VERSION_1_0 = 3;
  static readonly MPEG_LAYER_III = 1;
  static readonly MPEG_LAYER_II = 2;
  static readonly MPEG_LAYER_I = 3;
  static readonly CHANNEL_MODE_STEREO = 0;
  static readonly CHANNEL_MODE_JOINT_STEREO = 1;
  static readonly CHANNEL_MODE_DUAL = 2;
  static readonly CHANNEL_MODE_MONO = 3;

  private readonly _header = new Uint8Array(HEADER_LENGTH);
  private readonly _crc = new Uint8Array(CRC_LENGTH);

  static {
    register(this, "zovir.__native.format.swf.data.etc::MPEGFrame", { plain: true });
  }

  setHeaderByteAt(index: uint, value: uint): void {
    this._header[index] = value;
  }

  setCRCByteAt(index: uint, value: uint): void {
    this._crc[index] = value;
  }

  get version(): uint {
    return (this._header[1] >> 3) & 3;
  }

  get layer(): uint {
    return (this._header[1] >> 1) & 3;
  }

  /**
   * The bit is inverted: 0 means that a checksum follows the header.
   */
  get hasCRC(): boolean {
    return (this._header[1] & 1) === 0;
  }

  get crc(): uint {
    return (this._crc[0] << 8) | this._crc[1];
  }

  /** In bits a second. */
  get bitrate(): uint {
    // The upper four bits are the index. Index 15 lies past the end of every table and gives 0.
    return (this._rates()[this._header[2] >> 4] ?? 0) * 1000;
  }

  /** In hertz. */
  get samplingrate(): uint {
    // Index 3 has no entry, which makes the rate 0 in every version.
    const rate = SAMPLING_RATES[(this._header[2] >> 2) & 3] ?? 0;
    if (this.version === MPEGFrame.MPEG_VERSION_1_0) return rate;
    return this.version === MPEGFrame.MPEG_VERSION_2_0 ? rate / 2 : rate / 4;
  }

  get padding(): boolean {
    return (this._header[2] & 2) !== 0;
  }

  get channelMode(): uint {
    return this._header[3] >> 6;
  }

  /** Of each channel. */
  get samples(): uint {
    if (this.layer === MPEGFrame.MPEG_LAYER_I) return 384;
    const short =
      this.layer === MPEGFrame.MPEG_LAYER_III && this.version !== MPEGFrame.MPEG_VERSION_1_0;
    return short ? 576 : 1152;
  }

  /** Bytes that follow the header and the checksum. */
  get size(): uint {
    const { samplingrate } = this;
    // Keeps the division below from having a zero divisor.
    if (samplingrate === 0) return 0;
    const slot = this.layer === MPEGFrame.MPEG_LAYER_I ? 4 : 1;
    // For 1152 samples at 128000 bits and 44100 hertz this is 417.9, cut to 417; less the four
    // bytes of the header, 413 remain.
    const slots = Math.floor((this.samples * this.bitrate) / (8 * slot * samplingrate));
    // Padding adds one slot, hence four bytes in layer I. It must be added before the
    // multiplication.
    const length = (slots + (this.padding ? 1 : 0)) * slot;
    // A bit rate of 0 gives a length below that of the header; the limit keeps the result from
    // going negative.
    return Math.max(0, length - HEADER_LENGTH - (this.hasCRC ? CRC_LENGTH : 0));
  }

  private _rates(): readonly number[] {
    const { layer } = this;
    if (this.version !== MPEGFrame.MPEG_VERSION_1_0) {
      return layer === MPEGFrame.MPEG_LAYER_I ? RATES_2_I : RATES_2;
    }
    if (layer === MPEGFrame.MPEG_LAYER_I) return RATES_1_I;
    return layer === MPEGFrame.MPEG_LAYER_II ? RATES_1_II : RATES_1_III;
  }
}
