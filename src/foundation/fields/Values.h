#pragma once
#include <algorithm>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "foundation/Date.h"
#include "foundation/containers/XDictionary.h"

namespace bingo {

// A container that distinguishes absent (null in JSON) from empty, and otherwise behaves like its base.
template <class Base>
class Absentable : public Base {
  public:
    Absentable() = default;
    Absentable(Base value) : Base(std::move(value)), _isPresent(true) {}
    void Clear(bool isAbsent) {
        Base::clear();
        _isPresent = !isAbsent;
    }
    bool IsAbsent() const { return !_isPresent && Base::empty(); }

  private:
    bool _isPresent = false;
};

// A UTF-8 text that may be absent, for records.
class Text : public Absentable<std::string> {
  public:
    using Absentable::Absentable;
    Text() = default;
    Text(const char* value) : Text(value ? Text(std::string(value)) : Text()) {}
    Text(std::string_view value) : Text(std::string(value)) {}
};

// A list that may be absent, for records.
template <class T>
class List : public Absentable<std::vector<T>> {
  public:
    using Absentable<std::vector<T>>::Absentable;
    List(std::initializer_list<T> items) : List(std::vector<T>(items)) {}
};

// Returns the first row whose member has the given value, or null.
//
//     if (const BnRoomDto* const room = FindBy(rooms, &BnRoomDto::id, roomId))
template <class Rows>
auto* FindBy(Rows& rows, auto member, const auto& value) {
    const auto row =
        std::ranges::find_if(rows, [&](const auto& it) { return std::invoke(member, it) == value; });
    return row != std::ranges::end(rows) ? &*row : nullptr;
}

// A map that may be absent, in the order of the JSON text.
template <class K, class V>
using Map = Absentable<XDictionary<K, V>>;

}  // namespace bingo
