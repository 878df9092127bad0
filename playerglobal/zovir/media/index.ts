export { AVPlayState, AVResult } from "../../events/rare/streamStates";
export { Sound } from "../../media/Sound";
export { SoundChannel } from "../../media/SoundChannel";
export { SoundLoaderContext } from "../../media/SoundLoaderContext";
export { SoundMixer } from "../../media/SoundMixer";
export { SoundTransform } from "../../media/SoundTransform";
