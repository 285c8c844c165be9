#pragma once

#include <cstdint>
#include <cstdlib>
#include <new>

#include "support/Memory.h"

// Counts how often this thread asks for memory: what workers do beside it holds up no frame. For one
// source of a program only: it replaces the program's `new` and `delete`.
static thread_local int64_t allocations = 0;

#ifdef ORRIN_SANITIZED
[[maybe_unused]] static const int countsAllocations = __sanitizer_install_malloc_and_free_hooks(
    [](const volatile void*, std::size_t) { ++allocations; }, [](const volatile void*) {});
#else
[[gnu::noinline]] void* operator new(std::size_t size) {
    ++allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept {
    std::free(memory);
}
[[gnu::noinline]] void operator delete(void* memory, std::size_t) noexcept {
    std::free(memory);
}
#endif
