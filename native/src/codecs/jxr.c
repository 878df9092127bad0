/** JPEG XR files. */
#include "growing.h"
#include "image.h"
#include <stdlib.h>
#include <string.h>

#define __ANSI__
#include <JXRGlue.h>

/** Turning files without decoding them is the only use of a large part of the library. */
Int WMPhotoTranscode(struct WMPStream *from, struct WMPStream *to, CWMTranscodingParam *how) {
  (void)from, (void)to, (void)how;
  return ICERR_ERROR;
}

/** Fields of the file's directory. */
enum {
  WIDTH = 0xbc80,
  HEIGHT = 0xbc81,
  IMAGE_START = 0xbcc0,
  IMAGE_SIZE = 0xbcc1,
  ALPHA_START = 0xbcc2,
  ALPHA_SIZE = 0xbcc3,
  ENTRY = 12,
};

static uint32_t read16(const uint8_t *at) { return at[0] | at[1] << 8; }
static uint32_t read32(const uint8_t *at) { return read16(at) | read16(at + 2) << 16; }

static int lies_within(uint32_t start, uint32_t length, size_t size) {
  return start <= size && length <= size - start;
}

/** The decoder reads on where a file was cut; the directory tells whether all is there. */
int jxr_head(const uint8_t *data, size_t size) {
  if (size < 8) return 1;
  uint32_t directory = read32(data + 4);
  if (!lies_within(directory, 2, size)) return 1;
  uint32_t count = read16(data + directory);
  if (!lies_within(directory + 2, count * ENTRY, size)) return 1;
  uint32_t fields[ALPHA_SIZE - WIDTH + 1] = {0};
  const uint8_t *entry = data + directory + 2;
  for (; count--; entry += ENTRY) {
    uint32_t tag = read16(entry);
    int is_short = read16(entry + 2) == 3;
    if (tag < WIDTH || tag > ALPHA_SIZE) continue;
    fields[tag - WIDTH] = is_short ? read16(entry + 8) : read32(entry + 8);
  }
  uint32_t alpha = fields[ALPHA_START - WIDTH], alpha_size = fields[ALPHA_SIZE - WIDTH];
  // The library's own encoder writes the end of the alpha plane where its size belongs.
  int whole = lies_within(fields[IMAGE_START - WIDTH], fields[IMAGE_SIZE - WIDTH], size) &&
              (lies_within(alpha, alpha_size, size) || (alpha < alpha_size && alpha_size <= size));
  return !(whole && accept_size(fields[0], fields[HEIGHT - WIDTH]));
}

/** What the library converts its many pixel formats to, the best first. */
typedef struct {
  const PKPixelFormatGUID *format;
  int channels;
  int premultiplied;
} Target;

static const Target targets[] = {
    {&GUID_PKPixelFormat32bppRGBA, 4, 0},
    {&GUID_PKPixelFormat32bppPRGBA, 4, 1},
    {&GUID_PKPixelFormat24bppRGB, 3, 0},
    {&GUID_PKPixelFormat8bppGray, 1, 0},
};

static void must(ERR error) {
  if (error != WMP_errSuccess) host_fail();
}

static const Target *choose_target(PKFormatConverter *converter, PKImageDecode *decoder) {
  for (size_t i = 0; i < sizeof targets / sizeof *targets; i++) {
    PKPixelFormatGUID format = *targets[i].format;
    if (converter->Initialize(converter, decoder, NULL, format) == WMP_errSuccess) {
      return &targets[i];
    }
  }
  host_fail();
}

/** Rows of fewer channels become RGBA. */
static void widen(const uint8_t *from, uint8_t *to, uint32_t width, int channels) {
  for (uint32_t x = 0; x < width; x++, from += channels, to += 4) {
    to[0] = from[0];
    to[1] = from[channels > 1 ? 1 : 0];
    to[2] = from[channels > 1 ? 2 : 0];
    to[3] = 255;
  }
}

static void open_decoder(PKImageDecode *decoder) {
  PKPixelInfo info = {.pGUIDPixFmt = &decoder->guidPixFormat};
  must(PixelFormatLookup(&info, LOOKUP_FORWARD));
  CWMImageInfo *image = &decoder->WMP.wmiI;
  if (image->cWidth != answer.width || image->cHeight != answer.height) host_fail();
  enum { COLOURS_ONLY = 0, WITH_ALPHA = 2 };
  decoder->WMP.wmiSCP.uAlphaMode = info.grBit & PK_pixfmtHasAlpha ? WITH_ALPHA : COLOURS_ONLY;
  image->cfColorFormat = info.cfColorFormat;
  image->bdBitDepth = info.bdBitDepth;
  image->cBitsPerUnit = info.cbitUnit;
  image->cThumbnailWidth = image->cROIWidth = image->cWidth;
  image->cThumbnailHeight = image->cROIHeight = image->cHeight;
  image->cROILeftX = image->cROITopY = 0;
  image->oOrientation = O_NONE;
}

