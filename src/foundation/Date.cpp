#include "foundation/Date.h"

#include <fmt/format.h>

#include <stdexcept>

namespace bingo {
namespace {

using std::chrono::duration_cast;
using std::chrono::milliseconds;
using std::chrono::seconds;

template <class Unit>
Date SinceUnixEpoch(Unit time) {
    if (time < duration_cast<Unit>(FirstDate - UnixEpoch) || time > duration_cast<Unit>(LastDate - UnixEpoch))
        throw std::out_of_range(
            fmt::format("Unix time {} lies outside of the years 1 to 9999", time.count()));
    return UnixEpoch + time;
}

}  // namespace

std::int64_t ToUnixTime(Date date) {
    return duration_cast<seconds>(date - UnixEpoch).count();
}

std::int64_t ToUnixTimeMilliseconds(Date date) {
    return duration_cast<milliseconds>(date - UnixEpoch).count();
}

Date FromUnixTime(std::int64_t time) {
    return SinceUnixEpoch(seconds(time));
}

Date FromUnixTimeMilliseconds(std::int64_t time) {
    return SinceUnixEpoch(milliseconds(time));
}

}  // namespace bingo
