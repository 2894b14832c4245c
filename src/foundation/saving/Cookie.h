#pragma once
#include <type_traits>

#include "foundation/Date.h"
#include "foundation/fields/Convert.h"

namespace bingo {

// A cookie is a text of letters and digits that contains a value and its time of creation. Making one takes a
// secret of 1 to 56 bytes. Reading throws if the secret differs or the content was changed.

std::string SealCookie(std::string_view payload, std::string_view secret, Date utcNow);
std::string OpenCookie(std::string_view cookie, std::string_view secret, Date& created);

// Stores texts as they are, and everything else as JSON. So FromCookie can only read texts that are JSON.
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
