#pragma once
#include <span>
#include <vector>

namespace bingo {

// A cumulative distribution: how often something has happened up to each ball.
class Distribution {
  public:
    void Set(std::span<const int> relative);
    int Sum() const { return _cumulative.back(); }

    // GetDomainAt returns the ball, from 0, by which it had happened `range` times. GetRangeAt is the
    // inverse. Fractions lie between balls.
    double GetDomainAt(double range) const;
    double GetRangeAt(double domain) const;

  private:
    std::vector<int> _cumulative;
};

}  // namespace bingo
