/**
 * The libraries mention files and the console in code that never runs here. These stand-ins keep
 * the C library's own, and with them a whole file system, out of the module.
 */
#include "host.h"
#include <stdio.h>
#include <time.h>

_Noreturn void abort(void) { host_fail(); }
_Noreturn void exit(int code) {
  (void)code;
  host_fail();
}
_Noreturn void __assert_fail(const char *text, const char *file, int line, const char *name) {
  (void)text, (void)file, (void)line, (void)name;
  host_fail();
}

FILE *const stderr = NULL;
#define STAND_IN(result, name, parameters) \
  result name parameters { host_fail(); }
#pragma clang diagnostic ignored "-Wunused-parameter"
#pragma clang diagnostic ignored "-Wincompatible-library-redeclaration"
STAND_IN(int, open, (const char *path, int flags, ...))
STAND_IN(int, close, (int file))
STAND_IN(FILE *, fopen, (const char *path, const char *mode))
STAND_IN(FILE *, fdopen, (int file, const char *mode))
STAND_IN(int, fclose, (FILE * file))
STAND_IN(int, feof, (FILE * file))
STAND_IN(int, ferror, (FILE * file))
STAND_IN(int, fflush, (FILE * file))
STAND_IN(int, fseek, (FILE * file, long offset, int from))
STAND_IN(long, ftell, (FILE * file))
STAND_IN(size_t, fread, (void *to, size_t size, size_t count, FILE *file))
STAND_IN(size_t, fwrite, (const void *from, size_t size, size_t count, FILE *file))
STAND_IN(int, remove, (const char *path))
STAND_IN(char *, tmpnam, (char *path))
STAND_IN(struct tm *, gmtime, (const time_t *time))
STAND_IN(double, atof, (const char *text))
STAND_IN(int, rand, (void))
STAND_IN(int, tolower, (int letter))

/** What is printed is lost. */
int puts(const char *text) { return 0; }
int fputc(int letter, FILE *file) { return 0; }
int printf(const char *text, ...) { return 0; }
int iprintf(const char *text, ...) { return 0; }
int fiprintf(FILE *file, const char *text, ...) { return 0; }
int snprintf(char *to, size_t size, const char *text, ...) {
  if (size) *to = 0;
  return 0;
}
