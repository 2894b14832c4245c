#include "match/Distribution.h"

#include <algorithm>
#include <numeric>

namespace bingo {

void Distribution::Set(std::span<const int> relative) {
    _cumulative.resize(relative.size());
    std::partial_sum(relative.begin(), relative.end(), _cumulative.begin());
}

double Distribution::GetDomainAt(double range) const {
    range = std::clamp<double>(range, _cumulative.front(), _cumulative.back());
    auto low = std::ranges::lower_bound(_cumulative, static_cast<int>(range));
    if (*low > static_cast<int>(range) && low != _cumulative.begin())
        --low;
    const double index = static_cast<double>(low - _cumulative.begin());
    const auto high = std::min(low + 1, _cumulative.end() - 1);
    return *low == *high ? index : index + (range - *low) / (*high - *low);
}

double Distribution::GetRangeAt(double domain) const {
    domain = std::clamp<double>(domain, 0, static_cast<double>(_cumulative.size()) - 1);
    const auto index = static_cast<std::size_t>(domain);
    const int low = _cumulative[index];
    const int high = _cumulative[std::min(index + 1, _cumulative.size() - 1)];
    return low + (domain - static_cast<double>(index)) * (high - low);
}

}  // namespace bingo
