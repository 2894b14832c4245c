#pragma once
#include <cstdint>
#include <map>
#include <ostream>
#include <string>
#include <vector>

namespace bingo {

// How much of one thing, such as bingos or points, came after each ball.
struct BingoRoomDistribution {
    std::vector<std::int64_t> Counter;
    std::int64_t Sum = 0;

    std::vector<float> Normalize() const;  // the share of each ball; all 0 when it never happened
};

// The distributions of several things, by name, over many matches of a room.
class BingoRoomStatistics {
  public:
    explicit BingoRoomStatistics(int ballNumber) : _ballNumber(ballNumber) {}

    void Notify(std::string_view key, int ballSequence, int count);  // balls from 1
    void Results(std::ostream& stream) const;                        // as JSON
    BingoRoomDistribution GetDistribution(std::string_view key) const;

  private:
    int _ballNumber;
    std::map<std::string, BingoRoomDistribution, std::less<>> _distributions;
};

}  // namespace bingo
