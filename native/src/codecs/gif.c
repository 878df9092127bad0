/** GIF files: the first picture, on the file's canvas. */
#include "image.h"
#include <gif_lib.h>
#include <stdlib.h>
#include <string.h>

typedef struct {
  const uint8_t *at;
  size_t left;
} Input;

static int read_bytes(GifFileType *gif, GifByteType *to, int size) {
  Input *input = gif->UserData;
  if (size < 0 || (size_t)size > input->left) return 0;
  memcpy(to, input->at, size);
  input->at += size;
  input->left -= size;
  return size;
}

/** Reads up to the first picture and answers its transparent colour, or -1. */
static int find_picture(GifFileType *gif) {
  int transparent = NO_TRANSPARENT_COLOR;
  for (;;) {
    GifRecordType type;
    if (DGifGetRecordType(gif, &type) == GIF_ERROR) host_fail();
    if (type == IMAGE_DESC_RECORD_TYPE) return transparent;
    if (type != EXTENSION_RECORD_TYPE) host_fail();
    int code;
    GifByteType *block;
    GraphicsControlBlock control;
    if (DGifGetExtension(gif, &code, &block) == GIF_ERROR) host_fail();
    // The first byte of a block is its length.
    if (code == GRAPHICS_EXT_FUNC_CODE && block &&
        DGifExtensionToGCB(block[0], block + 1, &control) == GIF_OK) {
      transparent = control.TransparentColor;
    }
    while (block) {
      if (DGifGetExtensionNext(gif, &block) == GIF_ERROR) host_fail();
    }
  }
}

static void palette_of(const GifFileType *gif, int transparent, uint32_t palette[256]) {
  const ColorMapObject *map = gif->Image.ColorMap ? gif->Image.ColorMap : gif->SColorMap;
  memset(palette, 0, 256 * sizeof *palette);
  if (!map) host_fail();
  for (int i = 0; i < map->ColorCount && i < 256; i++) {
    GifColorType color = map->Colors[i];
    palette[i] = color.Red | color.Green << 8 | color.Blue << 16 | 0xff000000;
  }
  if (transparent >= 0) palette[transparent] = 0;
}

static void draw_picture(GifFileType *gif, const uint32_t palette[256], uint32_t *canvas) {
  static const struct {
    int start, step;
  } interlaced[] = {{0, 8}, {4, 8}, {2, 4}, {1, 2}}, plain[] = {{0, 1}}, *passes;
  GifImageDesc box = gif->Image;
  uint8_t *row = malloc(box.Width);
  if (!row) host_fail();
  int canvas_width = answer.width, canvas_height = answer.height;
  int visible = canvas_width - box.Left < box.Width ? canvas_width - box.Left : box.Width;
  passes = box.Interlace ? interlaced : plain;
  for (int pass = 0; pass < (box.Interlace ? 4 : 1); pass++) {
    for (int y = passes[pass].start; y < box.Height; y += passes[pass].step) {
      if (DGifGetLine(gif, row, box.Width) == GIF_ERROR) host_fail();
      if (box.Top + y >= canvas_height) continue;
      uint32_t *to = canvas + (box.Top + y) * canvas_width + box.Left;
      for (int x = 0; x < visible; x++) to[x] = palette[row[x]];
    }
  }
  free(row);
}

/** The longest run that a code of 12 bits can stand for, by the byte. */
static int is_backed(uint32_t width, uint32_t height, size_t size) {
  enum { PIXELS_PER_BYTE = 4096 * 8 / 12 };
  return is_readable(width, height) && (uint64_t)width * height / PIXELS_PER_BYTE <= size;
}

int gif_head(const uint8_t *data, size_t size) {
  if (size < 10) return 1;
  uint32_t width = data[6] | data[7] << 8, height = data[8] | data[9] << 8;
  return !is_backed(width, height, size) || !accept_size(width, height);
}

int gif_read(const uint8_t *data, size_t size) {
  if (gif_head(data, size)) return 1;
  Input input = {data, size};
  int error;
  GifFileType *gif = DGifOpen(&input, read_bytes, &error);
  if (!gif) return 1;
  int transparent = find_picture(gif);
  if (DGifGetImageDesc(gif) == GIF_ERROR) host_fail();
  // The picture may reach beyond the canvas.
  if (!is_backed(gif->Image.Width, gif->Image.Height, size)) host_fail();
  uint32_t palette[256];
  palette_of(gif, transparent, palette);
  uint32_t *canvas = take_picture();
  memset(canvas, 0, answer.size);
  draw_picture(gif, palette, canvas);
  DGifCloseFile(gif, &error);
  return 0;
}
