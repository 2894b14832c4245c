#pragma once
#include "foundation/Type.h"
#include "foundation/Value.h"

namespace bingo {

// A single value, of which the kind says all.
template <Kind K>
struct DescribeValue {
    static const TypeEntry& Get() {
        static const TypeEntry type{K};
        return type;
    }
};
template <>
struct Describe<bool> : DescribeValue<Kind::Bool> {};
template <>
struct Describe<std::int32_t> : DescribeValue<Kind::Int32> {};
template <>
struct Describe<std::int64_t> : DescribeValue<Kind::Int64> {};
template <>
struct Describe<float> : DescribeValue<Kind::Float> {};
template <>
struct Describe<double> : DescribeValue<Kind::Double> {};
template <>
struct Describe<std::string> : DescribeValue<Kind::String> {};
template <>
struct Describe<Text> : DescribeValue<Kind::Text> {};
template <>
struct Describe<Date> : DescribeValue<Kind::Date> {};
template <>
struct Describe<Value> : DescribeValue<Kind::Value> {};
template <>
struct Describe<Event<>> : DescribeValue<Kind::Event> {};

// What holds other values. Describe<C> says how to visit and fill it.
template <class C, Kind K, class Element>
struct DescribeElements {
    static const TypeEntry& Get() {
        using D = Describe<C>;
        static constexpr Elements elements{
            .ElementType = &TypeOf<Element>,
            .IsAbsent = [](const void* self) { return D::IsAbsent(At(self)); },
            .Visit = [](const void* self, const Elements::Visitor& visit) { D::Visit(At(self), visit); },
            .Add = [](void* self, std::string_view key) -> void* { return &D::Add(At(self), key); },
            .Clear = [](void* self, bool isAbsent) { D::Clear(At(self), isAbsent); }};
        static const TypeEntry type{.Kind = K, .Elements = &elements};
        return type;
    }
    static const C& At(const void* self) { return *static_cast<const C*>(self); }
    static C& At(void* self) { return *static_cast<C*>(self); }
    static bool IsAbsent(const C& self) { return self.IsAbsent(); }
    static void Clear(C& self, bool isAbsent) { self.Clear(isAbsent); }
};

template <class T>
struct Describe<List<T>> : DescribeElements<List<T>, Kind::List, T> {
    static void Visit(const List<T>& self, const Elements::Visitor& visit) {
        for (auto& item : self)
            visit({}, &item);
    }
    static T& Add(List<T>& self, std::string_view) { return self.emplace_back(); }
};

template <class K>
K KeyFromText(std::string_view text);
std::string KeyToText(const std::string& key);
std::string KeyToText(std::int64_t key);

template <class K, class V>
struct Describe<Map<K, V>> : DescribeElements<Map<K, V>, Kind::Map, V> {
    static void Visit(const Map<K, V>& self, const Elements::Visitor& visit) {
        for (auto& [key, item] : self)
            visit(KeyToText(key), &item);
    }
    static V& Add(Map<K, V>& self, std::string_view key) { return self[KeyFromText<K>(key)]; }
};

// One value or none.
template <class P, class T>
struct DescribeNullable : DescribeElements<P, Kind::Nullable, T> {
    static bool IsAbsent(const P& self) { return !self; }
    static void Visit(const P& self, const Elements::Visitor& visit) {
        if (self)
            visit({}, &*self);
    }
    static void Clear(P& self, bool) { self.reset(); }
};
template <class T>
struct Describe<std::shared_ptr<T>> : DescribeNullable<std::shared_ptr<T>, T> {
    static T& Add(std::shared_ptr<T>& self, std::string_view) {
        self = std::make_shared<T>();
        return *self;
    }
};
template <class T>
struct Describe<std::optional<T>> : DescribeNullable<std::optional<T>, T> {
    static T& Add(std::optional<T>& self, std::string_view) { return self.emplace(); }
};

// A function in a FIELDS line: GET or CALL.
template <auto F>
struct Function {};

template <class T, class Value, Value (T::*Getter)() const>
struct Describe<Function<Getter>> {
    static const TypeEntry& Get() {
        static constexpr Elements elements{&TypeOf<Value>, IsAbsent, Visit, nullptr, nullptr};
        static const TypeEntry type{.Kind = Kind::Computed, .Elements = &elements};
        return type;
    }
    static bool IsAbsent(const void*) { return false; }
    static void Visit(const void* self, const Elements::Visitor& visit) {
        const Value value = (static_cast<const T*>(self)->*Getter)();
        visit({}, &value);
    }
};

template <class T, void (T::*Operation)()>
struct Describe<Function<Operation>> {
    static const TypeEntry& Get() {
        static const TypeEntry type{.Kind = Kind::Operation, .ToHandler = ToHandler};
        return type;
    }
    static Handler<> ToHandler(void* object) { return {static_cast<T*>(object), Operation}; }
};

}  // namespace bingo
