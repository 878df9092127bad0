/**
 * The module's allocator. Each block carries a header that the runtime's memory report reads, and
 * the headers form a list in order of allocation, so that a failed call can be cleaned up.
 */
#include "host.h"
#include <errno.h>
#include <stdlib.h>
#include <string.h>

#define USE_DL_PREFIX
#define MALLOC_ALIGNMENT 16
#define NDEBUG
#pragma clang diagnostic push
#pragma clang diagnostic ignored "-Weverything"
#include "dlmalloc.c" // The compiler's own allocator; its functions are static.
#pragma clang diagnostic pop

enum { GUARD = 0xab2253ab, ALIGNMENT = 16, PREFIX = 32, PAGE = 65536 };

/** Lies right before the block's bytes; the three words before it keep those on 16 bytes. */
typedef struct Header {
  uint32_t guard;
  struct Header *previous;
  struct Header *next;
  uint32_t size;
  uint32_t owner;
} Header;

static Header *last;
static size_t in_use;

Result answer;

EXPORT(result) Result *result(void) { return &answer; }
/** The bytes below hold all of the module's state when it starts. */
EXPORT(data_end) char *data_end(void) {
  extern char __data_end;
  return &__data_end;
}
EXPORT(heap_usage) size_t heap_usage(void) { return in_use; }
EXPORT(heap_last) Header *heap_last(void) { return last; }

static Header *header_of(const void *address) { return (Header *)address - 1; }
static void *base_of(Header *header) { return (char *)(header + 1) - PREFIX; }

size_t block_size(const void *address) {
  if ((uintptr_t)address < PREFIX || (uintptr_t)address % ALIGNMENT) return 0;
  return header_of(address)->guard == GUARD ? header_of(address)->size : 0;
}

static void link_in(Header *header) {
  if (header->previous) header->previous->next = header;
  if (header->next) header->next->previous = header;
  else last = header;
}

EXPORT(take) void *take(size_t size, uint32_t owner) {
  if (size > SIZE_MAX - PREFIX - PAGE) return NULL;
  char *base = dlmalloc(size + PREFIX);
  if (!base) return NULL;
  Header *header = header_of(base + PREFIX);
  *header = (Header){GUARD, last, NULL, size, owner};
  link_in(header);
  in_use += size;
  return header + 1;
}

EXPORT(release) void release(void *address) {
  if (!address) return;
  Header *header = header_of(address);
  // A second release, or one of a foreign address, must not tear the list apart.
  if (header->guard != GUARD) return;
  header->guard = 0;
  if (header->previous) header->previous->next = header->next;
  if (header->next) header->next->previous = header->previous;
  else last = header->previous;
  in_use -= header->size;
  dlfree(base_of(header));
}

/** Frees what was allocated after the block that was the last one then. */
EXPORT(release_since) void release_since(Header *then) {
  while (last && last != then) release(last + 1);
}

void *malloc(size_t size) { return take(size, OWNER_UNREGISTERED); }
void free(void *address) { release(address); }

void *calloc(size_t count, size_t size) {
  size_t total;
  if (__builtin_mul_overflow(count, size, &total)) return NULL;
  void *address = malloc(total);
  return address ? memset(address, 0, total) : NULL;
}

void *realloc(void *address, size_t size) {
  if (!address) return malloc(size);
  if (size > SIZE_MAX - PREFIX - PAGE) return NULL;
  Header *header = header_of(address);
  size_t before = header->size;
  char *base = dlrealloc(base_of(header), size + PREFIX);
  if (!base) return NULL;
  header = header_of(base + PREFIX);
  header->size = size;
  link_in(header);
  in_use += size - before;
  return header + 1;
}

/** The memory grows by a quarter at least, since each growth copies it on engines without wasm. */
void *sbrk(intptr_t increment) {
  extern char __heap_base;
  static uintptr_t end;
  if (!end) end = ((uintptr_t)&__heap_base + ALIGNMENT - 1) & ~(ALIGNMENT - 1);
  uintptr_t start = end;
  uintptr_t wanted = start + increment;
  size_t size = __builtin_wasm_memory_size(0) * PAGE;
  if (increment > 0 && wanted < start) return (void *)-1;
  if (wanted > size && !host_grow(wanted > size + size / 4 ? wanted : size + size / 4) &&
      !host_grow(wanted)) {
    errno = ENOMEM;
    return (void *)-1;
  }
  end = wanted;
  return (void *)start;
}
