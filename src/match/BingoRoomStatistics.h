#pragma once
#include <cstdint>
#include <map>
#include <ostream>
#include <string>
#include <vector>

namespace bingo {

// How often things happened after each ball, over many matches of a room.
class BingoRoomStatistics {
  public:
    explicit BingoRoomStatistics(int ballNumber) : _ballNumber(ballNumber) {}

    void Notify(std::string_view key, int ballSequence, int count);  // balls from 1
    void Results(std::ostream& stream) const;                        // as JSON
    std::vector<std::int64_t> GetCounter(std::string_view key) const;

  private:
    struct Distribution {
        std::vector<std::int64_t> Counter;
        std::int64_t Sum = 0;
    };
    int _ballNumber;
    std::map<std::string, Distribution, std::less<>> _distributions;
};

}  // namespace bingo
