#pragma once

#include <malloc.h>

#include <cstddef>

#ifdef ORRIN_SANITIZED
extern "C" std::size_t __sanitizer_get_current_allocated_bytes();
extern "C" int __sanitizer_install_malloc_and_free_hooks(void (*)(const volatile void*,
                                                                  std::size_t),
                                                         void (*)(const volatile void*));
#endif

// What the program holds on the heap, under the sanitizers too.
inline std::size_t allocatedBytes() {
#ifdef ORRIN_SANITIZED
    return __sanitizer_get_current_allocated_bytes();
#else
    return mallinfo2().uordblks + mallinfo2().hblkhd;
#endif
}
