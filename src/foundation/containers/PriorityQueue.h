#pragma once
#include <algorithm>
#include <optional>
#include <vector>

#include "foundation/Log.h"

namespace bingo {

// A queue that returns the smallest priority first. Equal priorities come in a fixed order, though not that
// of insertion. Matches depend on this order, so don't use std::push_heap: it differs between libraries.
template <class T>
class PriorityQueue {
  public:
    struct Node {
        T Value;
        double Priority;
    };

    explicit PriorityQueue(int capacity) : _capacity(capacity) { _heap.reserve(capacity); }

    int Capacity() const { return _capacity; }
    int Count() const { return static_cast<int>(_heap.size()); }
    int Pooled() const { return _countMax - Count(); }  // free places that were used before
    void Clear() { _heap.clear(); }

    // Drops the value if the queue is full.
    void Add(T value, double priority) {
        if (Count() >= _capacity)
            return LogWarning("PriorityQueue: full at " + std::to_string(_capacity) + " items");

        std::size_t place = _heap.size();
        _heap.push_back({std::move(value), priority});
        _countMax = std::max(_countMax, Count());
        for (; place > 0; place = (place - 1) / 2) {
            Node& parent = _heap[(place - 1) / 2];
            if (parent.Priority <= priority)
                break;
            std::swap(parent, _heap[place]);
        }
    }

    // Returns null if empty. The pointer is valid until the queue changes.
    const Node* TryPeek() const { return _heap.empty() ? nullptr : &_heap.front(); }

    std::optional<Node> TryExtractMin() {
        if (_heap.empty())
            return std::nullopt;

        std::swap(_heap.front(), _heap.back());
        std::optional<Node> min = std::move(_heap.back());
        _heap.pop_back();

        // The last node is now first: move it down past all smaller ones.
        std::size_t place = 0;
        for (std::size_t child = 1; child < _heap.size(); child = 2 * place + 1) {
            if (child + 1 < _heap.size() && _heap[child + 1].Priority <= _heap[child].Priority)
                ++child;
            if (_heap[child].Priority >= _heap[place].Priority)
                break;
            std::swap(_heap[child], _heap[place]);
            place = child;
        }
        return min;
    }

  private:
    std::vector<Node> _heap;  // the children of i are 2i + 1 and 2i + 2
    int _capacity;
    int _countMax = 0;
};

}  // namespace bingo
