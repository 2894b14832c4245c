#pragma once
#include <openssl/blowfish.h>

#include <string>
#include <string_view>

namespace bingo {

class ISymmetricEncrypt {
  public:
    virtual ~ISymmetricEncrypt() = default;
    virtual std::string Encrypt(std::string_view plaintext) const = 0;
    virtual std::string Decrypt(std::string_view cyphertext) const = 0;
};

// Blowfish in CBC mode after a random initialisation vector, so that equal texts are encrypted differently.
// Decrypt throws if it notices damage or another key, but only a signature detects all changes.
class BlowfishEncryptor : public ISymmetricEncrypt {
  public:
    explicit BlowfishEncryptor(std::string_view key);  // of 1 to 56 bytes
    std::string Encrypt(std::string_view plaintext) const override;
    std::string Decrypt(std::string_view cyphertext) const override;

  private:
    std::string Cipher(std::string bytes, std::string vector, int direction) const;
    BF_KEY _key;
};

// An encryptor that leaves the bytes as they are.
class NullEncryptor : public ISymmetricEncrypt {
  public:
    std::string Encrypt(std::string_view plaintext) const override { return std::string(plaintext); }
    std::string Decrypt(std::string_view cyphertext) const override { return std::string(cyphertext); }
};

}  // namespace bingo
