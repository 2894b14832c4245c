#pragma once
#include <cstdint>
#include <limits>
#include <memory>
#include <random>
#include <string>
#include <utility>

namespace bingo {

// A source of random numbers. An upper bound is never reached.
class IRandom {
  public:
    virtual ~IRandom() = default;
    virtual int Range(int min, int max) = 0;
    int Range(int max) { return Range(0, max); }
    int Range() { return Range(std::numeric_limits<int>::max()); }
};

// The same seeds and the same calls give the same match on every device, so nothing in here may change, nor
// may the order in which the match draws.
class SyncRandom : public IRandom {
  public:
    SyncRandom(int w, int z) : _w(w), _z(z) {}

    int Next();  // from 0 to 2147483647
    using IRandom::Range;
    int Range(int min, int max) override;  // draws nothing when both are equal
    std::string ToString() const;          // where it stands, as "w:z"

  private:
    std::int32_t _w;  // a lane that starts at 0 stays there
    std::int32_t _z;
};

// For what need not be the same on every device. A seeded one repeats itself.
class SystemRandom : public IRandom {
  public:
    SystemRandom() : SystemRandom(static_cast<int>(std::random_device()())) {}
    explicit SystemRandom(int seed) : _generator(static_cast<unsigned>(seed)) {}

    using IRandom::Range;
    int Range(int min, int max) override;

  private:
    std::mt19937 _generator;
};

// The general source, for scenes and screens: which tip is shown, the pitch of a sound. Tests put a seeded
// one in its place.
extern std::unique_ptr<IRandom> GeneralRandom;

// From min to max, both included.
float RandomFloat(IRandom& random, float min, float max);

// Most often near the middle.
float NextGaussianFloat(IRandom& random);                         // around 0, with a deviation of 1
float NormalDistributionFromGaussian(IRandom& random);            // never beyond -1 and 1
float NormalDistribution(IRandom& random, float min, float max);  // never beyond min and max

std::string GeneratePassword(IRandom& random, int length);  // of letters and digits

// Each partner is drawn from the whole list, which favours some orders. Matches repeat by it: leave it so.
template <class List>
void Shuffle(List& list, IRandom& random) {
    const int count = static_cast<int>(list.size());
    if (count < 2)
        return;
    for (int i = 0; i < count; ++i)
        std::swap(list[i], list[random.Range(0, count)]);
}

}  // namespace bingo
