#include "image.h"
#include <stdio.h>
#include <stdlib.h>
#include <string.h>
#include <jpeglib.h>
#include <jerror.h>

static void on_error(j_common_ptr jpeg) {
  (void)jpeg;
  host_fail();
}

/** The library fills missing data with grey and only warns of it. */
static void on_message(j_common_ptr jpeg, int level) {
  int code = jpeg->err->msg_code;
  if (level < 0 && (code == JWRN_HIT_MARKER || code == JWRN_HUFF_BAD_CODE)) host_fail();
}
static void on_output(j_common_ptr jpeg) { (void)jpeg; }

static struct jpeg_error_mgr *errors(void) {
  static struct jpeg_error_mgr manager;
  jpeg_std_error(&manager);
  manager.error_exit = on_error;
  manager.emit_message = on_message;
  manager.output_message = on_output;
  return &manager;
}

/** Each scan goes over the whole picture, however little it holds. */
static void count_scans(j_common_ptr jpeg) {
  enum { MAX_SCANS = 100 };
  if (((j_decompress_ptr)jpeg)->input_scan_number > MAX_SCANS) host_fail();
}
static struct jpeg_progress_mgr progress = {.progress_monitor = count_scans};

static void begin(j_decompress_ptr jpeg) { (void)jpeg; }
static void end(j_decompress_ptr jpeg) { (void)jpeg; }

/** A file without its end marker is still whole; data that lacks shows in a warning. */
static boolean no_more(j_decompress_ptr jpeg) {
  static const JOCTET end_marker[] = {0xff, JPEG_EOI};
  jpeg->src->next_input_byte = end_marker;
  jpeg->src->bytes_in_buffer = sizeof end_marker;
  return TRUE;
}

static void skip(j_decompress_ptr jpeg, long count) {
  struct jpeg_source_mgr *source = jpeg->src;
  if (count <= 0) return;
  if ((size_t)count > source->bytes_in_buffer) {
    no_more(jpeg);
    return;
  }
  source->next_input_byte += count;
  source->bytes_in_buffer -= count;
}

/** Pictures of films carry their tables as a stream of its own in front. */
static int open_jpeg(struct jpeg_decompress_struct *jpeg, struct jpeg_source_mgr *source) {
  enum { MAX_STREAMS = 3 };
  jpeg->err = errors();
  jpeg_create_decompress(jpeg);
  jpeg->src = source;
  jpeg->progress = &progress;
  for (int i = 0; i < MAX_STREAMS; i++) {
    if (jpeg_read_header(jpeg, FALSE) == JPEG_HEADER_OK) {
      return accept_size(jpeg->image_width, jpeg->image_height);
    }
  }
  return 0;
}

static uint32_t rgba(uint32_t red, uint32_t green, uint32_t blue) {
  return red | green << 8 | blue << 16 | 0xff000000;
}
static uint32_t product(uint32_t a, uint32_t b) {
  uint32_t value = a * b + 128;
  return (value + (value >> 8)) >> 8;
}

/** Files of this kind store their inks inverted, as the program did that made the first of them. */
static void inks_to_rgba(uint32_t *row, uint32_t width, int inverted) {
  uint8_t flip = inverted ? 0 : 255;
  for (uint32_t x = 0; x < width; x++) {
    uint8_t inks[4];
    memcpy(inks, &row[x], 4);
    uint32_t black = inks[3] ^ flip;
    row[x] = rgba(product(inks[0] ^ flip, black), product(inks[1] ^ flip, black),
                  product(inks[2] ^ flip, black));
  }
}

/** Films may put an end and a second beginning in front of the real one. */
static size_t useless_markers(const uint8_t *data, size_t size) {
  enum { START = 0xd8 };
  size_t at = 0;
  while (at + 4 <= size && data[at] == 0xff &&
         (data[at + 1] == JPEG_EOI || (data[at + 1] == START && data[at + 3] == START))) {
    at += 2;
  }
  return at;
}

static int read_jpeg(const uint8_t *data, size_t size, int with_pixels) {
  size_t useless = useless_markers(data, size);
  data += useless;
  size -= useless;
  struct jpeg_decompress_struct jpeg = {0};
  struct jpeg_source_mgr source = {data, size, begin, no_more, skip, jpeg_resync_to_restart, end};
  int fits = open_jpeg(&jpeg, &source);
  // Each block of 8 × 8 pixels takes a bit at least.
  if (fits && (uint64_t)answer.width * answer.height / 512 > size) fits = 0;
  if (fits && with_pixels) {
    int inks = jpeg.num_components == 4;
    jpeg.out_color_space = inks ? JCS_CMYK : JCS_EXT_RGBA;
    jpeg_start_decompress(&jpeg);
    uint32_t *pixels = take_picture();
    while (jpeg.output_scanline < jpeg.output_height) {
      uint32_t *row = pixels + jpeg.output_scanline * answer.width;
      jpeg_read_scanlines(&jpeg, (JSAMPARRAY)&row, 1);
      if (inks) inks_to_rgba(row, answer.width, jpeg.saw_Adobe_marker);
    }
  }
  jpeg_destroy_decompress(&jpeg);
  return !fits;
}

int jpeg_head(const uint8_t *data, size_t size) { return read_jpeg(data, size, 0); }
int jpeg_read(const uint8_t *data, size_t size) { return read_jpeg(data, size, 1); }

EXPORT(encode_jpeg)
int encode_jpeg(const uint8_t *pixels, size_t size, uint32_t width, uint32_t height, int quality) {
  if (!accept_size(width, height) || size != (size_t)width * height * 4) return 1;
  struct jpeg_compress_struct jpeg = {.err = errors()};
  unsigned char *output = NULL;
  unsigned long output_size = 0;
  jpeg_create_compress(&jpeg);
  jpeg_mem_dest(&jpeg, &output, &output_size);
  jpeg.image_width = width;
  jpeg.image_height = height;
  jpeg.input_components = 4;
  jpeg.in_color_space = JCS_EXT_RGBX;
  jpeg_set_defaults(&jpeg);
  jpeg_set_quality(&jpeg, quality, TRUE);
  jpeg_start_compress(&jpeg, TRUE);
  for (uint32_t y = 0; y < height; y++, pixels += width * 4) {
    JSAMPROW row = (JSAMPROW)pixels;
    jpeg_write_scanlines(&jpeg, &row, 1);
  }
  jpeg_finish_compress(&jpeg);
  jpeg_destroy_compress(&jpeg);
  answer.buffer = (uintptr_t)output;
  answer.offset = 0;
  answer.size = output_size;
  return 0;
}
