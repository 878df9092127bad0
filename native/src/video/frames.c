/**
 * What a codec asks of the rest of its library. Linked whole, that would make the module ten times
 * as large; of frames, the codec needs no more than planes that several of them can share.
 */
#include <libavcodec/avcodec.h>
#include <libavcodec/internal.h>

/** Blocks at the edges are put together in rows as long as the frame's, chroma's half as long. */
enum { ROW_ALIGNMENT = 64 };

int ff_set_dimensions(AVCodecContext *codec, int width, int height) {
  codec->width = codec->coded_width = width;
  codec->height = codec->coded_height = height;
  return 0;
}

int ff_get_buffer(AVCodecContext *codec, AVFrame *frame, int flags) {
  (void)flags;
  int row = FFALIGN(codec->coded_width, ROW_ALIGNMENT);
  int luma = row * codec->coded_height;
  int chroma = luma / 4;
  int has_alpha = codec->pix_fmt == AV_PIX_FMT_YUVA420P;
  // One is left over when the last picture was damaged.
  av_buffer_unref(&frame->buf[0]);
  frame->buf[0] = av_buffer_allocz(luma + 2 * chroma + has_alpha * luma + ROW_ALIGNMENT);
  if (!frame->buf[0]) return AVERROR(ENOMEM);
  frame->data[0] = frame->buf[0]->data;
  frame->data[1] = frame->data[0] + luma;
  frame->data[2] = frame->data[1] + chroma;
  if (has_alpha) frame->data[3] = frame->data[2] + chroma;
  frame->linesize[0] = frame->linesize[3] = row;
  frame->linesize[1] = frame->linesize[2] = row / 2;
  return 0;
}

/** The codec counts on it that a frame without a picture is a key frame. */
static const AVFrame empty = {.key_frame = 1};

AVFrame *av_frame_alloc(void) {
  AVFrame *frame = av_malloc(sizeof *frame);
  if (frame) *frame = empty;
  return frame;
}

int av_frame_ref(AVFrame *frame, const AVFrame *source) {
  AVBufferRef *planes = av_buffer_ref(source->buf[0]);
  if (!planes) return AVERROR(ENOMEM);
  *frame = *source;
  frame->buf[0] = planes;
  return 0;
}

void av_frame_unref(AVFrame *frame) {
  av_buffer_unref(&frame->buf[0]);
  *frame = empty;
}

void av_frame_free(AVFrame **frame) {
  if (*frame) av_frame_unref(*frame);
  av_freep(frame);
}

/* Nobody reads the codec's messages: its answers tell the caller enough. */
#pragma clang diagnostic ignored "-Wunused-parameter"
void av_log(void *context, int level, const char *text, ...) {}
void avpriv_report_missing_feature(void *context, const char *text, ...) {}
void avpriv_request_sample(void *context, const char *text, ...) {}
