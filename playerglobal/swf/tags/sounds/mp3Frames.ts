import { MPEGFrame } from "../../data/MPEGFrame";

const HEADER_LENGTH = 4;
const CRC_LENGTH = 2;
const ID3_HEADER_LENGTH = 10;

interface MP3Summary {
  /** Where the sound lies between the descriptions that files carry in front and at the end. */
  readonly start: number;
  readonly end: number;
  /** Of each channel. */
  readonly samples: number;
  /** In hertz, as in the first frame; 0 without any. */
  readonly samplingRate: number;
  readonly channelMode: number;
}

/** Walks over the frames of an MP3 file. */
export function summarizeMP3(bytes: Uint8Array): MP3Summary {
  const start = startsWith(bytes, 0, "ID3") ? ID3_HEADER_LENGTH + id3Length(bytes) : 0;
  const frame = new MPEGFrame();
  let samples = 0;
  let samplingRate = 0;
  let channelMode = 0;
  let at = start;
  while (at < bytes.length) {
    if (startsWith(bytes, at, "TAG")) break;
    if (!readHeader(frame, bytes, at)) {
      at++;
      continue;
    }
    if (samples === 0) {
      samplingRate = frame.samplingrate;
      channelMode = frame.channelMode;
    }
    samples += frame.samples;
    at += HEADER_LENGTH + (frame.hasCRC ? CRC_LENGTH : 0) + frame.size;
  }
  const end = Math.min(at, bytes.length);
  return { start: Math.min(start, end), end, samples, samplingRate, channelMode };
}

/** False where no frame begins: without a valid size there would be no next one to go to. */
function readHeader(frame: MPEGFrame, bytes: Uint8Array, at: number): boolean {
  if (bytes[at] !== 0xff || (bytes[at + 1] & 0xe0) !== 0xe0) return false;
  if (at + HEADER_LENGTH > bytes.length) return false;
  for (let i = 0; i < HEADER_LENGTH; i++) frame.setHeaderByteAt(i, bytes[at + i]);
  const isReserved = frame.version === 1 || frame.layer === 0;
  return !isReserved && frame.size > 0;
}

function id3Length(bytes: Uint8Array): number {
  return ((bytes[6] << 21) | (bytes[7] << 14) | (bytes[8] << 7) | bytes[9]) >>> 0;
}

function startsWith(bytes: Uint8Array, at: number, letters: string): boolean {
  for (let i = 0; i < letters.length; i++) {
    if (bytes[at + i] !== letters.charCodeAt(i)) return false;
  }
  return true;
}
