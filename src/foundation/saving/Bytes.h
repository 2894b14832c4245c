#pragma once
#include <string>
#include <string_view>

namespace bingo {

// Returns unpredictable bytes, for secrets and ids.
std::string RandomBytes(std::size_t count);

// Bytes as text. Reading throws std::invalid_argument if the text is invalid.

std::string ToHexString(std::string_view bytes);  // in lower case
std::string FromHexString(std::string_view text);

std::string ToBase64(std::string_view bytes);
std::string FromBase64(std::string_view text);

// Base64 with letters and digits only, so that it can name a file: Zz, Zp, Zs and Ze stand for Z, +, / and =.
std::string ToEncodedString(std::string_view bytes);
std::string FromEncodedString(std::string_view text);

// Bytes as text: a character from U+0000 to U+00FF for each. RawDecode takes the low byte of UTF-16 units.
std::string RawEncode(std::string_view bytes);
std::string RawDecode(std::string_view text);

// Bytes in the type that C libraries expect.
inline const unsigned char* Unsigned(std::string_view bytes) {
    return reinterpret_cast<const unsigned char*>(bytes.data());
}
inline unsigned char* Unsigned(std::string& bytes) {
    return reinterpret_cast<unsigned char*>(bytes.data());
}

}  // namespace bingo
