#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace bingo {

std::string Sha1Hash(std::string_view bytes);    // 20 bytes
std::string Sha256Hash(std::string_view bytes);  // 32 bytes

// Takes equally long wherever they differ, so that neither can be guessed byte by byte.
bool IsSameSecret(std::string_view a, std::string_view b);

// XXH64, but for numbers that it reads with the highest byte first: names and signatures of saved data are
// made of it.
struct XxHashEx {
    static std::uint64_t Hash(std::string_view bytes, std::uint64_t seed = 0);  // throws when there are none
    static std::uint64_t HashText(std::string_view text,
                                  std::uint64_t seed = 0);  // its UTF-16, low byte first
};

}  // namespace bingo
