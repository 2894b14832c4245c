#pragma once
#include <cstdint>
#include <cstdlib>
#include <filesystem>
#include <new>
#include <optional>
#include <string_view>
#include <vector>

namespace bingo {

// Takes memory that is clear already, and leaves it untouched. So a large sheet costs neither time nor memory
// until something is written on it.
template <class T>
struct ClearAllocator {
    using value_type = T;
    bool operator==(const ClearAllocator&) const = default;

    T* allocate(std::size_t count) {
        void* const memory = std::calloc(count, sizeof(T));
        return memory ? static_cast<T*>(memory) : throw std::bad_alloc();
    }
    void deallocate(T* first, std::size_t) { std::free(first); }
    void construct(T*) {}
};

// A picture in memory, row by row from the top. A pixel is 0xAARRGGBB, its colours multiplied by its alpha.
struct Pixels {
    Pixels() = default;
    Pixels(int width, int height) : Width(width), Height(height), Data(std::size_t(width) * height) {}

    std::uint32_t* At(int x, int y) { return Data.data() + std::size_t(y) * Width + x; }
    const std::uint32_t* At(int x, int y) const { return Data.data() + std::size_t(y) * Width + x; }
    bool operator==(const Pixels&) const = default;

    int Width = 0;
    int Height = 0;
    std::vector<std::uint32_t, ClearAllocator<std::uint32_t>> Data;
};

void Copy(const Pixels& from, Pixels& to, int x, int y);     // which has room for it there
Pixels Scale(const Pixels& picture, int width, int height);  // each pixel the mean of those that it covers

// None when it is no PNG or JPEG, or damaged.
std::optional<Pixels> ReadPicture(std::string_view file);

// The same for a stranger's file, which might unpack to any size: one whose head tells another is not
// decoded.
std::optional<Pixels> ReadPicture(std::string_view file, int width, int height);
std::optional<Pixels> ReadPictureUpTo(std::string_view file, int largestSide);

// With both sides so long, unless that would change its proportions. None when it is damaged. Any thread may
// call it.
std::optional<Pixels> DrawSvg(std::string_view file, int width, int height);

void WritePng(const std::filesystem::path& file, const Pixels& picture);  // throws when it can't

}  // namespace bingo
