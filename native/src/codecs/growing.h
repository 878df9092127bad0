/** Output of a decoder whose size is known only at the end. */
#pragma once
#include "host.h"

typedef struct {
  uint8_t *data;
  size_t capacity;
} Growing;

/** The hint is believed only as far as the input can hold so much. */
int growing_start(Growing *output, size_t hint, size_t input, size_t max_ratio);
/** Doubles the room; 0 when memory or the limit of a result is reached. */
int growing_double(Growing *output);
int growing_finish(Growing *output, size_t size);
int growing_fail(Growing *output);
