#pragma once
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <ranges>
#include <stdexcept>
#include <string_view>
#include <vector>

namespace bingo {

// The default comparer of maps and sets: == and std::hash.
struct DefaultComparer {
    static bool Equals(const auto& a, const auto& b) { return a == b; }
    template <class Key>
    static std::size_t GetHashCode(const Key& key) {
        return std::hash<Key>()(key);
    }
};

// An entry of an XDictionary: `for (auto& [key, value] : map)`.
template <class K, class V>
class XEntry {
  public:
    const K& Key() const { return _key; }
    V& Value() { return _value; }
    const V& Value() const { return _value; }

    template <std::size_t I>
    auto& get() {
        if constexpr (I == 0)
            return Key();
        else
            return Value();
    }
    template <std::size_t I>
    auto& get() const {
        if constexpr (I == 0)
            return Key();
        else
            return Value();
    }

  private:
    template <class, class, class>
    friend class XDictionary;

    K _key{};
    V _value{};
    std::int32_t _hash = 0;   // -1 if the slot is free
    std::int32_t _next = -1;  // the next slot in the bucket
};

// A hash map enumerated in the order of insertion, except that a new key takes the place of the last removed
// one. Insertions invalidate references to values. Adding or removing makes a running enumeration throw.
template <class K, class V, class Comparer = DefaultComparer>
class XDictionary {
  public:
    using Entry = XEntry<K, V>;
    // Texts are looked up without constructing a std::string.
    using Lookup =
        std::conditional_t<std::is_convertible_v<const K&, std::string_view>, std::string_view, const K&>;

    template <class Dictionary, class Item>
    class Iterator {
      public:
        using value_type = Entry;
        using difference_type = std::ptrdiff_t;
        Iterator() = default;
        Iterator(Dictionary* owner, std::size_t index)
            : _owner(owner), _index(index), _version(owner->_version) {
            SkipFree();
        }
        Item& operator*() const { return _owner->_entries[_index]; }
        Item* operator->() const { return &**this; }
        Iterator& operator++() {
            if (_version != _owner->_version)
                throw std::logic_error("Underlying container changed during enumeration.");
            ++_index;
            SkipFree();
            return *this;
        }
        Iterator operator++(int) {
            Iterator before = *this;
            ++*this;
            return before;
        }
        bool operator==(const Iterator& other) const { return _index == other._index; }

      private:
        void SkipFree() {
            while (_index < _owner->_entries.size() && _owner->_entries[_index]._hash < 0)
                ++_index;
        }
        Dictionary* _owner = nullptr;
        std::size_t _index = 0;
        std::uint32_t _version = 0;
    };

    XDictionary() = default;
    explicit XDictionary(std::int32_t capacity, double growthFactor = 1.4, double loadFactor = 1.0)
        : _capacity(capacity), _growthFactor(growthFactor), _loadFactor(loadFactor) {
        if (growthFactor <= 1)
            throw std::out_of_range("growthFactor");
        if (loadFactor <= 0)
            throw std::out_of_range("loadFactor");
        if (capacity < 0)
            throw std::out_of_range("capacity");
    }
    XDictionary(std::initializer_list<std::pair<K, V>> pairs) {
        for (const auto& [key, value] : pairs)
            Add(key, value);
    }

    std::size_t size() const { return _entries.size() - _freeSlots.size(); }
    bool empty() const { return size() == 0; }
    auto begin() { return Iterator<XDictionary, Entry>(this, 0); }
    auto end() { return Iterator<XDictionary, Entry>(this, _entries.size()); }
    auto begin() const { return Iterator<const XDictionary, const Entry>(this, 0); }
    auto end() const { return Iterator<const XDictionary, const Entry>(this, _entries.size()); }
    auto Keys() const {
        return std::ranges::subrange(begin(), end()) |
               std::views::transform([](const Entry& entry) -> const K& { return entry.Key(); });
    }
    auto Values() const {
        return std::ranges::subrange(begin(), end()) |
               std::views::transform([](const Entry& entry) -> const V& { return entry.Value(); });
    }

    bool ContainsKey(Lookup key) const { return Find(key); }
    V* Find(Lookup key) {
        const std::int32_t slot = FindSlot(key, HashOf(key));
        return slot < 0 ? nullptr : &_entries[slot]._value;
    }
    const V* Find(Lookup key) const { return const_cast<XDictionary*>(this)->Find(key); }
    V& At(Lookup key) {
        if (V* value = Find(key))
            return *value;
        throw std::out_of_range("key not found");
    }
    const V& At(Lookup key) const { return const_cast<XDictionary*>(this)->At(key); }

