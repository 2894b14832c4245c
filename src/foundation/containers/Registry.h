#pragma once
#include <algorithm>
#include <functional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace bingo {

// Values in named sets; a value may be in several. Used for the root objects of the scenes, to show one scene
// and hide the others.
template <class T>
class Registry {
  public:
    void Register(std::string_view key, T value) {
        auto entry = std::ranges::find(_entries, value, &Entry::Value);
        if (entry == _entries.end())
            entry = _entries.insert(entry, {std::move(value), {}});
        entry->Keys.emplace(key);
    }
    bool IsRegistered(std::string_view key) const {
        return std::ranges::any_of(_entries, [&](const Entry& entry) { return entry.Keys.contains(key); });
    }
    void Reset() { _entries.clear(); }

    // Calls action(value, isInSet) for every value, in the order in which they were registered.
    template <class Action>
    void EachInSet(std::string_view key, const Action& action) const {
        const std::vector<Entry> entries = _entries;  // a copy, since an action may register more
        for (const Entry& entry : entries)
            action(entry.Value, entry.Keys.contains(key));
    }

  private:
    struct Entry {
        T Value;
        std::set<std::string, std::less<>> Keys;
    };
    std::vector<Entry> _entries;
};

}  // namespace bingo
