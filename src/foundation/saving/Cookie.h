#pragma once
#include <type_traits>

#include "foundation/Date.h"
#include "foundation/fields/Convert.h"

namespace bingo {

// A cookie is a text of letters and digits that carries a value and the time at which it was made. Only
// somebody who knows the secret, of 1 to 56 bytes, can make or read one. Reading throws on any other text.

std::string SealCookie(std::string_view payload, std::string_view secret, Date utcNow);
std::string OpenCookie(std::string_view cookie, std::string_view secret, Date& created);

// A text travels as it is, everything else as JSON. So only a text that is JSON itself can be read back.
template <class T>
std::string ToCookie(const T& value, std::string_view secret, Date utcNow) {
    if constexpr (std::is_convertible_v<const T&, std::string_view>)
        return SealCookie(value, secret, utcNow);
    else
        return SealCookie(ToJson(value), secret, utcNow);
}
template <class T>
T FromCookie(std::string_view cookie, std::string_view secret, Date& created) {
    return FromJson<T>(OpenCookie(cookie, secret, created));
}

}  // namespace bingo
