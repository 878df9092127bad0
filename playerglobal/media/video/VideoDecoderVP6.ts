/*
 * Two decoders that add to `VideoDecoderFFmpeg` a codec and the filter that turns YUV pictures
 * into colours. Each class registers itself through a static field, so
 * `VideoManager.createDecoder` finds it only once this module has been loaded. `VideoDecoder`
 * calls `__setupFilter` right before it draws a picture.
 */
import { YUVToRGBFilter, YUVYToRGBAFilter } from "../../filters/pixels/YUVFilters";
import { register } from "../../kernel/register";
import type { BitmapData } from "../../render/bitmap/BitmapData";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import { VideoCodecID } from "../../swf/consts/media";
import { VideoDecoderFFmpeg } from "./VideoDecoderFFmpeg";
import { VideoManager } from "./VideoManager";

/** For pictures with alpha. All decoders of a class share one filter. */
export class VideoDecoderVP6A extends VideoDecoderFFmpeg {
  static __filterYUVYToRGBA: YUVYToRGBAFilter | null = null;
  /**
   * The field holds 1, made from `true`; what matters is the call, which runs while the class is
   * being defined.
   */
  static __registered = Number(
    VideoManager.registerDecoder(VideoCodecID.VP6ALPHA, VideoDecoderVP6A),
  );

  static {
    register(VideoDecoderVP6A, "zovir.__native.media::VideoDecoderVP6A", { plain: true });
  }

  constructor() {
    super();
    // Made with the first decoder and kept for later ones, which is why `__setupFilter` may use it
    // without a null test.
    VideoDecoderVP6A.__filterYUVYToRGBA ??= new YUVYToRGBAFilter();
  }

  override __setupFilter(ctx: WebGLContext2D, frame: BitmapData): void {
    setup(VideoDecoderVP6A.__filterYUVYToRGBA!, ctx, frame);
  }
}

export class VideoDecoderVP6F extends VideoDecoderFFmpeg {
  static __filterYUVToRGB: YUVToRGBFilter | null = null;
  static __registered = Number(VideoManager.registerDecoder(VideoCodecID.VP6, VideoDecoderVP6F));

  static {
    register(VideoDecoderVP6F, "zovir.__native.media::VideoDecoderVP6F", { plain: true });
  }

  constructor() {
    super();
    VideoDecoderVP6F.__filterYUVToRGB ??= new YUVToRGBFilter();
  }

  override __setupFilter(ctx: WebGLContext2D, frame: BitmapData): void {
    setup(VideoDecoderVP6F.__filterYUVToRGB!, ctx, frame);
  }
}

/**
 * Runs between `save` and `restore` in `_drawInColours`, so it is repeated for each draw.
 */
function setup(filter: YUVToRGBFilter, ctx: WebGLContext2D, frame: BitmapData): void {
  filter.__init(ctx);
  filter.__setup(ctx, frame, 0, null, null);
}
