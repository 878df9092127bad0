#include "growing.h"
#include <stdlib.h>

enum { SMALLEST = 4096, LIKELY_RATIO = 4 };

static size_t at_most(uint64_t value, size_t limit) { return value > limit ? limit : value; }

int growing_start(Growing *output, size_t hint, size_t input, size_t max_ratio) {
  size_t possible = at_most((uint64_t)input * max_ratio + SMALLEST, MAX_RESULT);
  uint64_t wanted = hint ? hint : (uint64_t)input * LIKELY_RATIO;
  output->capacity = at_most(wanted < SMALLEST && !hint ? SMALLEST : wanted, possible);
  output->data = take(output->capacity, OWNER_ARCH);
  return output->data != NULL;
}

int growing_double(Growing *output) {
  if (output->capacity >= MAX_RESULT) return 0;
  size_t capacity = at_most((uint64_t)output->capacity * 2 + SMALLEST, MAX_RESULT);
  uint8_t *data = realloc(output->data, capacity);
  if (!data) return 0;
  output->data = data;
  output->capacity = capacity;
  return 1;
}

int growing_finish(Growing *output, size_t size) {
  answer.buffer = (uintptr_t)output->data;
  answer.offset = 0;
  answer.size = size;
  return 0;
}

int growing_fail(Growing *output) {
  free(output->data);
  return -1;
}
