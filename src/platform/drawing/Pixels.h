#pragma once
#include <cstdint>
#include <cstdlib>
#include <filesystem>
#include <new>
#include <optional>
#include <string_view>
#include <vector>

namespace bingo {

// An allocator that leaves new memory as the system provides it, all zero: a large sheet costs neither time
// nor memory until something is written to it. Elements that a resize brings back keep their old values.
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

void Copy(const Pixels& from, Pixels& to, int x, int y);     // at x, y, where it must fit
Pixels Scale(const Pixels& picture, int width, int height);  // averages the pixels covered by each new one

// Decodes a PNG or JPEG, even a JPEG that was cut off. Returns nothing if it can't be read.
std::optional<Pixels> ReadPicture(std::string_view file);

// For untrusted files, which might unpack to any size. The first decodes only pictures of the given size, the
// second only those with sides up to the limit, as stated by the header. Otherwise they return nothing.
std::optional<Pixels> ReadPicture(std::string_view file, int width, int height);
std::optional<Pixels> ReadPictureUpTo(std::string_view file, int maxSide);

// Renders an SVG as large as fits into the given size; 0 by 0 stands for its natural size. Returns nothing if
// it can't be read. Thread-safe.
std::optional<Pixels> DrawSvg(std::string_view file, int width, int height);

void WritePng(const std::filesystem::path& file, const Pixels& picture);  // throws if it can't

}  // namespace bingo
