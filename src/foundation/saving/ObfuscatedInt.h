#pragma once
#include <cstdint>
#include <random>

namespace bingo {

// A number that players can't find in memory to change it, since it is never stored in plain form. Each
// assignment gives it another form and place.
class ObfuscatedInt {
  public:
    ObfuscatedInt(std::int32_t value = 0) : _mask(Draw()), _slot(Draw() % 3) { *this = value; }
    ObfuscatedInt(std::uint32_t masked, std::uint32_t mask) : _mask(mask), _slot(Draw() % 3) {
        _slots[_slot] = masked;
    }
    ObfuscatedInt(const ObfuscatedInt& other) { *this = other; }  // copies the value, not its form

    ObfuscatedInt& operator=(const ObfuscatedInt& other) { return *this = std::int32_t(other); }
    ObfuscatedInt& operator=(std::int32_t value) {
        if (_mask == 0)
            _mask = 1;  // a mask of 0 would stay 0
        const std::uint32_t bit = _mask ^ _mask >> 1 ^ _mask >> 2 ^ _mask >> 4 ^ _mask >> 6 ^ _mask >> 31;
        _mask = _mask >> 1 | bit << 31;
        _slot = (_slot + 1) % 3;
        _slots[_slot] = static_cast<std::uint32_t>(value) ^ _mask;
        return *this;
    }
    operator std::int32_t() const { return static_cast<std::int32_t>(_slots[_slot] ^ _mask); }

  private:
    static std::uint32_t Draw() {
        thread_local std::mt19937 generator(std::random_device{}());
        return static_cast<std::uint32_t>(generator());
    }

    std::uint32_t _mask = 0;
    std::uint32_t _slots[3] = {};
    std::uint32_t _slot = 0;
};

}  // namespace bingo
