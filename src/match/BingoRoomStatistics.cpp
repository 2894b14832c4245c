#include "match/BingoRoomStatistics.h"

#include <fmt/ranges.h>

#include <stdexcept>

namespace bingo {

std::vector<float> BingoRoomDistribution::Normalize() const {
    const float share = Sum > 0 ? 1 / static_cast<float>(Sum) : 0;
    std::vector<float> shares;
    for (const std::int64_t count : Counter)
        shares.push_back(share * static_cast<float>(count));
    return shares;
}

void BingoRoomStatistics::Notify(std::string_view key, int ballSequence, int count) {
    if (ballSequence < 1 || ballSequence > _ballNumber)
        throw std::out_of_range(fmt::format("{} happened at ball {} of {}", key, ballSequence, _ballNumber));
    auto found = _distributions.find(key);
    if (found == _distributions.end())
        found = _distributions.emplace(key, GetDistribution(key)).first;
    found->second.Counter[ballSequence - 1] += count;
    found->second.Sum += count;
}

BingoRoomDistribution BingoRoomStatistics::GetDistribution(std::string_view key) const {
    const auto found = _distributions.find(key);
    return found != _distributions.end() ? found->second
                                         : BingoRoomDistribution{std::vector<std::int64_t>(_ballNumber)};
}

void BingoRoomStatistics::Results(std::ostream& stream) const {
    stream << "{";
    const char* separator = "\n";
    for (const auto& [key, distribution] : _distributions) {
        stream << fmt::format("{}\"{}\":[{}]\n,\"{}-sum\":{}", separator, key,
                              fmt::join(distribution.Counter, ","), key, distribution.Sum);
        separator = "\n,";
    }
    stream << "\n}" << std::flush;
}

}  // namespace bingo
