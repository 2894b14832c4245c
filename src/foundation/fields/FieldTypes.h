#pragma once
#include "foundation/fields/Type.h"
#include "foundation/fields/Value.h"

namespace bingo {

// The description of a type that needs no more than its kind, such as int.
template <class T, PrimitiveType K>
struct DescribeValue {
    static const TypeEntry& Get() {
        static const TypeEntry type{.Kind = K, .Reset = [](void* self) { *static_cast<T*>(self) = T(); }};
        return type;
    }
};
template <>
struct Describe<bool> : DescribeValue<bool, PrimitiveType::Bool> {};
template <>
struct Describe<std::int8_t> : DescribeValue<std::int8_t, PrimitiveType::Int8> {};
template <>
struct Describe<std::int16_t> : DescribeValue<std::int16_t, PrimitiveType::Int16> {};
template <>
struct Describe<std::int32_t> : DescribeValue<std::int32_t, PrimitiveType::Int32> {};
template <>
struct Describe<std::int64_t> : DescribeValue<std::int64_t, PrimitiveType::Int64> {};
template <>
struct Describe<std::uint8_t> : DescribeValue<std::uint8_t, PrimitiveType::UInt8> {};
template <>
struct Describe<std::uint16_t> : DescribeValue<std::uint16_t, PrimitiveType::UInt16> {};
template <>
struct Describe<std::uint32_t> : DescribeValue<std::uint32_t, PrimitiveType::UInt32> {};
template <>
struct Describe<std::uint64_t> : DescribeValue<std::uint64_t, PrimitiveType::UInt64> {};
template <>
struct Describe<float> : DescribeValue<float, PrimitiveType::Float> {};
template <>
struct Describe<double> : DescribeValue<double, PrimitiveType::Double> {};
template <>
struct Describe<char16_t> : DescribeValue<char16_t, PrimitiveType::Char> {};
template <>
struct Describe<std::string> : DescribeValue<std::string, PrimitiveType::String> {};
template <>
struct Describe<Text> : DescribeValue<Text, PrimitiveType::Text> {};
template <>
struct Describe<Date> : DescribeValue<Date, PrimitiveType::Date> {};
template <>
struct Describe<Value> : DescribeValue<Value, PrimitiveType::Value> {};
template <>
struct Describe<Event<>> : DescribeValue<Event<>, PrimitiveType::Event> {};

// The description of a record with a text form. ParseText(text, value) reads it, or returns false.
//
//     template <>
//     struct Describe<Colour> : DescribeWithText<Colour> {};
template <class T>
struct DescribeWithText {
    static const TypeEntry& Get() {
        static const TypeEntry type = [] {
            TypeEntry fields = FieldsOf<T>();
            fields.Parse = [](void* self, std::string_view text) {
                return ParseText(text, *static_cast<T*>(self));
            };
            return fields;
        }();
        return type;
    }
};

// The description of a type with elements. Describe<C> defines how to visit and add them.
template <class C, PrimitiveType K, class Element, class Key = std::string>
struct DescribeElements {
    static const TypeEntry& Get() {
        using D = Describe<C>;
        static constexpr Elements elements{
            .ElementType = &TypeOf<Element>,
            .KeyType = &TypeOf<Key>,
            .IsAbsent = [](const void* self) { return D::IsAbsent(At(self)); },
            .Visit = [](const void* self, const Elements::Visitor& visit) { D::Visit(At(self), visit); },
            .Content = [](const void* self) -> const void* { return D::Content(At(self)); },
            .Add = [](void* self, std::string_view key) -> void* { return D::Add(At(self), key); },
            .Clear = [](void* self, bool isAbsent) { D::Clear(At(self), isAbsent); }};
        static const TypeEntry type{.Kind = K, .Elements = &elements};
        return type;
    }
    static const C& At(const void* self) { return *static_cast<const C*>(self); }
    static C& At(void* self) { return *static_cast<C*>(self); }
    static bool IsAbsent(const C& self) { return self.IsAbsent(); }
    static const void* Content(const C&) { return nullptr; }
    static void Clear(C& self, bool isAbsent) { self.Clear(isAbsent); }
};

template <class T>
struct Describe<List<T>> : DescribeElements<List<T>, PrimitiveType::List, T> {
    static void Visit(const List<T>& self, const Elements::Visitor& visit) {
        for (auto& item : self)
            visit(nullptr, &item);
    }
    static T* Add(List<T>& self, std::string_view) {
        if (self.empty())
            self.reserve(4);  // avoids the first reallocations
        return &self.emplace_back();
    }
};

bool FromText(const TypeEntry& type, void* value, std::string_view text);  // see Convert.h

template <class K, class V>
struct Describe<Map<K, V>> : DescribeElements<Map<K, V>, PrimitiveType::Map, V, K> {
    static void Visit(const Map<K, V>& self, const Elements::Visitor& visit) {
        for (auto& [key, item] : self)
            visit(&key, &item);
    }
    static V* Add(Map<K, V>& self, std::string_view text) {
        K key{};
        return FromText(TypeOf<K>(), &key, text) ? &self.Add(key, V()) : nullptr;
    }
};

// The description of a pointer or an optional.
template <class P, class T>
struct DescribeNullable : DescribeElements<P, PrimitiveType::Nullable, T> {
    static bool IsAbsent(const P& self) { return !self; }
    static const void* Content(const P& self) { return self ? &*self : nullptr; }
    static void Visit(const P& self, const Elements::Visitor& visit) {
        if (self)
            visit(nullptr, &*self);
    }
    static void Clear(P& self, bool) { self.reset(); }
};
template <class T>
struct Describe<std::shared_ptr<T>> : DescribeNullable<std::shared_ptr<T>, T> {
    static T* Add(std::shared_ptr<T>& self, std::string_view) {
        self = std::make_shared<T>();
        return self.get();
    }
};
template <class T>
struct Describe<std::optional<T>> : DescribeNullable<std::optional<T>, T> {
    static T* Add(std::optional<T>& self, std::string_view) { return &self.emplace(); }
};

// A function in a FIELDS line: GET or CALL.
template <auto F>
struct Function {};

template <class T, class Value, Value (T::*Getter)() const>
struct Describe<Function<Getter>> {
    static const TypeEntry& Get() {
        static constexpr Elements elements{
            .ElementType = &TypeOf<Value>, .IsAbsent = IsAbsent, .Visit = Visit};
        static const TypeEntry type{.Kind = PrimitiveType::Computed, .Elements = &elements};
        return type;
    }
    static bool IsAbsent(const void*) { return false; }
    static void Visit(const void* self, const Elements::Visitor& visit) {
        const Value value = (static_cast<const T*>(self)->*Getter)();
        visit(nullptr, &value);
    }
};

template <class T, void (T::*Operation)()>
struct Describe<Function<Operation>> {
    static const TypeEntry& Get() {
        static const TypeEntry type{.Kind = PrimitiveType::Operation, .ToHandler = ToHandler};
        return type;
    }
    static Handler<> ToHandler(void* object) { return {static_cast<T*>(object), Operation}; }
};
template <class T, void (T::*Operation)(bool)>
struct Describe<Function<Operation>> {
    static const TypeEntry& Get() {
        static const TypeEntry type{.Kind = PrimitiveType::Operation, .ToSwitchHandler = ToHandler};
        return type;
    }
    static Handler<bool> ToHandler(void* object) { return {static_cast<T*>(object), Operation}; }
};

}  // namespace bingo
