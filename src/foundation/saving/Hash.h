#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace bingo {

std::string Sha1Hash(std::string_view bytes);    // 20 bytes
std::string Sha256Hash(std::string_view bytes);  // 32 bytes

// Compares in constant time, so that a secret can't be guessed byte by byte.
bool IsSameSecret(std::string_view a, std::string_view b);

// XXH64, but reading numbers with the highest byte first. Names and signatures of saved data depend on it.
struct XxHashEx {
    static std::uint64_t Hash(std::string_view bytes, std::uint64_t seed = 0);  // throws if empty
    static std::uint64_t HashText(std::string_view text,
                                  std::uint64_t seed = 0);  // hashes its UTF-16, low byte first
};

}  // namespace bingo
