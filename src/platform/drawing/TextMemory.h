#pragma once
#include <memory_resource>
#include <vector>

namespace bingo {

// What a text is laid out in. The next one gets what the last has given back, so that a countdown takes
// nothing from the heap. Only for the game's thread.
inline std::pmr::memory_resource& TextMemory() {
    static auto* const pool = new std::pmr::unsynchronized_pool_resource;  // must outlive every text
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
