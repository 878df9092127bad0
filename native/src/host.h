/** What the module asks of its host, and the record in which it answers. */
#pragma once
#include <stddef.h>
#include <stdint.h>

#ifdef __wasm__
#define EXPORT(name) __attribute__((used, export_name(#name), visibility("default")))
#define IMPORT(name) __attribute__((import_module("host"), import_name(#name)))
#else
#define EXPORT(name)
#define IMPORT(name)
#endif

/**
 * Leaves the running call: the host unwinds to its entry and frees every block that the call took.
 * The libraries' error handlers end here, so that no code has to survive a longjmp.
 */
_Noreturn void host_fail(void) IMPORT(fail);

/** Makes the memory at least `size` bytes long; 0 when it cannot be had. */
int host_grow(size_t size) IMPORT(grow);

/** Owner codes of blocks, as the runtime names them. */
enum { OWNER_UNREGISTERED, OWNER_TMP, OWNER_FONT, OWNER_VIDEO, OWNER_ARCH, OWNER_IMAGE };

/** No result is larger: a small file must not be able to claim the device's memory. */
#define MAX_RESULT (256u << 20)

void *take(size_t size, uint32_t owner);
/** 0 when the address is no block. */
size_t block_size(const void *address);

/** The last result; the host reads it at the address that `result` answers. */
typedef union {
  struct {
    uint32_t buffer;
    uint32_t offset;
    uint32_t size;
    uint32_t width;
    uint32_t height;
  };
  /** Fonts answer in plain words. */
  int32_t words[32];
} Result;
extern Result answer;