    // Adds the pair, or replaces the value of the key.
    V& Add(const K& key, V value) {
        V& place = (*this)[key];
        place = std::move(value);
        ++_version;
        return place;
    }
    V& operator[](const K& key) {
        const std::int32_t hash = HashOf(key);
        const std::int32_t slot = FindSlot(key, hash);
        return _entries[slot >= 0 ? slot : Insert(key, hash)]._value;
    }

    bool Remove(Lookup key) {
        if (_buckets.empty())
            return false;
        const std::int32_t hash = HashOf(key);
        for (std::int32_t* link = &_buckets[hash % _buckets.size()]; *link >= 0;
             link = &_entries[*link]._next) {
            const std::int32_t slot = *link;
            Entry& entry = _entries[slot];
            if (entry._hash != hash || !Comparer::Equals(entry._key, key))
                continue;
            *link = entry._next;
            entry = Entry();
            entry._hash = -1;
            _freeSlots.push_back(slot);
            ++_version;
            return true;
        }
        return false;
    }

    void clear() {
        if (_entries.empty())
            return;
        _buckets.assign(_buckets.size(), -1);
        _entries.clear();
        _freeSlots.clear();
        ++_version;
    }

    void TrimExcess() {
        _capacity = static_cast<std::int32_t>(_entries.size());
        _entries.shrink_to_fit();
        Rehash();
    }

  private:
    static std::int32_t HashOf(Lookup key) {
        const std::size_t hash = Comparer::GetHashCode(key);
        return static_cast<std::int32_t>((hash ^ hash >> 32) & 0x7FFFFFFF);
    }

    std::int32_t FindSlot(Lookup key, std::int32_t hash) const {
        if (_buckets.empty())
            return -1;
        std::int32_t slot = _buckets[hash % _buckets.size()];
        while (slot >= 0 && !(_entries[slot]._hash == hash && Comparer::Equals(_entries[slot]._key, key)))
            slot = _entries[slot]._next;
        return slot;
    }

    std::int32_t Insert(const K& key, std::int32_t hash) {
        std::int32_t slot = 0;
        if (!_freeSlots.empty()) {
            slot = _freeSlots.back();
            _freeSlots.pop_back();
            _entries[slot]._key = key;
        } else {
            Entry entry;  // copied first, since the key may be in this map
            entry._key = key;
            Grow();
            slot = static_cast<std::int32_t>(_entries.size());
            _entries.push_back(std::move(entry));
        }
        std::int32_t& bucket = _buckets[hash % _buckets.size()];
        _entries[slot]._hash = hash;
        _entries[slot]._next = bucket;
        bucket = slot;
        ++_version;
        return slot;
    }

    // Makes space for one more entry.
    void Grow() {
        const auto count = static_cast<std::int32_t>(_entries.size());
        if (!_buckets.empty() && count < _capacity)
            return;
        if (count >= _capacity) {
            _capacity = std::max(static_cast<std::int32_t>(count * _growthFactor), count + 1);
            _entries.reserve(_capacity);
        }
        Rehash();
    }

    void Rehash() {
        _buckets.assign(std::max(1, static_cast<std::int32_t>(_capacity / _loadFactor)), -1);
        for (std::size_t slot = 0; slot < _entries.size(); ++slot) {
            if (_entries[slot]._hash < 0)
                continue;
            std::int32_t& bucket = _buckets[_entries[slot]._hash % _buckets.size()];
            _entries[slot]._next = bucket;
            bucket = static_cast<std::int32_t>(slot);
        }
    }

    std::vector<std::int32_t> _buckets;  // first slot of each bucket, or -1; empty at first
    std::vector<Entry> _entries;
    std::vector<std::int32_t> _freeSlots;  // the next new key takes the last one
    std::int32_t _capacity = 16;
    std::uint32_t _version = 0;
    double _growthFactor = 1.4;
    double _loadFactor = 1.0;
};

}  // namespace bingo

template <class K, class V>
struct std::tuple_size<bingo::XEntry<K, V>> : std::integral_constant<std::size_t, 2> {};
template <class K, class V>
struct std::tuple_element<0, bingo::XEntry<K, V>> {
    using type = const K;
};
template <class K, class V>
struct std::tuple_element<1, bingo::XEntry<K, V>> {
    using type = V;
};
