#pragma once
#include <algorithm>
#include <cstdlib>
#include <new>

// Counts allocations by `new` per thread. Replaces operator new, so include it in only one file of a program.
static thread_local int Allocations = 0;

void* operator new(std::size_t size, const std::nothrow_t&) noexcept {
    ++Allocations;
    return std::malloc(size);
}
void* operator new(std::size_t size) {
    if (void* const memory = operator new(size, std::nothrow))
        return memory;
    throw std::bad_alloc();
}
void* operator new(std::size_t size, std::align_val_t alignment) {  // used by memory pools
    ++Allocations;
    void* memory = nullptr;
    const bool isTaken = posix_memalign(&memory, std::max(std::size_t(alignment), sizeof(void*)), size) == 0;
    return isTaken ? memory : throw std::bad_alloc();
}
void operator delete(void* memory, std::align_val_t) noexcept {
    std::free(memory);
}
void operator delete(void* memory, std::size_t, std::align_val_t) noexcept {
    std::free(memory);
}
void operator delete(void* memory) noexcept {
    std::free(memory);
}
void operator delete(void* memory, std::size_t) noexcept {
    std::free(memory);
}
