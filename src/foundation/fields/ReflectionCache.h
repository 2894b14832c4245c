#pragma once
#include <map>

#include "foundation/fields/Type.h"

namespace bingo {

// A class that can be made by its name. Its Family is the base through which it is used: Component, say.
template <class Family>
struct Class {
    TypeGetter Fields;
    std::unique_ptr<Family> (*Make)();
};
template <class Family>
using ClassMap = std::map<std::string, Class<Family>, std::less<>>;

// The types that the program knows by name. Every FIELDS line enters its own before main begins.
class ReflectionCache {
  public:
    // Of a record ("UserDto") or a single value ("long", and "long?" when it may be absent). Null when there
    // is no such type.
    static const TypeEntry* GetTypeEntry(std::string_view name);

    // All that can be made of a base that says `using Family = …`, by name.
    template <class Family>
    static const ClassMap<Family>& FindDerivedTypes() {
        return ClassesOf<Family>();
    }

    // Each table is made at its first use, and only then tells of a wrong order: so one test makes them all.
    static const std::vector<TypeGetter>& Records() { return Known().Records; }

    template <class T>
    static bool Register(const char* name) {
        Known().Records.push_back(&FieldsOf<T>);
        Known().ByName[name] = &TypeOf<T>;
        if constexpr (requires { typename T::Family; } && !std::is_abstract_v<T>)
            ClassesOf<typename T::Family>()[name] = {
                &TypeOf<T>, [] { return std::unique_ptr<typename T::Family>(new T()); }};
        if constexpr (requires { typename T::Route; })
            T::Route::template Register<T>();  // a request to the services
        return true;
    }

  private:
    struct Types {
        std::vector<TypeGetter> Records;
        std::map<std::string, TypeGetter, std::less<>> ByName;
    };
    static Types& Known();

    template <class Family>
    static ClassMap<Family>& ClassesOf() {
        static ClassMap<Family> classes;
        return classes;
    }
};

}  // namespace bingo
