/**
 * What all sound passes last: it answers the node before the given one. Empty, sound goes straight to the
 * speakers. To be filled before the first sound.
 */
export const mastering: { current: ((speakers: AudioNode) => AudioNode) | null } = {
  current: null,
};
