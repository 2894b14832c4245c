#pragma once
#include <string>
#include <string_view>

namespace bingo {

class ICompress {
  public:
    virtual ~ICompress() = default;
    virtual std::string Compress(std::string_view bytes) const = 0;
    virtual std::string Decompress(std::string_view bytes) const = 0;
};

// Snappy blocks without framing. Decompress throws on anything else.
class SnappyCompressor : public ICompress {
  public:
    std::string Compress(std::string_view bytes) const override;
    std::string Decompress(std::string_view bytes) const override;
};

// A compressor that leaves the bytes as they are.
class NullCompressor : public ICompress {
  public:
    std::string Compress(std::string_view bytes) const override { return std::string(bytes); }
    std::string Decompress(std::string_view bytes) const override { return std::string(bytes); }
};

}  // namespace bingo
