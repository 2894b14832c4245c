#pragma once
#include <concepts>
#include <string_view>
#include <variant>

#include "foundation/fields/Values.h"

namespace bingo {

// Any JSON value, for data without a record: parameters of events, styles, metadata.
//
//     const auto meta = FromJson<Value>(catalog.meta);
//     if (meta["store"]["minVersion"].ValueOr(0) > version) ...
class Value {
  public:
    Value() = default;  // null
    template <std::integral T>
    Value(T value) : _data(std::conditional_t<std::same_as<T, bool>, bool, std::int64_t>(value)) {}
    Value(float value) : _data(value) {}  // stays a float, so that it is written with 7 digits
    Value(double value) : _data(value) {}
    Value(std::string value) : _data(std::move(value)) {}
    Value(std::string_view value) : _data(std::string(value)) {}
    Value(const char* value) : _data(std::string(value)) {}
    Value(const Text& value) {
        if (!value.IsAbsent())
            _data = static_cast<const std::string&>(value);
    }
    Value(List<Value> value) : _data(std::move(value)) {}
    Value(Map<std::string, Value> value) : _data(std::move(value)) {}

    bool IsNull() const { return As<std::monostate>(); }

    // Returns the content if it is a T, otherwise null. T is bool, std::int64_t, float, double, std::string,
    // List<Value> or Map<std::string, Value>.
    template <class T>
    const T* As() const {
        return std::get_if<T>(&_data);
    }
    template <class T>
    T* As() {
        return std::get_if<T>(&_data);
    }

    // Calls the visitor with the content; std::monostate stands for null.
    template <class Visitor>
    void Visit(const Visitor& visitor) const {
        std::visit(visitor, _data);
    }

    // Returns the value of a key; null if the key is missing or this isn't a map.
    const Value& operator[](std::string_view key) const {
        static const Value null;
        const auto* map = As<Map<std::string, Value>>();
        const Value* value = map ? map->Find(key) : nullptr;
        return value ? *value : null;
    }

    // Returns the value, or `other` if the value is of another kind. A whole number can be read as a double,
    // but 3.0 not as a whole number.
    bool ValueOr(bool other) const { return GetOr(other); }
    std::int64_t ValueOr(std::integral auto other) const { return GetOr<std::int64_t>(other); }
    double ValueOr(double other) const {
        if (const auto* single = As<float>())
            return *single;
        const auto* whole = As<std::int64_t>();
        return whole ? static_cast<double>(*whole) : GetOr(other);
    }
    std::string ValueOr(std::string_view other) const { return GetOr(std::string(other)); }
    std::string ValueOr(const char* other) const { return GetOr(std::string(other)); }

    friend bool operator==(const Value& value, std::string_view text) {
        const auto* own = value.As<std::string>();
        return own && *own == text;
    }

  private:
    template <class T>
    T GetOr(T other) const {
        const T* value = As<T>();
        return value ? *value : other;
    }

    std::variant<std::monostate, bool, std::int64_t, float, double, std::string, List<Value>,
                 Map<std::string, Value>>
        _data;
};

}  // namespace bingo
