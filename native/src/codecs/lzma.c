/** The LZMA-alone layout: 5 bytes of properties, 8 bytes of size, the stream. */
#include "growing.h"
#include <lzma.h>
#include <stdlib.h>
#include <string.h>

enum {
  PROPERTIES = 5,
  HEADER = 13,
  PRESET = 6,
  MIN_DICTIONARY = 4096,
  /** The encoder needs some twelve times as much memory. */
  MAX_ENCODER_DICTIONARY = 4 << 20,
  /** For streams of unknown size. */
  MAX_DICTIONARY = 64 << 20,
  /** The longest match costs at least a third of a bit. */
  MAX_RATIO = 7000,
};

static uint64_t read_number(const uint8_t *bytes, int count) {
  uint64_t value = 0;
  while (count--) value = value << 8 | bytes[count];
  return value;
}

static void write_number(uint8_t *bytes, int count, uint64_t value) {
  for (int i = 0; i < count; i++, value >>= 8) bytes[i] = value;
}

/** A stream never looks back further than its own start, whatever dictionary it asks for. */
static uint32_t dictionary_needed(const uint8_t *header, size_t input) {
  uint64_t needed = read_number(header + 1, 4);
  uint64_t size = read_number(header + PROPERTIES, 8);
  uint64_t possible = (uint64_t)input * MAX_RATIO;
  if (size == UINT64_MAX) size = MAX_DICTIONARY;
  if (needed > size) needed = size;
  if (needed > possible) needed = possible;
  return needed < MIN_DICTIONARY ? MIN_DICTIONARY : needed;
}

EXPORT(decompress_lzma) int decompress_lzma(const uint8_t *data, size_t size, size_t expected) {
  if (size < HEADER) return -1;
  uint64_t declared = read_number(data + PROPERTIES, 8);
  if (declared != UINT64_MAX && declared > MAX_RESULT) return -1;
  uint8_t header[HEADER];
  memcpy(header, data, HEADER);
  write_number(header + 1, 4, dictionary_needed(data, size));

  lzma_stream stream = LZMA_STREAM_INIT;
  Growing output;
  if (lzma_alone_decoder(&stream, UINT64_MAX) != LZMA_OK) return -1;
  // One byte more than the data, since the decoder sees the end only with room left.
  size_t hint = declared == UINT64_MAX ? expected : declared + 1;
  if (!growing_start(&output, hint, size, MAX_RATIO)) {
    lzma_end(&stream);
    return -1;
  }
  stream.next_out = output.data;
  stream.avail_out = output.capacity;
  stream.next_in = header;
  stream.avail_in = HEADER;
  lzma_ret state = lzma_code(&stream, LZMA_RUN);
  stream.next_in = data + HEADER;
  stream.avail_in = size - HEADER;
  while (state == LZMA_OK) {
    if (stream.avail_out == 0) {
      if (!growing_double(&output)) break;
      stream.next_out = output.data + stream.total_out;
      stream.avail_out = output.capacity - stream.total_out;
    }
    state = lzma_code(&stream, LZMA_FINISH);
  }
  size_t written = stream.total_out;
  lzma_end(&stream);
  return state == LZMA_STREAM_END ? growing_finish(&output, written) : growing_fail(&output);
}

static uint32_t encoder_dictionary(size_t size) {
  uint32_t dictionary = MIN_DICTIONARY;
  while (dictionary < size && dictionary < MAX_ENCODER_DICTIONARY) dictionary *= 2;
  return dictionary;
}

EXPORT(compress_lzma) int compress_lzma(const uint8_t *data, size_t size) {
  lzma_options_lzma options;
  if (lzma_lzma_preset(&options, PRESET)) return -1;
  options.dict_size = encoder_dictionary(size);
  // The header tells the size, so the stream goes without an end marker: every reader takes that.
  options.ext_flags = 0;
  lzma_filter filters[] = {{LZMA_FILTER_LZMA1EXT, &options}, {LZMA_VLI_UNKNOWN, NULL}};

  Growing output;
  // Data that cannot be packed grows by less than this.
  output.capacity = HEADER + size + size / 64 + 128;
  output.data = take(output.capacity, OWNER_ARCH);
  if (!output.data) return -1;
  lzma_stream stream = LZMA_STREAM_INIT;
  if (lzma_properties_encode(filters, output.data) != LZMA_OK ||
      lzma_raw_encoder(&stream, filters) != LZMA_OK) {
    return growing_fail(&output);
  }
  write_number(output.data + PROPERTIES, 8, size);
  stream.next_in = data;
  stream.avail_in = size;
  stream.next_out = output.data + HEADER;
  stream.avail_out = output.capacity - HEADER;
  lzma_ret state = lzma_code(&stream, LZMA_FINISH);
  size_t written = HEADER + stream.total_out;
  lzma_end(&stream);
  return state == LZMA_STREAM_END ? growing_finish(&output, written) : growing_fail(&output);
}
