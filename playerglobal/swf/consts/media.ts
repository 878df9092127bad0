/*
 * Gives names to the numeric codes of images, sounds, video and fonts, and turns such codes back
 * into text. Names lie in arrays where the codes run on from 0, and in maps where they start
 * higher or have gaps; the two-valued sound codes are compared directly. Each `toString` answers
 * "Unknown" for a code without a name. Since these methods are static, they replace the text that
 * a class inherits from Function: putting the class itself into a string gives the name of code 0.
 */
import { register } from "../../kernel/register";

const HINTS = ["Thin", "Medium", "Thick"] as const;
/**
 * The entry at 0 only fills the place below JPEG, whose code is 1.
 */
const BITMAP_TYPES = ["Unknown", "JPEG", "GIF89A", "PNG"] as const;
/**
 * A map, because the codes start at 3; 0 to 2 have no name here.
 */
const BITMAP_FORMATS = new Map([
  [3, "8 Bit"],
  [4, "15 Bit"],
  [5, "24 Bit"],
]);
/**
 * The codes jump from 6 to 11, so 7 to 10 find nothing and read as unknown.
 */
const COMPRESSIONS = new Map([
  [0, "Uncompressed Native Endian"],
  [1, "ADPCM"],
  [2, "MP3"],
  [3, "Uncompressed Little Endian"],
  [4, "Nellymoser 16kHz"],
  [5, "Nellymoser 8kHz"],
  [6, "Nellymoser"],
  [11, "Speex"],
]);
/**
 * In hertz, placed by code. The order is part of the meaning: `toString` and `toNumber` both use
 * the code as the index.
 */
const RATES = [5512.5, 11025, 22050, 44100] as const;
const CODECS = new Map([
  [2, "H.263"],
  [3, "Screen Video"],
  [4, "VP6"],
  [5, "VP6 With Alpha"],
  [6, "Screen Video V2"],
]);
/**
 * The position is the code, so "Off" is 1 and "Level 1" is 2; a new name may only be added at the
 * end.
 */
const DEBLOCKINGS = ["Video Packet", "Off", "Level 1", "Level 2", "Level 3", "Level 4"] as const;
const UNKNOWN = "Unknown";

/* Codes of image, sound, video and font tags, with the names that listings print for them. */

export class CSMTableHint {
  static readonly THIN = 0;
  static readonly MEDIUM = 1;
  static readonly THICK = 2;

  static {
    register(this, "zovir.__native.format.swf.data.consts::CSMTableHint");
  }

  static toString(code = 0): string {
    return HINTS[code] ?? UNKNOWN;
  }
}

/** What the first bytes of an encoded image show. */
export class BitmapType {
  static readonly JPEG = 1;
  static readonly GIF89A = 2;
  static readonly PNG = 3;

  static {
    register(this, "zovir.__native.format.swf.data.consts::BitmapType");
  }

  static toString(code = 0): string {
    return BITMAP_TYPES[code] ?? UNKNOWN;
  }
}

export class BitmapFormat {
  static readonly BIT_8 = 3;
  static readonly BIT_15 = 4;
  static readonly BIT_24 = 5;

  static {
    register(this, "zovir.__native.format.swf.data.consts::BitmapFormat");
  }

  /**
   * Called without a code it gives "Unknown", since 0 is not among the formats.
   */
  static toString(code = 0): string {
    return BITMAP_FORMATS.get(code) ?? UNKNOWN;
  }
}

export class SoundCompression {
  static readonly UNCOMPRESSED_NATIVE_ENDIAN = 0;
  static readonly ADPCM = 1;
  static readonly MP3 = 2;
  static readonly UNCOMPRESSED_LITTLE_ENDIAN = 3;
  static readonly NELLYMOSER_16_KHZ = 4;
  static readonly NELLYMOSER_8_KHZ = 5;
  static readonly NELLYMOSER = 6;
  static readonly SPEEX = 11;

  static {
    register(this, "zovir.__native.format.swf.data.consts::SoundCompression");
  }

  static toString(code = 0): string {
    return COMPRESSIONS.get(code) ?? UNKNOWN;
  }
}

export class SoundRate {
  static readonly KHZ_5 = 0;
  static readonly KHZ_11 = 1;
  static readonly KHZ_22 = 2;
  static readonly KHZ_44 = 3;

  static {
    register(this, "zovir.__native.format.swf.data.consts::SoundRate");
  }

  static toString(code = 0): string {
    // The test for the index comes before the division, because a missing rate would otherwise
    // print as "NaNkHz". Code 0 gives "5.5125kHz" and code 2 gives "22.05kHz".
    return code in RATES ? `${RATES[code] / 1000}kHz` : UNKNOWN;
  }

  /** In hertz; 0 for a code without a rate. */
  static toNumber(code: number): number {
    return RATES[code] ?? 0;
  }
}

export class SoundSize {
  static readonly BIT_8 = 0;
  static readonly BIT_16 = 1;

  static {
    register(this, "zovir.__native.format.swf.data.consts::SoundSize");
  }

  static toString(code = 0): string {
    // Both codes are compared, so that 2 reads as unknown and not as 16 bit.
    return code === SoundSize.BIT_8 ? "8bit" : code === SoundSize.BIT_16 ? "16bit" : UNKNOWN;
  }
}

export class SoundType {
  static readonly MONO = 0;
  static readonly STEREO = 1;

  static {
    register(this, "zovir.__native.format.swf.data.consts::SoundType");
  }

  static toString(code = 0): string {
    return code === SoundType.MONO ? "mono" : code === SoundType.STEREO ? "stereo" : UNKNOWN;
  }
}

export class VideoCodecID {
  static readonly H263 = 2;
  static readonly SCREEN = 3;
  static readonly VP6 = 4;
  static readonly VP6ALPHA = 5;
  static readonly SCREENV2 = 6;

  static {
    register(this, "zovir.__native.format.swf.data.consts::VideoCodecID");
  }

  static toString(code = 0): string {
    return CODECS.get(code) ?? UNKNOWN;
  }
}

export class VideoDeblockingType {
  static readonly VIDEOPACKET = 0;
  static readonly OFF = 1;
  static readonly LEVEL1 = 2;
  static readonly LEVEL2 = 3;
  static readonly LEVEL3 = 4;
  static readonly LEVEL4 = 5;

  static {
    register(this, "zovir.__native.format.swf.data.consts::VideoDeblockingType");
  }

  static toString(code = 0): string {
    return DEBLOCKINGS[code] ?? UNKNOWN;
  }
}
