#pragma once
#include <cstdint>
#include <limits>
#include <memory>
#include <random>
#include <string>
#include <utility>

namespace bingo {

// A source of random numbers. Upper bounds are exclusive.
class IRandom {
  public:
    virtual ~IRandom() = default;
    virtual int Range(int min, int max) = 0;
    int Range(int max) { return Range(0, max); }
    int Range() { return Range(std::numeric_limits<int>::max()); }
};

// A generator that gives the same match for the same seeds on every device. So never change the algorithm,
// nor the order in which a match draws numbers.
class SyncRandom : public IRandom {
  public:
    SyncRandom(int w, int z) : _w(w), _z(z) {}

    int Next();  // from 0 to 2147483647
    using IRandom::Range;
    int Range(int min, int max) override;  // if min equals max, returns it without using up a number
    std::string ToString() const;          // the state, as "w:z"

  private:
    std::int32_t _w;  // stays 0 if seeded with 0, like _z
    std::int32_t _z;
};

// A generator for numbers that may differ between devices. Repeatable if seeded.
class SystemRandom : public IRandom {
  public:
    SystemRandom() : SystemRandom(static_cast<int>(std::random_device()())) {}
    explicit SystemRandom(int seed) : _generator(static_cast<unsigned>(seed)) {}

    using IRandom::Range;
    int Range(int min, int max) override;

  private:
    std::mt19937 _generator;
};

// The source for scenes and screens, where devices may differ, as in the pitch of a sound. Tests and the
// option --seed make it repeatable.
extern std::unique_ptr<IRandom> GeneralRandom;

// Returns a number from min to max, both included.
float RandomFloat(IRandom& random, float min, float max);

// Normally distributed numbers.
float NextGaussianFloat(IRandom& random);                         // mean 0, standard deviation 1
float NormalDistributionFromGaussian(IRandom& random);            // from -1 to 1
float NormalDistribution(IRandom& random, float min, float max);  // from min to max

std::string GeneratePassword(IRandom& random, int length);  // of letters and digits

// Swaps each item with one from the whole list, which favours some orders. Keep this: matches depend on it.
template <class List>
void Shuffle(List& list, IRandom& random) {
    const int count = static_cast<int>(list.size());
    if (count < 2)
        return;
    for (int i = 0; i < count; ++i)
        std::swap(list[i], list[random.Range(0, count)]);
}

}  // namespace bingo
