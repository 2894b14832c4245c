#pragma once
#include <openssl/rc4.h>

#include <streambuf>
#include <string>
#include <string_view>

namespace bingo {

// RC4, which encrypts and decrypts in the same way. The key is the low byte of each UTF-16 unit of a text.
class Crypto {
  public:
    static std::string Encrypt(std::string_view key, std::string_view bytes) {
        return Crypto(key).Apply(bytes);
    }
    static std::string Decrypt(std::string_view key, std::string_view bytes) { return Encrypt(key, bytes); }

    explicit Crypto(std::string_view key);  // throws if the key is empty
    char Next(char byte);
    std::string Apply(std::string_view bytes);

  private:
    RC4_KEY _state;
};

// A stream buffer that encrypts what it writes to another one, or decrypts what it reads. Use it in one
// direction only. It can't seek.
//
//     CryptoStream cipher(*file.rdbuf(), key);
//     std::ostream(&cipher) << report;
class CryptoStream : public std::streambuf {
  public:
    CryptoStream(std::streambuf& stream, std::string_view key) : _stream(stream), _crypto(key) {}

  private:
    int_type underflow() override;
    int_type overflow(int_type byte) override;
    int sync() override { return _stream.pubsync(); }

    std::streambuf& _stream;
    Crypto _crypto;
    char _read = 0;  // the last decrypted byte
};

}  // namespace bingo
