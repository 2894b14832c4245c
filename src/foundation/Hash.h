#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace bingo {

std::string Sha1Hash(std::string_view bytes);    // 20 bytes
std::string Sha256Hash(std::string_view bytes);  // 32 bytes

// XXH64, but for numbers that it reads with the highest byte first: names and signatures of saved data are
// made of it. Throws when there are no bytes.
std::uint64_t XxHash(std::string_view bytes, std::uint64_t seed = 0);

// The same over the text's UTF-16, the low byte first.
std::uint64_t XxHashOfText(std::string_view text, std::uint64_t seed = 0);

}  // namespace bingo
