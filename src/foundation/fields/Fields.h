#pragma once
#include <type_traits>

#include "foundation/fields/FieldTypes.h"
#include "foundation/fields/ReflectionCache.h"

namespace bingo {

// ENUM(Colour, Red = -1, Green, Blue = 70002) declares an enumeration with names. Values must be plain
// decimal numbers.
#define ENUM(E, ...)                    \
    enum class E : int { __VA_ARGS__ }; \
    constexpr const char* NamesOf(E) {  \
        return #__VA_ARGS__;            \
    }
std::vector<std::pair<std::string, int>> ParseNames(std::string_view list);

template <class E>
    requires std::is_enum_v<E>
struct Describe<E> {
    static const TypeEntry& Get() {
        static const TypeEntry type{.Kind = PrimitiveType::Enum,
                                    .Names = ParseNames(NamesOf(E())),
                                    .Reset = [](void* self) { *static_cast<E*>(self) = E(); }};
        return type;
    }
};

// FIELDS(User, BASE(UserInfo), email, isPaid) lists the members of a type, in a .cpp and inside namespace
// bingo. It may also list functions: GET(priceInUSD) is written like a member but not read, and CALL(OnOk)
// can be named by a template, as in Click="OnOk".
//
// Probe derives from the type, so that the names in the list refer to its members.
#define FIELDS(T, ...)                                                                 \
    template <>                                                                        \
    const TypeEntry& FieldsOf<T>() {                                                   \
        struct Probe : T {                                                             \
            WITHOUT_OBJECT std::vector<MemberEntry> ListFields() {                     \
                static_assert(decltype(ListsAll<T>(__VA_ARGS__))::value,               \
                              "FIELDS must list every member of " #T ", in order");    \
                return MakeFields(static_cast<T*>(this), #__VA_ARGS__, {__VA_ARGS__}); \
            }                                                                          \
        };                                                                             \
        static const TypeEntry type{PrimitiveType::Record, #T, ListFieldsOf<Probe>()}; \
        return type;                                                                   \
    }                                                                                  \
    template <>                                                                        \
    const bool IsRegistered<T> = ReflectionCache::Register<T>(#T);
#define BASE(T) static_cast<T&>(*this)
#define GET(Getter) Function<&Probe::Getter>()
#define CALL(Operation) Function<&Probe::Operation>()

// One entry of a FIELDS line.
struct Member {
    template <class T>
    Member(const T& member) : Address(&member), ValueType(&TypeOf<T>) {}
    template <auto F>
    Member(Function<F>) : ValueType(&TypeOf<Function<F>>) {}

    const void* Address = nullptr;  // null for a function
    TypeGetter ValueType;
};
std::vector<MemberEntry> MakeFields(const void* object, std::string_view names,
                                    std::initializer_list<Member> members);

// For code that takes addresses of members without an object, since the type may be abstract.
#define WITHOUT_OBJECT [[clang::no_sanitize("vptr")]]
template <class Probe>
WITHOUT_OBJECT std::vector<MemberEntry> ListFieldsOf() {
    alignas(Probe) std::byte storage[sizeof(Probe)];
    return reinterpret_cast<Probe*>(storage)->ListFields();
}

// The members in a FIELDS line. IsComplete is true if they can initialise the record, and one more can't. It
// is always true for a type that isn't an aggregate.
template <class... Members>
struct MemberList {
    template <class T>
    static constexpr bool IsComplete =
        !std::is_aggregate_v<T> ||
        (requires { T{std::declval<Members>()...}; } && !requires { T{std::declval<Members>()..., {}}; });
};
template <class... Members, class T>
MemberList<Members..., T> operator+(MemberList<Members...>, const T&);
template <class... Members, auto F>
MemberList<Members...> operator+(MemberList<Members...>, Function<F>);

template <class T, class... Members>
auto ListsAll(const Members&... members)
    -> std::bool_constant<decltype((MemberList<>() + ... + members))::template IsComplete<T>>;

// Defined by the FIELDS line of T, which thereby adds T to the ReflectionCache.
template <class T>
extern const bool IsRegistered;

}  // namespace bingo
