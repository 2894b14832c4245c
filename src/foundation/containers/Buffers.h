#pragma once
#include <string>
#include <utility>
#include <vector>

#include "foundation/Log.h"

namespace bingo {

// Buffers of fixed capacity. A full one drops new items, and an empty one returns T().

// A buffer that returns its items over and over, without removing them.
template <class T>
class CyclicBuffer {
  public:
    explicit CyclicBuffer(std::size_t capacity) : _capacity(capacity) { _items.reserve(capacity); }

    std::size_t Capacity() const { return _capacity; }
    std::size_t Count() const { return _items.size(); }
    bool IsEmpty() const { return _items.empty(); }
    bool IsFull() const { return Count() >= _capacity; }

    void Push(T item) {
        if (IsFull())
            return LogWarning("CyclicBuffer: full at " + std::to_string(_capacity) + " items");
        _items.push_back(std::move(item));
    }
    T Next() { return IsEmpty() ? T() : _items[std::exchange(_head, (_head + 1) % Count())]; }
    T Pop() {  // removes the newest item
        if (IsEmpty())
            return T();
        T item = std::move(_items.back());
        _items.pop_back();
        if (_head >= Count())
            _head = IsEmpty() ? 0 : Count() - 1;
        return item;
    }
    void Reset() {
        _items.clear();
        _head = 0;
    }

  private:
    std::vector<T> _items;
    std::size_t _capacity;
    std::size_t _head = 0;  // index of the item that Next returns
};

// A first-in, first-out queue.
template <class T>
class RingBuffer {
  public:
    explicit RingBuffer(std::size_t length) : _slots(length) {}

    std::size_t Count() const { return _count; }
    bool IsEmpty() const { return _count == 0; }
    bool IsFull() const { return _count >= _slots.size(); }

    void Enqueue(T item) {
        if (IsFull())
            return LogWarning("RingBuffer: full at " + std::to_string(_slots.size()) + " items");
        _slots[(_tail + _count++) % _slots.size()] = std::move(item);
    }
    T Dequeue() {
        if (IsEmpty())
            return T();
        --_count;
        return std::exchange(_slots[std::exchange(_tail, (_tail + 1) % _slots.size())], T());
    }
    void Reset() { *this = RingBuffer(_slots.size()); }

  private:
    std::vector<T> _slots;
    std::size_t _tail = 0;  // index of the oldest item
    std::size_t _count = 0;
};

}  // namespace bingo
