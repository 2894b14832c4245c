#include "foundation/saving/Compress.h"

#include <snappy.h>

#include <stdexcept>

namespace bingo {

std::string SnappyCompressor::Compress(std::string_view bytes) const {
    std::string compressed;
    snappy::Compress(bytes.data(), bytes.size(), &compressed);
    return compressed;
}

std::string SnappyCompressor::Decompress(std::string_view bytes) const {
    // Checked first, since a damaged block could allocate 4 GB.
    if (!snappy::IsValidCompressedBuffer(bytes.data(), bytes.size()))
        throw std::invalid_argument("The compressed data is damaged.");
    std::string decompressed;
    snappy::Uncompress(bytes.data(), bytes.size(), &decompressed);
    return decompressed;
}

}  // namespace bingo
