/** TrueType fonts: metrics, kerning, and glyphs drawn under any matrix. */
#include "host.h"
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_MODULE_H
#include FT_OUTLINE_H
#include FT_TRUETYPE_TABLES_H
#include <math.h>
#include <stdlib.h>
#include <string.h>

void release(void *address);

/** All that a font needs, its own library included: a damaged one takes nothing else with it. */
typedef struct {
  FT_Library library;
  FT_Face face;
} Font;

static void *font_take(FT_Memory memory, long size) {
  (void)memory;
  return take(size, OWNER_FONT);
}
static void font_release(FT_Memory memory, void *address) {
  (void)memory;
  release(address);
}
static void *font_resize(FT_Memory memory, long before, long size, void *address) {
  (void)memory;
  (void)before;
  return realloc(address, size);
}
static struct FT_MemoryRec_ memory = {NULL, font_take, font_release, font_resize};

/** Fonts come from memory only. */
FT_Error FT_Stream_Open(FT_Stream stream, const char *path) {
  (void)stream;
  (void)path;
  return FT_Err_Cannot_Open_Resource;
}
FT_Memory FT_New_Memory(void) { return &memory; }
void FT_Done_Memory(FT_Memory unused) { (void)unused; }

extern const FT_Module_Class sfnt_module_class;
extern const FT_Module_Class tt_driver_class;
extern const FT_Module_Class ft_smooth_renderer_class;
static const FT_Module_Class *const modules[] = {&tt_driver_class, &sfnt_module_class,
                                                 &ft_smooth_renderer_class};

static int load_outline(FT_Face face, uint32_t glyph) {
  return FT_Load_Glyph(face, glyph, FT_LOAD_NO_SCALE | FT_LOAD_NO_HINTING) == 0 &&
         face->glyph->format == FT_GLYPH_FORMAT_OUTLINE;
}

/** Fonts that tell no underline are underlined with their low line. */
static void low_line_extent(FT_Face face, int32_t *top, int32_t *bottom) {
  uint32_t glyph = FT_Get_Char_Index(face, '_');
  if (!glyph || !load_outline(face, glyph)) return;
  FT_Glyph_Metrics *box = &face->glyph->metrics;
  *top = -box->horiBearingY;
  *bottom = box->height - box->horiBearingY;
}

static void write_metrics(FT_Face face, int32_t *out) {
  const TT_OS2 *os2 = FT_Get_Sfnt_Table(face, FT_SFNT_OS2);
  const TT_HoriHeader *lines = FT_Get_Sfnt_Table(face, FT_SFNT_HHEA);
  const TT_Postscript *post = FT_Get_Sfnt_Table(face, FT_SFNT_POST);
  TT_OS2 missing = {.usWinAscent = lines->Ascender, .usWinDescent = -lines->Descender,
                    .sTypoAscender = lines->Ascender, .sTypoDescender = lines->Descender,
                    .sTypoLineGap = lines->Line_Gap};
  if (!os2 || os2->version == 0xffff) os2 = &missing;
  int32_t thickness = post ? post->underlineThickness : 0;
  int32_t top = 0, bottom = 0;
  low_line_extent(face, &top, &bottom);
  const int32_t metrics[] = {
      face->num_glyphs, face->units_per_EM, os2->usWinAscent, os2->usWinDescent,
      face->max_advance_width, os2->sTypoAscender, os2->sTypoDescender, os2->sTypoLineGap,
      // The file tells the upper edge of the line, the runtime counts from the lower one.
      post ? post->underlinePosition - thickness : 0, thickness, top, bottom,
      os2->ySubscriptYSize, os2->ySubscriptYOffset, os2->ySuperscriptYSize,
      os2->ySuperscriptYOffset, os2->yStrikeoutSize, os2->yStrikeoutPosition};
  memcpy(out, metrics, sizeof metrics);
}

/** The record of answers; the calls below say what they write. */
static int32_t *const out = answer.words;

EXPORT(font_close) int font_close(Font *font) {
  if (font->library) FT_Done_Library(font->library);
  free(font);
  return 0;
}

/** The font, then its metrics in the order in which the host lists them. */
EXPORT(font_open) int font_open(const uint8_t *file) {
  size_t size = block_size(file);
  Font *font = calloc(1, sizeof(Font));
  if (!font) return 1;
  int failed = !size || FT_New_Library(&memory, &font->library);
  for (size_t i = 0; !failed && i < sizeof modules / sizeof *modules; i++) {
    failed = FT_Add_Module(font->library, modules[i]);
  }
  failed = failed || FT_New_Memory_Face(font->library, file, size, 0, &font->face) ||
           !FT_IS_SCALABLE(font->face) || !font->face->units_per_EM;
  if (failed) {
    font_close(font);
    return 1;
  }
  if (!font->face->charmap && font->face->num_charmaps) {
    FT_Set_Charmap(font->face, font->face->charmaps[0]);
  }
  out[0] = (intptr_t)font;
  write_metrics(font->face, out + 1);
  return 0;
}

