#include "growing.h"
#include "image.h"
#include <png.h>
#include <stdlib.h>
#include <string.h>

typedef struct {
  const uint8_t *at;
  size_t left;
} Input;

static void on_error(png_structp png, png_const_charp message) {
  (void)png;
  (void)message;
  host_fail();
}
static void on_warning(png_structp png, png_const_charp message) {
  (void)png;
  (void)message;
}

static void read_bytes(png_structp png, png_bytep to, size_t size) {
  Input *input = png_get_io_ptr(png);
  if (size > input->left) host_fail();
  memcpy(to, input->at, size);
  input->at += size;
  input->left -= size;
}

/** Texts and profiles can unpack to far more than they take, and nothing here uses them. */
static void skip_other_chunks(png_structp png) {
  static const png_byte names[] = "iCCP\0iTXt\0tEXt\0zTXt\0eXIf\0sPLT\0hIST";
  png_set_keep_unknown_chunks(png, PNG_HANDLE_CHUNK_NEVER, names, sizeof names / 5);
}

static png_infop open_png(png_structp png, Input *input) {
  png_infop info = png_create_info_struct(png);
  if (!info) host_fail();
  skip_other_chunks(png);
  png_set_read_fn(png, input, read_bytes);
  png_read_info(png, info);
  return info;
}

static int read_png(const uint8_t *data, size_t size, int with_pixels) {
  Input input = {data, size};
  png_structp png = png_create_read_struct(PNG_LIBPNG_VER_STRING, NULL, on_error, on_warning);
  if (!png) return 1;
  png_infop info = open_png(png, &input);
  uint32_t height = png_get_image_height(png, info);
  int fits = accept_size(png_get_image_width(png, info), height) &&
             // No picture unpacks to more than this many times its size.
             (uint64_t)png_get_rowbytes(png, info) * height / 1032 <= size;
  if (fits && with_pixels) {
    png_set_expand(png);
    png_set_scale_16(png);
    png_set_gray_to_rgb(png);
    png_set_add_alpha(png, 255, PNG_FILLER_AFTER);
    int passes = png_set_interlace_handling(png);
    png_read_update_info(png, info);
    uint32_t *pixels = take_picture();
    while (passes--) {
      for (uint32_t y = 0; y < height; y++) {
        png_read_row(png, (png_bytep)(pixels + y * answer.width), NULL);
      }
    }
  }
  png_destroy_read_struct(&png, &info, NULL);
  return !fits;
}

int png_head(const uint8_t *data, size_t size) { return read_png(data, size, 0); }
int png_read(const uint8_t *data, size_t size) { return read_png(data, size, 1); }

typedef struct {
  Growing bytes;
  size_t size;
} Output;

static void write_bytes(png_structp png, png_bytep data, size_t size) {
  Output *output = png_get_io_ptr(png);
  while (output->bytes.capacity - output->size < size) {
    if (!growing_double(&output->bytes)) host_fail();
  }
  memcpy(output->bytes.data + output->size, data, size);
  output->size += size;
}
static void flush(png_structp png) { (void)png; }

EXPORT(encode_png)
int encode_png(const uint8_t *pixels, size_t size, uint32_t width, uint32_t height) {
  if (!accept_size(width, height) || size != (size_t)width * height * 4) return 1;
  uint8_t *row = malloc(width * 4);
  Output output = {0};
  if (!row || !growing_start(&output.bytes, size / 4 + 1024, size, 1)) host_fail();
  png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, NULL, on_error, on_warning);
  png_infop info = png ? png_create_info_struct(png) : NULL;
  if (!info) host_fail();
  png_set_write_fn(png, &output, write_bytes, flush);
  png_set_IHDR(png, info, width, height, 8, PNG_COLOR_TYPE_RGB_ALPHA, PNG_INTERLACE_NONE,
               PNG_COMPRESSION_TYPE_DEFAULT, PNG_FILTER_TYPE_DEFAULT);
  png_write_info(png, info);
  for (uint32_t y = 0; y < height; y++, pixels += width * 4) {
    straighten(pixels, row, width);
    png_write_row(png, row);
  }
  png_write_end(png, NULL);
  png_destroy_write_struct(&png, &info);
  free(row);
  return growing_finish(&output.bytes, output.size);
}
