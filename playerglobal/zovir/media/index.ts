export { CameraRoll, CameraRollBrowseOptions, CameraUI, MediaType } from "../../air/media/camera";
export { MediaPromise } from "../../air/media/MediaPromise";
export { StageWebView } from "../../air/media/StageWebView";
export { StageWebViewImpl } from "../../air/media/StageWebViewImpl";
export { AVPlayState, AVResult } from "../../events/rare/streamStates";
export {
  AudioDeviceManager,
  AudioOutputChangeReason,
  AudioPlaybackMode,
  ID3Info,
} from "../../media/devices/audioDevices";
export { Camera, CameraPosition } from "../../media/devices/Camera";
export { AudioDecoder, SoundCodec, VideoCodec, VideoStatus } from "../../media/devices/codecs";
export { InputMediaStream } from "../../media/devices/InputMediaStream";
export {
  Microphone,
  MicrophoneEnhancedMode,
  MicrophoneEnhancedOptions,
  scanHardware,
} from "../../media/devices/Microphone";
export {
  H264Level,
  H264Profile,
  H264VideoStreamSettings,
  VideoStreamSettings,
} from "../../media/devices/videoSettings";
export { Sound } from "../../media/Sound";
export { SoundChannel } from "../../media/SoundChannel";
export { SoundLoaderContext } from "../../media/SoundLoaderContext";
export { SoundMixer } from "../../media/SoundMixer";
export { SoundTransform } from "../../media/SoundTransform";
export {
  AVABRParameters,
  AVABRProfileInfo,
  AVCaptionStyle,
  AVCuePoint,
  AVInsertionResult,
  AVNetworkingParams,
  AVPeriodInfo,
  AVTagData,
  AVTimeline,
  AVTrackInfo,
} from "../../media/streaming/streamRecords";
export {
  AVSegmentedSource,
  AVSource,
  AVStream,
  AVURLLoader,
  AVURLStream,
} from "../../media/streaming/streams";
export {
  StageVideo,
  StageVideoAvailability,
  StageVideoAvailabilityReason,
} from "../../media/video/StageVideo";
export { Video } from "../../media/video/Video";
