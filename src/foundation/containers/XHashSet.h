#pragma once
#include <algorithm>
#include <ranges>

#include "foundation/containers/XDictionary.h"

namespace bingo {

// A set in contiguous memory, in the order of insertion; a removal moves the last element into the gap. A
// change makes a running enumeration throw at its next step.
template <class T, class Comparer = DefaultComparer>
class XHashSet {
  public:
    class Iterator {
      public:
        using value_type = T;
        using difference_type = std::ptrdiff_t;
        Iterator() = default;
        Iterator(const XHashSet* owner, std::size_t index)
            : _owner(owner), _index(index), _generation(owner->_generation) {}
        const T& operator*() const { return _owner->_items.at(_index); }
        Iterator& operator++() {
            if (_generation != _owner->_generation)
                throw std::logic_error("XHashSet have been modified while it was iterated over");
            ++_index;
            return *this;
        }
        Iterator operator++(int) {
            const Iterator before = *this;
            ++*this;
            return before;
        }
        bool operator==(const Iterator& other) const { return _index == other._index; }

      private:
        const XHashSet* _owner = nullptr;
        std::size_t _index = 0;
        std::uint32_t _generation = 0;
    };

    XHashSet() = default;
    explicit XHashSet(int capacity) { Resize(std::max<int>(capacity, MinCapacity)); }
    explicit XHashSet(const std::ranges::input_range auto& items) {
        if constexpr (std::ranges::sized_range<decltype(items)>)
            Resize(std::max<std::size_t>(std::ranges::size(items), MinCapacity));
        UnionWith(items);
    }
    XHashSet(std::initializer_list<T> items) : XHashSet(int(items.size())) { UnionWith(items); }

    std::size_t size() const { return _items.size(); }
    bool empty() const { return _items.empty(); }
    Iterator begin() const { return {this, 0}; }
    Iterator end() const { return {this, size()}; }
    void clear() {
        _items.clear();
        _places.clear();
        ++_generation;
    }

    bool Contains(const T& item) const { return _places.ContainsKey(item); }
    bool Add(const T& item) {  // false if already present
        if (Contains(item))
            return false;
        if (size() >= _capacity)
            Resize(std::size_t(float(_capacity) * GrowthFactor) + 1);
        _places.Add(item, _items.size());
        _items.push_back(item);
        ++_generation;
        return true;
    }
    bool Remove(const T& item) {  // false if missing
        const std::size_t* const found = _places.Find(item);
        if (!found)
            return false;
        const std::size_t place = *found;
        _places.Remove(item);
        if (place + 1 != _items.size()) {
            _items[place] = std::move(_items.back());
            _places[_items[place]] = place;
        }
        _items.pop_back();
        ++_generation;
        return true;
    }
    std::size_t RemoveWhere(auto predicate) {
        std::size_t count = 0;
        for (const T& item : Copy(_items))
            count += predicate(item) && Remove(item);
        return count;
    }

    std::size_t EntryCapacity() const { return _capacity; }  // grows as needed
    void Resize(std::size_t capacity) {
        if (capacity < size())
            throw std::out_of_range("capacity");
        _items.reserve(capacity);
        _capacity = capacity;
    }
    void TrimExcess() {
        Resize(size());
        _items.shrink_to_fit();
        _places.TrimExcess();
    }

    // These also accept the set itself.
    void UnionWith(const std::ranges::input_range auto& other) {
        for (const T& item : Copy(other))
            Add(item);
    }
    void ExceptWith(const std::ranges::input_range auto& other) {
        for (const T& item : Copy(other))
            Remove(item);
    }
    void SymmetricExceptWith(const std::ranges::input_range auto& other) {
        for (const T& item : Copy(other))
            if (!Remove(item))
                Add(item);
    }
    void IntersectWith(const std::ranges::input_range auto& other) {
        const XHashSet others(other);
        RemoveWhere([&](const T& item) { return !others.Contains(item); });
    }

    bool Overlaps(const std::ranges::input_range auto& other) const {
        return std::ranges::any_of(other, [&](const T& item) { return Contains(item); });
    }

    // These compare the sizes first, and duplicates in a list count separately.
    bool SetEquals(const std::ranges::sized_range auto& other) const {
        return size() == std::ranges::size(other) && IsSubsetOf(other);
    }
    bool IsSubsetOf(const std::ranges::sized_range auto& other) const {
        return size() <= std::ranges::size(other) && XHashSet(other).ContainsAll(_items);
    }
    bool IsProperSubsetOf(const std::ranges::sized_range auto& other) const {  // always true for an empty set
        return empty() || (size() < std::ranges::size(other) && IsSubsetOf(other));
    }
    bool IsSupersetOf(const std::ranges::sized_range auto& other) const {
        return size() >= std::ranges::size(other) && ContainsAll(other);
    }
    bool IsProperSupersetOf(const std::ranges::sized_range auto& other) const {
        return size() > std::ranges::size(other) && ContainsAll(other);
    }

  private:
    static constexpr std::size_t MinCapacity = 4;  // of a new set
    static constexpr float GrowthFactor = 1.4f;

    bool ContainsAll(const std::ranges::input_range auto& other) const {
        return std::ranges::all_of(other, [&](const T& item) { return Contains(item); });
    }
    // Copies a range before the set changes, since the range may be this set itself, or a view of it.
    static std::vector<T> Copy(const std::ranges::input_range auto& other) {
        std::vector<T> items;
        std::ranges::copy(other, std::back_inserter(items));
        return items;
    }

    std::vector<T> _items;
    XDictionary<T, std::size_t, Comparer> _places;  // indices in _items
    std::size_t _capacity = MinCapacity;
    std::uint32_t _generation = 0;
};

}  // namespace bingo
