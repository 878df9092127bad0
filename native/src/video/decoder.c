/** Decodes the frames of one VP6 stream after the other into pictures. */
#include "host.h"
#include <libavcodec/avcodec.h>
#include <libavcodec/codec_internal.h>

/** As SWF files number them. */
enum { VP6 = 4, VP6_WITH_ALPHA = 5 };

extern const FFCodec ff_vp6f_decoder, ff_vp6a_decoder;

typedef struct {
  AVCodecContext context;
  const FFCodec *codec;
  AVFrame picture;
} Decoder;

/** The planes of colour and of alpha are separate jobs. */
static int run_jobs(AVCodecContext *context, int (*job)(AVCodecContext *, void *, int, int),
                    void *data, int *results, int count) {
  (void)results;
  for (int i = 0; i < count; i++) job(context, data, i, 0);
  return 0;
}

EXPORT(video_close) int video_close(Decoder *decoder) {
  decoder->codec->close(&decoder->context);
  av_frame_unref(&decoder->picture);
  av_free(decoder->context.priv_data);
  av_free(decoder);
  return 0;
}

/** Answers the decoder's address, or 0. */
EXPORT(video_open) Decoder *video_open(int codec_id) {
  if (codec_id != VP6 && codec_id != VP6_WITH_ALPHA) return NULL;
  Decoder *decoder = av_mallocz(sizeof *decoder);
  if (!decoder) return NULL;
  decoder->codec = codec_id == VP6 ? &ff_vp6f_decoder : &ff_vp6a_decoder;
  AVCodecContext *context = &decoder->context;
  context->codec = &decoder->codec->p;
  context->codec_id = decoder->codec->p.id;
  context->execute2 = run_jobs;
  context->priv_data = av_mallocz(decoder->codec->priv_data_size);
  if (context->priv_data && decoder->codec->init(context) >= 0) return decoder;
  if (context->priv_data) video_close(decoder);
  else av_free(decoder);
  return NULL;
}

/** Behind the data lie `AV_INPUT_BUFFER_PADDING_SIZE` zeros. A damaged frame leaves the last picture. */
EXPORT(video_decode) int video_decode(Decoder *decoder, uint8_t *data, int size) {
  AVFrame picture = {0};
  AVPacket packet = {.data = data, .size = size};
  int is_complete = 0;
  int state = decoder->codec->cb.decode(&decoder->context, &picture, &is_complete, &packet);
  if (state < 0 || !is_complete) return 1;
  av_frame_unref(&decoder->picture);
  decoder->picture = picture;
  answer.width = decoder->context.width;
  answer.height = decoder->context.height;
  return 0;
}

/** Each pixel becomes its brightness, the differences of blue and red from it, and its alpha. */
EXPORT(video_picture)
int video_picture(const Decoder *decoder, uint8_t *to, int stride, int width, int height) {
  const AVFrame *from = &decoder->picture;
  if (!from->data[0]) return 1;
  for (int y = 0; y < height; y++, to += stride) {
    const uint8_t *luma = from->data[0] + y * from->linesize[0];
    const uint8_t *blue = from->data[1] + y / 2 * from->linesize[1];
    const uint8_t *red = from->data[2] + y / 2 * from->linesize[2];
    const uint8_t *alpha = from->data[3] ? from->data[3] + y * from->linesize[3] : NULL;
    for (int x = 0; x < width; x++) {
      to[4 * x] = luma[x];
      to[4 * x + 1] = blue[x / 2];
      to[4 * x + 2] = red[x / 2];
      to[4 * x + 3] = alpha ? alpha[x] : 255;
    }
  }
  return 0;
}
