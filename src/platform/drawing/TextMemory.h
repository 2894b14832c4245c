#pragma once
#include <memory_resource>
#include <vector>

namespace bingo {

// Returns the memory in which texts are laid out. It reuses what earlier texts have freed, so that a
// countdown doesn't allocate from the heap. Only for the game's thread.
inline std::pmr::memory_resource& TextMemory() {
    // Never deleted, since it must outlive every text.
    static auto* const pool = new std::pmr::unsynchronized_pool_resource;
    return *pool;
}

template <class T>
struct TextAllocator {
    using value_type = T;
    TextAllocator() = default;
    template <class Other>
    TextAllocator(const TextAllocator<Other>&) {}
    bool operator==(const TextAllocator&) const = default;

    T* allocate(std::size_t count) {
        return static_cast<T*>(TextMemory().allocate(count * sizeof(T), alignof(T)));
    }
    void deallocate(T* first, std::size_t count) {
        TextMemory().deallocate(first, count * sizeof(T), alignof(T));
    }
};

template <class T>
using TextVector = std::vector<T, TextAllocator<T>>;

}  // namespace bingo
