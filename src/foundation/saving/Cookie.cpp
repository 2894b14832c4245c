#include "foundation/saving/Cookie.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <stdexcept>

#include "foundation/saving/Bytes.h"
#include "foundation/saving/Compress.h"
#include "foundation/saving/Encrypt.h"
#include "foundation/saving/Sign.h"

namespace bingo {
namespace {

BlowfishEncryptor EncryptorFor(std::string_view secret) {
    std::string key(secret);
    for (char& byte : key)
        byte ^= 0x5A;  // the secret itself is used for signing
    return BlowfishEncryptor(key);
}

}  // namespace

std::string SealCookie(std::string_view payload, std::string_view secret, Date utcNow) {
    const std::string text = fmt::format("{}:{}", ToUnixTimeMilliseconds(utcNow), payload);
    const std::string encrypted = EncryptorFor(secret).Encrypt(SnappyCompressor().Compress(text));
    return ToEncodedString(SignHmacSha1(secret).Sign(encrypted) + encrypted);
}

std::string OpenCookie(std::string_view cookie, std::string_view secret, Date& created) {
    created = {};
    const SignHmacSha1 signer(secret);
    const std::string bytes = FromEncodedString(cookie);
    const std::size_t signatureSize = std::min(signer.SignatureBytesCount(), bytes.size());
    const std::string encrypted = bytes.substr(signatureSize);
    if (!signer.IsSigned(encrypted, bytes.substr(0, signatureSize)))
        throw std::invalid_argument("Invalid Cookie");

    const std::string text = SnappyCompressor().Decompress(EncryptorFor(secret).Decrypt(encrypted));
    std::int64_t milliseconds = 0;
    const char* const end = text.data() + text.size();
    const auto [colon, error] = std::from_chars(text.data(), end, milliseconds);
    if (error != std::errc() || colon == end || *colon != ':')
        throw std::invalid_argument("Invalid Cookie");

    created = FromUnixTimeMilliseconds(milliseconds);
    return std::string(colon + 1, end);
}

}  // namespace bingo
