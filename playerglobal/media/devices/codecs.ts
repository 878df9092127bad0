/*
 * Names audio decoders, sound and video codecs and states of video as string constants; nothing
 * here decodes.
 */
import { abstractConstants } from "../../kernel/constants";

export const AudioDecoder = abstractConstants("zovir.media::AudioDecoder", {
  DOLBY_DIGITAL: "DolbyDigital",
  DOLBY_DIGITAL_PLUS: "DolbyDigitalPlus",
  DTS: "DTS",
  DTS_EXPRESS: "DTSExpress",
  DTS_HD_HIGH_RESOLUTION_AUDIO: "DTSHDHighResolutionAudio",
  DTS_HD_MASTER_AUDIO: "DTSHDMasterAudio",
});

/**
 * Case differs between the values and counts in comparisons: `SPEEX` is "Speex", but `PCMA` is
 * "pcma".
 */
export const SoundCodec = abstractConstants("zovir.media::SoundCodec", {
  NELLYMOSER: "NellyMoser",
  SPEEX: "Speex",
  PCMA: "pcma",
  PCMU: "pcmu",
});

export const VideoCodec = abstractConstants("zovir.media::VideoCodec", {
  H264AVC: "H264Avc",
  SORENSON: "Sorenson",
  VP6: "VP6",
});

export const VideoStatus = abstractConstants("zovir.media::VideoStatus", {
  UNAVAILABLE: "unavailable",
  SOFTWARE: "software",
  ACCELERATED: "accelerated",
});
