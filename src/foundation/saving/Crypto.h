#pragma once
#include <openssl/rc4.h>

#include <streambuf>
#include <string>
#include <string_view>

namespace bingo {

// RC4, which enciphers and deciphers alike. The key is a text, of whose UTF-16 the low bytes count.
class Crypto {
  public:
    static std::string Encrypt(std::string_view key, std::string_view bytes) {
        return Crypto(key).All(bytes);
    }
    static std::string Decrypt(std::string_view key, std::string_view bytes) { return Encrypt(key, bytes); }

    explicit Crypto(std::string_view key);  // throws when it is empty
    char Next(char byte);
    std::string All(std::string_view bytes);

  private:
    RC4_KEY _state;
};

// Passes what is read from another stream or written to it through one Crypto. It can't seek.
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
    char _read = 0;  // deciphered, and perhaps not yet taken
};

}  // namespace bingo
