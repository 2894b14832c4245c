#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace bingo {

class ISign {
  public:
    virtual ~ISign() = default;
    virtual std::size_t SignatureBytesCount() const = 0;
    virtual std::string Sign(std::string_view payload) const = 0;

    // Compares in constant time, so that a signature can't be guessed byte by byte.
    bool IsSigned(std::string_view payload, std::string_view signature) const;
};

// Two chained hashes. Fast, and safe from players who change a file, but not from readers of this code.
class XxHashSigner : public ISign {
  public:
    XxHashSigner(std::uint64_t k0, std::uint64_t k1) : _k0(k0), _k1(k1) {}
    std::size_t SignatureBytesCount() const override { return 8; }
    std::string Sign(std::string_view payload) const override;

  private:
    std::uint64_t _k0;
    std::uint64_t _k1;
};

class SignHmacSha1 : public ISign {
  public:
    explicit SignHmacSha1(std::string_view key) : _key(key) {}
    std::size_t SignatureBytesCount() const override { return 20; }
    std::string Sign(std::string_view payload) const override;

  private:
    std::string _key;
};

// A signer whose signatures are all zeros.
class NullSigner : public ISign {
  public:
    explicit NullSigner(std::size_t count) : _signature(count, '\0') {}
    std::size_t SignatureBytesCount() const override { return _signature.size(); }
    void SetSignatureBytesCount(std::size_t count) { _signature.resize(count); }
    std::string Sign(std::string_view) const override { return _signature; }

  private:
    std::string _signature;
};

}  // namespace bingo
