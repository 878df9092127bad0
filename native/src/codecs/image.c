#include "image.h"
#include <string.h>

enum { MAX_SIDE = 32768 };

typedef struct {
  const char *signature;
  size_t length;
  Reader *head;
  Reader *read;
} Format;

static const Format formats[] = {
    {"\x89PNG\r\n\x1a\n", 8, png_head, png_read},
    {"\xff\xd8\xff", 3, jpeg_head, jpeg_read},
    // Pictures in films may start with an end and a second beginning.
    {"\xff\xd9\xff\xd8", 4, jpeg_head, jpeg_read},
    {"GIF8", 4, gif_head, gif_read},
    {"II\xbc", 3, jxr_head, jxr_read},
};

static const Format *format_of(const uint8_t *data, size_t size) {
  for (size_t i = 0; i < sizeof formats / sizeof *formats; i++) {
    const Format *format = &formats[i];
    if (size > format->length && !memcmp(data, format->signature, format->length)) return format;
  }
  return NULL;
}

EXPORT(decode) int decode(const uint8_t *data, size_t size) {
  const Format *format = format_of(data, size);
  return format ? format->read(data, size) : 1;
}

EXPORT(decode_head) int decode_head(const uint8_t *data, size_t size) {
  const Format *format = format_of(data, size);
  return format ? format->head(data, size) : 1;
}

int is_readable(uint32_t width, uint32_t height) {
  if (!width || !height || width > MAX_SIDE || height > MAX_SIDE) return 0;
  return (uint64_t)width * height * 4 <= MAX_RESULT;
}

int accept_size(uint32_t width, uint32_t height) {
  if (!is_readable(width, height)) return 0;
  answer.width = width;
  answer.height = height;
  return 1;
}

uint32_t *take_picture(void) {
  answer.offset = 0;
  answer.size = answer.width * answer.height * 4;
  uint32_t *pixels = take(answer.size, OWNER_IMAGE);
  if (!pixels) host_fail();
  answer.buffer = (uintptr_t)pixels;
  return pixels;
}

static uint8_t lower(uint8_t value, uint8_t limit) { return value < limit ? value : limit; }

EXPORT(alpha_join)
int alpha_join(uint8_t *rgba, size_t rgba_size, const uint8_t *alpha, size_t alpha_size) {
  size_t pixels = rgba_size / 4 < alpha_size ? rgba_size / 4 : alpha_size;
  for (size_t i = 0; i < pixels; i++, rgba += 4) {
    uint8_t limit = alpha[i];
    rgba[0] = lower(rgba[0], limit);
    rgba[1] = lower(rgba[1], limit);
    rgba[2] = lower(rgba[2], limit);
    rgba[3] = limit;
  }
  return 0;
}

void straighten(const uint8_t *from, uint8_t *to, size_t pixels) {
  for (size_t i = 0; i < pixels; i++, from += 4, to += 4) {
    uint32_t alpha = from[3];
    to[3] = alpha;
    for (int channel = 0; channel < 3; channel++) {
      uint32_t value = from[channel];
      if (alpha != 255) value = alpha ? (value * 255 + alpha / 2) / alpha : 0;
      to[channel] = value > 255 ? 255 : value;
    }
  }
}