/** Index, left side bearing, top, bottom, advance. */
EXPORT(font_glyph) int font_glyph(Font *font, uint32_t code) {
  uint32_t glyph = FT_Get_Char_Index(font->face, code);
  if (!glyph || !load_outline(font->face, glyph)) return 1;
  const FT_Glyph_Metrics *box = &font->face->glyph->metrics;
  out[0] = glyph;
  out[1] = box->horiBearingX;
  out[2] = -box->horiBearingY;
  out[3] = box->height - box->horiBearingY;
  out[4] = box->horiAdvance;
  return 0;
}

EXPORT(font_kerning) int font_kerning(Font *font, uint32_t left, uint32_t right) {
  FT_Vector kerning = {0, 0};
  FT_Get_Kerning(font->face, left, right, FT_KERNING_UNSCALED, &kerning);
  return kerning.x;
}

/** The rasteriser's coordinates are 64ths of a pixel, and limited. */
enum { SUBPIXELS = 64, MAX_PIXEL = 16384 };

/** The matrix takes font units to pixels, y downward; the library counts y upward. */
static FT_Outline *placed_outline(Font *font, uint32_t glyph, double a, double b, double c,
                                  double d, FT_BBox *box) {
  if (!load_outline(font->face, glyph)) return NULL;
  FT_Outline *outline = &font->face->glyph->outline;
  for (int i = 0; i < outline->n_points; i++) {
    FT_Vector *point = &outline->points[i];
    double x = a * point->x - c * point->y;
    double y = d * point->y - b * point->x;
    if (!(fabs(x) < MAX_PIXEL && fabs(y) < MAX_PIXEL)) return NULL;
    point->x = lround(x * SUBPIXELS);
    point->y = lround(y * SUBPIXELS);
  }
  FT_Outline_Get_CBox(outline, box);
  box->xMin = box->xMin >> 6;
  box->yMin = box->yMin >> 6;
  box->xMax = (box->xMax + SUBPIXELS - 1) >> 6;
  box->yMax = (box->yMax + SUBPIXELS - 1) >> 6;
  return outline;
}

/** Left, right, top, bottom. */
EXPORT(font_box) int font_box(Font *font, uint32_t glyph, double a, double b, double c, double d) {
  FT_BBox box;
  if (!placed_outline(font, glyph, a, b, c, d, &box)) return 1;
  out[0] = box.xMin;
  out[1] = box.xMax;
  out[2] = -box.yMax;
  out[3] = -box.yMin;
  return 0;
}

typedef struct {
  uint32_t *pixels;
  int width;
  int height;
} Picture;

/** White, premultiplied: the coverage stands in all four bytes. */
static void draw_spans(int y, int count, const FT_Span *spans, void *user) {
  const Picture *picture = user;
  uint32_t *row = picture->pixels + (picture->height - 1 - y) * picture->width;
  for (int i = 0; i < count; i++) {
    uint32_t pixel = spans[i].coverage * 0x01010101u;
    for (int x = spans[i].x, end = x + spans[i].len; x < end; x++) row[x] = pixel;
  }
}

EXPORT(font_render)
int font_render(Font *font, uint32_t *pixels, uint32_t glyph, double a, double b, double c,
                double d, int width, int height, int border) {
  if (width < 0 || height < 0 || width > MAX_PIXEL || height > MAX_PIXEL ||
      (size_t)width * height * 4 > block_size(pixels)) {
    return 1;
  }
  memset(pixels, 0, (size_t)width * height * 4);
  FT_BBox box;
  FT_Outline *outline = placed_outline(font, glyph, a, b, c, d, &box);
  if (!outline) return 1;
  Picture picture = {pixels, width, height};
  FT_Outline_Translate(outline, (border - box.xMin) * SUBPIXELS,
                       (height - border - box.yMax) * SUBPIXELS);
  FT_Raster_Params params = {
      .flags = FT_RASTER_FLAG_AA | FT_RASTER_FLAG_DIRECT | FT_RASTER_FLAG_CLIP,
      .gray_spans = draw_spans,
      .user = &picture,
      .clip_box = {0, 0, width, height},
  };
  return FT_Outline_Render(font->library, outline, &params) != 0;
}