int jxr_read(const uint8_t *data, size_t size) {
  if (jxr_head(data, size)) return 1;
  struct WMPStream *stream;
  PKImageDecode *decoder;
  PKFormatConverter *converter;
  must(CreateWS_Memory(&stream, (void *)data, size));
  must(PKImageDecode_Create_WMP(&decoder));
  must(decoder->Initialize(decoder, stream));
  open_decoder(decoder);
  must(PKCodecFactory_CreateFormatConverter(&converter));
  const Target *target = choose_target(converter, decoder);

  // Rows are decoded to their own format first, and converted where they lie.
  uint32_t width = answer.width, height = answer.height;
  size_t stored = decoder->WMP.wmiI.cBitsPerUnit / 8;
  size_t stride = width * (stored > 4 ? stored : 4);
  if ((uint64_t)stride * height > MAX_RESULT) host_fail();
  uint8_t *rows = malloc(stride * height);
  if (!rows) host_fail();
  PKRect all = {0, 0, width, height};
  must(converter->Copy(converter, &all, rows, stride));

  uint8_t *pixels = (uint8_t *)take_picture();
  for (uint32_t y = 0; y < height; y++) {
    const uint8_t *from = rows + y * stride;
    uint8_t *to = pixels + y * width * 4;
    if (target->premultiplied) straighten(from, to, width);
    else if (target->channels < 4) widen(from, to, width, target->channels);
    else memcpy(to, from, width * 4);
  }
  free(rows);
  converter->Release(&converter);
  decoder->Release(&decoder);
  stream->Close(&stream);
  return 0;
}

/** A stream in memory that grows; the encoder goes back in it to fill in its directory. */
typedef struct {
  struct WMPStream stream;
  Growing bytes;
  size_t at;
  size_t size;
} Output;

static ERR output_write(struct WMPStream *stream, const void *data, size_t size) {
  Output *output = (Output *)stream;
  if (size > MAX_RESULT || output->at > MAX_RESULT) return WMP_errOutOfMemory;
  while (output->bytes.capacity < output->at + size) {
    if (!growing_double(&output->bytes)) return WMP_errOutOfMemory;
  }
  memcpy(output->bytes.data + output->at, data, size);
  output->at += size;
  if (output->size < output->at) output->size = output->at;
  return WMP_errSuccess;
}
static ERR output_read(struct WMPStream *stream, void *data, size_t size) {
  Output *output = (Output *)stream;
  if (output->at + size > output->size) return WMP_errBufferOverflow;
  memcpy(data, output->bytes.data + output->at, size);
  output->at += size;
  return WMP_errSuccess;
}
static ERR output_seek(struct WMPStream *stream, size_t at) {
  ((Output *)stream)->at = at;
  return WMP_errSuccess;
}
static ERR output_tell(struct WMPStream *stream, size_t *at) {
  *at = ((Output *)stream)->at;
  return WMP_errSuccess;
}
static Bool output_ended(struct WMPStream *stream) {
  (void)stream;
  return FALSE;
}
static ERR output_close(struct WMPStream **stream) {
  *stream = NULL;
  return WMP_errSuccess;
}

static CWMIStrCodecParam parameters(int quantization) {
  return (CWMIStrCodecParam){
      .cfColorFormat = YUV_444,
      .bdBitDepth = BD_LONG,
      .bfBitstreamFormat = FREQUENCY,
      .bProgressiveMode = TRUE,
      .olOverlap = quantization > 1 ? OL_ONE : OL_NONE,
      .sbSubband = SB_ALL,
      .uAlphaMode = 2,
      .uiDefaultQPIndex = quantization,
      .uiDefaultQPIndexAlpha = quantization,
  };
}

EXPORT(encode_jxr)
int encode_jxr(const uint8_t *pixels, size_t size, uint32_t width, uint32_t height,
               int quantization) {
  if (!accept_size(width, height) || size != (size_t)width * height * 4) return 1;
  if (quantization < 0 || quantization > 100) return 1;
  Output output = {.stream = {.Close = output_close, .EOS = output_ended, .Read = output_read,
                              .Write = output_write, .SetPos = output_seek,
                              .GetPos = output_tell}};
  uint8_t *straight = malloc(size);
  if (!straight || !growing_start(&output.bytes, size / 4 + 4096, size, 1)) host_fail();
  straighten(pixels, straight, width * height);

  PKImageEncode *encoder;
  CWMIStrCodecParam settings = parameters(quantization);
  must(PKImageEncode_Create_WMP(&encoder));
  must(encoder->Initialize(encoder, &output.stream, &settings, sizeof settings));
  encoder->WMP.wmiSCP_Alpha.uiDefaultQPIndex = quantization;
  must(encoder->SetPixelFormat(encoder, GUID_PKPixelFormat32bppRGBA));
  must(encoder->SetSize(encoder, width, height));
  must(encoder->SetResolution(encoder, 96, 96));
  must(encoder->WritePixels(encoder, height, straight, width * 4));
  encoder->Release(&encoder);
  free(straight);
  return growing_finish(&output.bytes, output.size);
}
