#pragma once
#include <vector>

#include "foundation/Log.h"

namespace bingo {

// Hands out the items that it keeps in turn, over and over. What is missing comes as T().
template <class T>
class CyclicBuffer {
  public:
    explicit CyclicBuffer(int capacity) : _capacity(capacity) { _items.reserve(capacity); }

    int Capacity() const { return _capacity; }
    int Count() const { return static_cast<int>(_items.size()); }
    bool IsEmpty() const { return _items.empty(); }
    bool IsFull() const { return Count() >= _capacity; }

    T Next() {
        if (IsEmpty())
            return T();
        const int current = _next;
        _next = (_next + 1) % Count();
        return _items[current];
    }

    // A full buffer drops the item.
    void Push(T item) {
        if (IsFull())
            return LogWarning("CyclicBuffer: no room for more than " + std::to_string(_capacity));
        _items.push_back(std::move(item));
    }

    // Takes out the item that was pushed last.
    T Pop() {
        if (IsEmpty())
            return T();
        T item = std::move(_items.back());
        _items.pop_back();
        if (_next >= Count())
            _next = std::max(Count() - 1, 0);
        return item;
    }

    void Reset() {
        _items.clear();
        _next = 0;
    }

  private:
    std::vector<T> _items;
    int _capacity;
    int _next = 0;
};

}  // namespace bingo
