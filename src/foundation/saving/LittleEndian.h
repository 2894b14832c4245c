#pragma once
#include <concepts>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>

namespace bingo {

// Whole numbers as in stored data, lowest byte first.

std::string ToLittleEndian(std::integral auto number) {
    std::string bytes;
    for (std::size_t i = 0; i < sizeof number; ++i)
        bytes += static_cast<char>(number >> 8 * i);
    return bytes;
}

// Reads a number from the first bytes. Throws if there are too few.
template <std::integral Number>
Number FromLittleEndian(std::string_view bytes) {
    if (bytes.size() < sizeof(Number))
        throw std::out_of_range("Too few bytes for a number.");
    std::make_unsigned_t<Number> number = 0;
    for (std::size_t i = sizeof number; i-- > 0;)
        number = static_cast<decltype(number)>(number << 8 | static_cast<unsigned char>(bytes[i]));
    return static_cast<Number>(number);
}

}  // namespace bingo
