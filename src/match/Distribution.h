#pragma once
#include <span>
#include <vector>

namespace bingo {

// How often something happened after each ball, and how often up to it.
class Distribution {
  public:
    void Set(std::span<const int> relative);
    int Sum() const { return _cumulative.back(); }

    // After how many balls, counted from 0 and with a fraction, it had happened that often; and the reverse.
    double GetDomainAt(double range) const;
    double GetRangeAt(double domain) const;

  private:
    std::vector<int> _cumulative;
};

}  // namespace bingo
