#include "foundation/saving/Encrypt.h"

#include <cstdint>
#include <stdexcept>

#include "foundation/saving/Bytes.h"
#include "foundation/saving/LittleEndian.h"

namespace bingo {

BlowfishEncryptor::BlowfishEncryptor(std::string_view key) {
    if (key.empty())
        throw std::invalid_argument("Key is empty.");
    if (key.size() > 56)
        throw std::invalid_argument("Key too long. 56 bytes required.");
    BF_set_key(&_key, static_cast<int>(key.size()), Unsigned(key));
}

std::string BlowfishEncryptor::Encrypt(std::string_view plaintext) const {
    const std::string vector = RandomBytes(BF_BLOCK);
    std::string bytes = ToLittleEndian(static_cast<std::int32_t>(plaintext.size()));
    bytes += plaintext;
    return vector + Cipher(std::move(bytes), vector, BF_ENCRYPT);
}

std::string BlowfishEncryptor::Decrypt(std::string_view cyphertext) const {
    if (cyphertext.size() < BF_BLOCK)
        throw std::invalid_argument("The enciphered data is cut short.");
    const std::string bytes = Cipher(std::string(cyphertext.substr(BF_BLOCK)),
                                     std::string(cyphertext.substr(0, BF_BLOCK)), BF_DECRYPT);
    const auto size = FromLittleEndian<std::uint32_t>(bytes);
    if (size > bytes.size() - sizeof size)
        throw std::invalid_argument("The enciphered data is damaged, or of another key.");
    return bytes.substr(sizeof size, size);
}

std::string BlowfishEncryptor::Cipher(std::string bytes, std::string vector, int direction) const {
    bytes.resize((bytes.size() + BF_BLOCK - 1) / BF_BLOCK * BF_BLOCK);
    BF_cbc_encrypt(Unsigned(bytes), Unsigned(bytes), static_cast<long>(bytes.size()), &_key, Unsigned(vector),
                   direction);
    return bytes;
}

}  // namespace bingo
