/*
 * Silences the game through the mixer's master transform and gives the former one back later.
 */
import { SoundMixer, SoundTransform } from "zovir/media";

/** The master transform from before the silence; null while the game is heard. */
let heard: SoundTransform | null = null;

export function silence(): void {
  // Only the first of several silences is remembered; a later one would store volume 0 and lose
  // the real sound.
  heard ??= copyOf(SoundMixer.soundTransform);
  SoundMixer.soundTransform = new SoundTransform(0);
}

export function restoreSound(): void {
  if (heard === null) return;
  SoundMixer.soundTransform = heard;
  heard = null;
}

function copyOf(source: SoundTransform): SoundTransform {
  const copy = new SoundTransform(source.volume, source.pan);
  copy.leftToLeft = source.leftToLeft;
  copy.leftToRight = source.leftToRight;
  copy.rightToLeft = source.rightToLeft;
  copy.rightToRight = source.rightToRight;
  return copy;
}
