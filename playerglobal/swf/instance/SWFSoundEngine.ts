/** Plays the sounds of one timeline. */
export class SWFSoundEngine {
  stopAll(): void {}
}
