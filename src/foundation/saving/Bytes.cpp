#include "foundation/saving/Bytes.h"

#include <fmt/ranges.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

#include <charconv>
#include <span>
#include <stdexcept>

#include "foundation/text/Utf8.h"

namespace bingo {
namespace {

constexpr std::string_view Base64Digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

constexpr std::string_view Plain = "Z+/=";
constexpr std::string_view Escaped = "zpse";  // each after a Z

}  // namespace

std::string RandomBytes(std::size_t count) {
    std::string bytes(count, '\0');
    if (RAND_bytes(Unsigned(bytes), static_cast<int>(count)) != 1)
        throw std::runtime_error("The system provides no random bytes.");
    return bytes;
}

std::string ToHexString(std::string_view bytes) {
    return fmt::format("{:02x}", fmt::join(std::span(Unsigned(bytes), bytes.size()), ""));
}

std::string FromHexString(std::string_view text) {
    std::string bytes;
    for (; !text.empty(); text.remove_prefix(2)) {
        unsigned byte = 0;
        if (text.size() == 1 ||
            std::from_chars(text.data(), text.data() + 2, byte, 16).ptr != text.data() + 2)
            throw std::invalid_argument("hexString");
        bytes += static_cast<char>(byte);
    }
    return bytes;
}

std::string ToBase64(std::string_view bytes) {
    std::string text((bytes.size() + 2) / 3 * 4, '\0');
    EVP_EncodeBlock(Unsigned(text), Unsigned(bytes), static_cast<int>(bytes.size()));
    return text;
}

std::string FromBase64(std::string_view text) {
    const std::size_t padding = text.ends_with("==") ? 2 : text.ends_with('=');
    if (text.size() % 4 != 0 || text.find_first_not_of(Base64Digits) < text.size() - padding)
        throw std::invalid_argument("not a Base64 text");

    std::string bytes(text.size() / 4 * 3, '\0');
    EVP_DecodeBlock(Unsigned(bytes), Unsigned(text), static_cast<int>(text.size()));
    bytes.resize(bytes.size() - padding);
    return bytes;
}

std::string ToEncodedString(std::string_view bytes) {
    std::string text;
    for (const char c : ToBase64(bytes)) {
        const std::size_t escape = Plain.find(c);
        if (escape == std::string_view::npos)
            text += c;
        else
            (text += 'Z') += Escaped[escape];
    }
    return text;
}

std::string FromEncodedString(std::string_view text) {
    std::string base64;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const std::size_t escape =
            text[i] == 'Z' && i + 1 < text.size() ? Escaped.find(text[i + 1]) : Escaped.npos;
        if (escape == Escaped.npos) {
            base64 += text[i];
        } else {
            base64 += Plain[escape];
            ++i;
        }
    }
    return FromBase64(base64);
}

std::string RawEncode(std::string_view bytes) {
    std::string text;
    for (const unsigned char byte : bytes)
        AppendCharacter(byte, text);
    return text;
}

std::string RawDecode(std::string_view text) {
    std::string bytes;
    for (const char16_t unit : ToUtf16(text))
        bytes += static_cast<char>(unit);
    return bytes;
}

}  // namespace bingo
