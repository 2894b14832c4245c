#pragma once
#include <string>
#include <string_view>

namespace bingo {

// For secrets and ids: nobody can guess them, and no seed repeats them.
std::string RandomBytes(std::size_t count);

// Bytes as text. Reading throws std::invalid_argument when the text is not what it should be.

std::string ToHexString(std::string_view bytes);  // in lower case
std::string FromHexString(std::string_view text);

std::string ToBase64(std::string_view bytes);
std::string FromBase64(std::string_view text);

// Base64 of letters and digits only, which can name a file: Zz, Zp, Zs and Ze stand for Z, +, / and =.
std::string ToEncodedString(std::string_view bytes);
std::string FromEncodedString(std::string_view text);

// A character from U+0000 to U+00FF for each byte. Of any other, reading takes the low bytes of its UTF-16.
std::string RawEncode(std::string_view bytes);
std::string RawDecode(std::string_view text);

// Bytes as libraries in C take them.
inline const unsigned char* Unsigned(std::string_view bytes) {
    return reinterpret_cast<const unsigned char*>(bytes.data());
}
inline unsigned char* Unsigned(std::string& bytes) {
    return reinterpret_cast<unsigned char*>(bytes.data());
}

}  // namespace bingo
