/** Whether sounds can be played; the sound room fills it. Without that room there is no audio. */
export const audioHook = { hasAudio: (): boolean => false };
