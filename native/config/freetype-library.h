/** Only the check of a font's character map jumps: a font that fails it is given up. */
#pragma once
#include <freetype/config/ftstdlib.h>
#include "../src/host.h"
#undef ft_jmp_buf
#undef ft_setjmp
#undef ft_longjmp
#define ft_jmp_buf int
#define ft_setjmp(buffer) ((void)(buffer), 0)
#define ft_longjmp(buffer, value) ((void)(buffer), host_fail())
