/*
 * Keeps a list of decoder classes by codec number and opens native decoders to go with them. Both
 * `init` methods use `openDecoder`, which starts the native decoder, asks it for its codec and
 * looks up the class, so the classes must be registered by then. They answer null until
 * `startVideo` has put the native class into `ModuleCPP`.
 */
import { AS3Object } from "../../kernel/AS3Object";
import { trace } from "../../kernel/log";
import { ASM } from "../../kernel/native/ASM";
import type { NativeVideoDecoder } from "../../kernel/native/contract";
import { ModuleCPP } from "../../kernel/native/ModuleCPP";
import type { int } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import type { ByteArray } from "../../language/ByteArray";
import { copyToHeap } from "./copyToHeap";
import type { VideoDecoder } from "./VideoDecoder";

/**
 * The constructor takes nothing, because the native decoder is handed over afterwards by
 * `__setExternalDecoder`.
 */
type DecoderClass = new () => VideoDecoder;

export class VideoDecoderRegisterInfo extends AS3Object {
  static {
    register(VideoDecoderRegisterInfo, "zovir.__native.media::VideoDecoderRegisterInfo");
  }

  constructor(
    public codecID: int = 0,
    public decoderClass: DecoderClass,
  ) {
    super();
  }
}

/** Finds the decoder for a codec, which SWF and video files name by a number. */
export class VideoManager extends AS3Object {
  static _decoders: VideoDecoderRegisterInfo[] = [];

  static {
    register(VideoManager, "zovir.__native.media::VideoManager");
  }

  static registerDecoder(codecID: int, decoderClass: DecoderClass): boolean {
    VideoManager._decoders.push(new VideoDecoderRegisterInfo(codecID, decoderClass));
    // An answer, so that a static field can hold the call, as in the VP6 classes.
    return true;
  }

  /** Of several classes for one codec, the first counts. */
  static createDecoder(codecID: int): VideoDecoder | null {
    const info = VideoManager._decoders.find((each) => each.codecID === codecID);
    return info === undefined ? null : new info.decoderClass();
  }

  /** For a stream whose frames come one by one. */
  static initDecoderWithData(codecID: int): VideoDecoder | null {
    return openDecoder("initDecoderWithData", (native) => native.initWithData(codecID));
  }

  static initDecoderWithFile(file: ByteArray): VideoDecoder | null {
    // An empty file is refused before any native memory is asked for.
    if (file.length === 0) return null;
    const address = copyToHeap(file);
    if (address === 0) return null;
    const decoder = openDecoder("initDecoderWithFile", (native) =>
      native.initWithFile(address, file.length),
    );
    // The copy must last as long as the decoder reads from it. With a decoder, ownership passes on
    // and its `dispose` frees the bytes; without one they are freed here.
    if (decoder === null) ASM.freeBuffer(address);
    else decoder.__setExternalBuffer(address);
    return decoder;
  }
}

function openDecoder(
  operation: string,
  init: (native: NativeVideoDecoder) => number,
): VideoDecoder | null {
  const { CPPVideoDecoderFFmpeg } = ModuleCPP;
  if (!CPPVideoDecoderFFmpeg) return null;
  const native = new CPPVideoDecoderFFmpeg();
  const state = init(native);
  // The codec is asked of the native side, since a file names its own. After a failed start the
  // lookup is skipped.
  const decoder = state < 0 ? null : VideoManager.createDecoder(native.userCodecID);
  if (decoder !== null) {
    decoder.__setExternalDecoder(native);
    return decoder;
  }
  trace(
    state < 0
      ? `${operation} error: ${state}`
      : `Decoder is not found for codec ${native.userCodecID}`,
  );
  // Nothing else holds the native object on this path, and memory of the module is not garbage
  // collected.
  native.delete();
  return null;
}
