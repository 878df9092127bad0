/** zlib and raw deflate streams. */
#include "growing.h"
#include <stdlib.h>
#define ZLIB_CONST
#include <zlib.h>

/** No deflate stream holds more than this many times its size. */
enum { MAX_RATIO = 1032, ZLIB_WRAPPER = MAX_WBITS, RAW = -MAX_WBITS, MEMORY_LEVEL = 8 };

static int compress_as(int wrapper, const uint8_t *data, size_t size) {
  z_stream stream = {.next_in = data, .avail_in = size};
  if (deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, wrapper, MEMORY_LEVEL,
                   Z_DEFAULT_STRATEGY) != Z_OK) {
    return -1;
  }
  Growing output = {.capacity = deflateBound(&stream, size)};
  output.data = take(output.capacity, OWNER_ARCH);
  stream.next_out = output.data;
  stream.avail_out = output.capacity;
  int done = output.data && deflate(&stream, Z_FINISH) == Z_STREAM_END;
  deflateEnd(&stream);
  return done ? growing_finish(&output, stream.total_out) : growing_fail(&output);
}

static int decompress_as(int wrapper, const uint8_t *data, size_t size, size_t expected) {
  z_stream stream = {.next_in = data, .avail_in = size};
  Growing output;
  if (inflateInit2(&stream, wrapper) != Z_OK) return -1;
  if (!growing_start(&output, expected, size, MAX_RATIO)) {
    inflateEnd(&stream);
    return -1;
  }
  int state;
  do {
    stream.next_out = output.data + stream.total_out;
    stream.avail_out = output.capacity - stream.total_out;
    state = inflate(&stream, Z_FINISH);
  } while (state == Z_BUF_ERROR && stream.avail_out == 0 && growing_double(&output));
  inflateEnd(&stream);
  return state == Z_STREAM_END ? growing_finish(&output, stream.total_out) : growing_fail(&output);
}

EXPORT(compress_zlib) int compress_zlib(const uint8_t *data, size_t size) {
  return compress_as(ZLIB_WRAPPER, data, size);
}

EXPORT(compress_deflate) int compress_deflate(const uint8_t *data, size_t size) {
  return compress_as(RAW, data, size);
}

EXPORT(decompress_zlib) int decompress_zlib(const uint8_t *data, size_t size, size_t expected) {
  return decompress_as(ZLIB_WRAPPER, data, size, expected);
}

EXPORT(decompress_raw) int decompress_raw(const uint8_t *data, size_t size, size_t expected) {
  return decompress_as(RAW, data, size, expected);
}
