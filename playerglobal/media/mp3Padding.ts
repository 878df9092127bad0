const SAMPLE_RATES = [44100, 48000, 32000];
/** What the rates are divided by, for each version that a header can name. */
const RATE_DIVISORS = [4, Number.NaN, 2, 1];
/** Frames behind the header of an encoder's note: flags, frame count, byte count, table, quality. */
const NOTE_FIELD_SIZES = [4, 4, 100, 4];
const HAS_FRAME_COUNT = 1;
/** Where the encoder's note keeps the silence that it put around the sound. */
const PADDING_AT = 21;
/** What every decoder adds to the encoder's delay. */
const DECODER_DELAY = 529;
/** Decoders that leave the silence out miss the length by less than this. */
const TOLERANCE_SECONDS = 0.005;

/** Counted in samples of the file. */
interface Note {
  readonly sampleRate: number;
  readonly delay: number;
  /** The sound alone. */
  readonly length: number;
  /** The sound with the silence before and after it. */
  readonly fullLength: number;
  readonly frameLength: number;
}

/**
 * MP3 files begin and end with some silence, which the encoder notes in the file. Most decoders
 * leave it out by themselves; for the others it is cut here, or every loop would repeat it.
 */
export function withoutPadding(buffer: AudioBuffer, data: ArrayBuffer): AudioBuffer {
  const note = readNote(new DataView(data));
  if (note === null) return buffer;
  const surplus = buffer.duration - note.length / note.sampleRate;
  if (surplus < TOLERANCE_SECONDS) return buffer;
  // A decoder that ignores the note plays the frame that holds it too, as silence.
  const noteFrame = Math.max(buffer.duration - note.fullLength / note.sampleRate, 0);
  // Of files that were joined, the note tells of the first one only.
  if (noteFrame > note.frameLength / note.sampleRate + TOLERANCE_SECONDS) return buffer;
  const delay = (note.delay + DECODER_DELAY) / note.sampleRate + noteFrame;
  return cut(buffer, Math.min(delay, surplus), note.length / note.sampleRate);
}

function cut(buffer: AudioBuffer, startSeconds: number, seconds: number): AudioBuffer {
  const { sampleRate, numberOfChannels } = buffer;
  const start = Math.round(startSeconds * sampleRate);
  const length = Math.round(seconds * sampleRate);
  const result = new AudioBuffer({ length, numberOfChannels, sampleRate });
  for (let channel = 0; channel < numberOfChannels; channel++) {
    const samples = buffer.getChannelData(channel).subarray(start, start + length);
    result.copyToChannel(samples, channel);
  }
  return result;
}

function readNote(data: DataView): Note | null {
  if (data.byteLength < 200 || data.getUint16(0) < 0xffe0) return null;
  const rateDivisor = RATE_DIVISORS[(data.getUint8(1) >> 3) & 3];
  const isVersion1 = rateDivisor === 1;
  const sampleRate = SAMPLE_RATES[(data.getUint8(2) >> 2) & 3] / rateDivisor;
  const isMono = data.getUint8(3) >> 6 === 3;
  const sideInfo = isVersion1 ? (isMono ? 17 : 32) : isMono ? 9 : 17;
  let at = 4 + sideInfo;
  const name = data.getUint32(at);
  if (name !== 0x496e666f && name !== 0x58696e67) return null;
  const flags = data.getUint32(at + 4);
  if (!(flags & HAS_FRAME_COUNT)) return null;
  const frameLength = isVersion1 ? 1152 : 576;
  const fullLength = data.getUint32(at + 8) * frameLength;
  at += 8;
  for (const [bit, size] of NOTE_FIELD_SIZES.entries()) if (flags & (1 << bit)) at += size;
  const delay = data.getUint16(at + PADDING_AT) >> 4;
  const padding = data.getUint16(at + PADDING_AT + 1) & 0xfff;
  const length = fullLength - delay - padding;
  return length > 0 ? { sampleRate, delay, length, fullLength, frameLength } : null;
}
