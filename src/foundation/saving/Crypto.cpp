#include "foundation/saving/Crypto.h"

#include <stdexcept>

#include "foundation/saving/Bytes.h"

namespace bingo {

Crypto::Crypto(std::string_view key) {
    if (key.empty())
        throw std::invalid_argument("Key is empty.");
    const std::string bytes = RawDecode(key);
    RC4_set_key(&_state, static_cast<int>(bytes.size()), Unsigned(bytes));
}

char Crypto::Next(char byte) {
    return Apply({&byte, 1})[0];
}

std::string Crypto::Apply(std::string_view bytes) {
    std::string result(bytes.size(), '\0');
    RC4(&_state, bytes.size(), Unsigned(bytes), Unsigned(result));
    return result;
}

CryptoStream::int_type CryptoStream::underflow() {
    const int_type byte = _stream.sbumpc();
    if (byte == traits_type::eof())
        return byte;
    _read = _crypto.Next(traits_type::to_char_type(byte));
    setg(&_read, &_read, &_read + 1);
    return traits_type::to_int_type(_read);
}

CryptoStream::int_type CryptoStream::overflow(int_type byte) {
    if (byte == traits_type::eof())
        return traits_type::not_eof(byte);
    return _stream.sputc(_crypto.Next(traits_type::to_char_type(byte)));
}

}  // namespace bingo
