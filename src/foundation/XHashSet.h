#pragma once
#include <algorithm>
#include <ranges>

#include "foundation/XDictionary.h"

namespace bingo {

// A set that lies densely in memory, in the order of insertion; a removal moves the last element into the
// gap. The operations with another sequence take any range, the set itself too.
template <class T>
class XHashSet {
  public:
    XHashSet() = default;
    explicit XHashSet(std::ranges::input_range auto&& items) { UnionWith(items); }
    XHashSet(std::initializer_list<T> items) { UnionWith(items); }

    std::size_t size() const { return _items.size(); }
    bool empty() const { return _items.empty(); }
    auto begin() const { return _items.begin(); }
    auto end() const { return _items.end(); }
    void clear() {
        _items.clear();
        _places.clear();
    }

    bool Contains(const T& item) const { return _places.ContainsKey(item); }
    bool Add(const T& item) {  // false when it was there
        if (Contains(item))
            return false;
        _places.Add(item, _items.size());
        _items.push_back(item);
        return true;
    }
    bool Remove(const T& item) {  // false when it was not there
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
        return true;
    }
    std::size_t RemoveWhere(auto predicate) {
        std::size_t count = 0;
        for (const T& item : std::vector<T>(_items))
            count += predicate(item) && Remove(item);
        return count;
    }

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
    bool IsSupersetOf(const std::ranges::input_range auto& other) const {
        return std::ranges::all_of(other, [&](const T& item) { return Contains(item); });
    }
    bool IsSubsetOf(const std::ranges::input_range auto& other) const {
        return XHashSet(other).IsSupersetOf(*this);
    }
    bool SetEquals(const std::ranges::input_range auto& other) const {
        return IsSupersetOf(other) && IsSubsetOf(other);
    }

  private:
    // The other may be this very set, or a view of it.
    static std::vector<T> Copy(const std::ranges::input_range auto& other) {
        return {std::ranges::begin(other), std::ranges::end(other)};
    }

    std::vector<T> _items;
    XDictionary<T, std::size_t> _places;  // in _items
};

}  // namespace bingo
