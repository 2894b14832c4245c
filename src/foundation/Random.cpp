#include "foundation/Random.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace bingo {

int SyncRandom::Next() {
    _z = (_z & 0xFFFF) * 31969 + (_z >> 16);
    _w = (_w & 0xFFFF) * 18000 + (_w >> 16);
    return (_w & 0xFFFF) | (_z & 0x7FFF) << 16;
}

int SyncRandom::Range(int min, int max) {
    if (min == max)
        return max;

    // Wraps if the distance overflows; the result may then lie outside the range.
    const int distance = static_cast<int>(static_cast<unsigned>(max) - static_cast<unsigned>(min));
    const int offset = static_cast<int>(distance * (Next() * 0x1p-31));
    return static_cast<int>(static_cast<unsigned>(min) + static_cast<unsigned>(offset));
}

std::string SyncRandom::ToString() const {
    return std::to_string(_w) + ":" + std::to_string(_z);
}

int SystemRandom::Range(int min, int max) {
    if (max < min)
        throw std::invalid_argument("SystemRandom: max is below min");
    return min == max ? min : std::uniform_int_distribution(min, max - 1)(_generator);
}

std::unique_ptr<IRandom> GeneralRandom = std::make_unique<SystemRandom>();

float RandomFloat(IRandom& random, float min, float max) {
    constexpr int Steps = 1 << 24;  // the precision of a float
    return std::lerp(min, max, static_cast<float>(random.Range(Steps + 1)) / Steps);
}

float NextGaussianFloat(IRandom& random) {
    float u, s;
    do {
        u = RandomFloat(random, -1, 1);
        const float v = RandomFloat(random, -1, 1);
        s = u * u + v * v;
    } while (s >= 1 || s == 0);
    return u * std::sqrt(-2 * std::log(s) / s);
}

float NormalDistributionFromGaussian(IRandom& random) {
    return std::clamp(NextGaussianFloat(random), -3.0F, 3.0F) * 0.3333333F;
}

float NormalDistribution(IRandom& random, float min, float max) {
    return (min + max) * 0.5F + (max - min) * 0.5F * NormalDistributionFromGaussian(random);
}

std::string GeneratePassword(IRandom& random, int length) {
    constexpr std::string_view Alphabet = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ1234567890";
    std::string password;
    for (int i = 0; i < length; ++i)
        password += Alphabet[random.Range(static_cast<int>(Alphabet.size()))];
    return password;
}

}  // namespace bingo
