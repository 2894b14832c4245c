#include "foundation/saving/Hash.h"

#include <openssl/crypto.h>
#include <openssl/sha.h>

#include <bit>
#include <stdexcept>

#include "foundation/saving/Bytes.h"
#include "foundation/saving/LittleEndian.h"
#include "foundation/text/Utf8.h"

namespace bingo {
namespace {

constexpr std::uint64_t Prime1 = 0x9E3779B185EBCA87;
constexpr std::uint64_t Prime2 = 0xC2B2AE3D27D4EB4F;
constexpr std::uint64_t Prime3 = 0x165667B19E3779F9;
constexpr std::uint64_t Prime4 = 0x85EBCA77C2B2AE63;
constexpr std::uint64_t Prime5 = 0x27D4EB2F165667C5;

// Takes the next number, highest byte first.
template <class Number>
Number Take(std::string_view& bytes) {
    Number number = 0;
    for (std::size_t i = 0; i < sizeof number; ++i)
        number = number << 8 | static_cast<unsigned char>(bytes[i]);
    bytes.remove_prefix(sizeof number);
    return number;
}

std::uint64_t Mix(std::uint64_t sum, std::uint64_t number) {
    return std::rotl(sum + number * Prime2, 31) * Prime1;
}

std::uint64_t HashAny(std::string_view bytes, std::uint64_t seed) {
    const std::size_t size = bytes.size();
    std::uint64_t hash = seed + Prime5;
    if (size >= 32) {
        std::uint64_t sums[] = {seed + Prime1 + Prime2, seed + Prime2, seed, seed - Prime1};
        while (bytes.size() >= 32)
            for (std::uint64_t& sum : sums)
                sum = Mix(sum, Take<std::uint64_t>(bytes));
        hash =
            std::rotl(sums[0], 1) + std::rotl(sums[1], 7) + std::rotl(sums[2], 12) + std::rotl(sums[3], 18);
        for (const std::uint64_t sum : sums)
            hash = (hash ^ Mix(0, sum)) * Prime1 + Prime4;
    }
    hash += size;
    while (bytes.size() >= 8)
        hash = std::rotl(hash ^ Mix(0, Take<std::uint64_t>(bytes)), 27) * Prime1 + Prime4;
    if (bytes.size() >= 4)
        hash = std::rotl(hash ^ Take<std::uint32_t>(bytes) * Prime1, 23) * Prime2 + Prime3;
    while (!bytes.empty())
        hash = std::rotl(hash ^ Take<std::uint8_t>(bytes) * Prime5, 11) * Prime1;

    hash = (hash ^ hash >> 33) * Prime2;
    hash = (hash ^ hash >> 29) * Prime3;
    return hash ^ hash >> 32;
}

std::string Digest(unsigned char* (*function)(const unsigned char*, std::size_t, unsigned char*),
                   std::size_t size, std::string_view bytes) {
    std::string digest(size, '\0');
    function(Unsigned(bytes), bytes.size(), Unsigned(digest));
    return digest;
}

}  // namespace

std::string Sha1Hash(std::string_view bytes) {
    return Digest(SHA1, SHA_DIGEST_LENGTH, bytes);
}

std::string Sha256Hash(std::string_view bytes) {
    return Digest(SHA256, SHA256_DIGEST_LENGTH, bytes);
}

bool IsSameSecret(std::string_view a, std::string_view b) {
    return a.size() == b.size() && CRYPTO_memcmp(a.data(), b.data(), a.size()) == 0;
}

std::uint64_t XxHashEx::Hash(std::string_view bytes, std::uint64_t seed) {
    if (bytes.empty())
        throw std::out_of_range("There are no bytes to hash.");
    return HashAny(bytes, seed);
}

std::uint64_t XxHashEx::HashText(std::string_view text, std::uint64_t seed) {
    std::string bytes;
    for (const char16_t unit : ToUtf16(text))
        bytes += ToLittleEndian(unit);
    return HashAny(bytes, seed);
}

}  // namespace bingo
