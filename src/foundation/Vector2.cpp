#include "foundation/Vector2.h"

#include "foundation/fields/Convert.h"

namespace bingo {

FIELDS(Vector2, X, Y)

bool ParseText(std::string_view text, Vector2& value) {
    const auto comma = text.find(',');
    const auto x = FromText<float>(text.substr(0, comma));
    const auto y = comma == text.npos ? x : FromText<float>(text.substr(comma + 1));
    if (x && y)
        value = {*x, *y};
    return x && y;
}

}  // namespace bingo
