/** Pictures are RGBA, 4 bytes a pixel, top row first. */
#pragma once
#include "host.h"

/** 0 on success, like every reader and writer here; a reader leaves the picture's size. */
typedef int Reader(const uint8_t *data, size_t size);

Reader png_head, png_read;
Reader jpeg_head, jpeg_read;
Reader gif_head, gif_read;
Reader jxr_head, jxr_read;

/** 0 for an empty picture and for one larger than any that is read. */
int is_readable(uint32_t width, uint32_t height);
/** The same, and notes the size for the answer. */
int accept_size(uint32_t width, uint32_t height);
/** The answered picture's pixels; gives the call up when there is no memory. */
uint32_t *take_picture(void);

/** Premultiplied pixels as straight ones. */
void straighten(const uint8_t *from, uint8_t *to, size_t pixels);
