#pragma once
#include <map>

#include "foundation/fields/Type.h"

namespace bingo {

// A class that can be created by name. Family is the base through which it is used, such as Component.
template <class Family>
struct Class {
    TypeGetter Fields;
    std::unique_ptr<Family> (*Make)();
};
template <class Family>
using ClassMap = std::map<std::string, Class<Family>, std::less<>>;

// Types by name. Every FIELDS line registers its type before main begins.
class ReflectionCache {
  public:
    // Returns the type of a record ("UserDto"), or of a number, bool or character ("long", or "long?" if it
    // may be absent). Null if unknown.
    static const TypeEntry* GetTypeEntry(std::string_view name);

    // Returns all classes of a Family that can be created, by name. The base must declare `using Family = …`.
    template <class Family>
    static const ClassMap<Family>& FindDerivedTypes() {
        return ClassesOf<Family>();
    }

    // For a test of all FIELDS lines, since the compiler doesn't notice every wrong order.
    static const std::vector<TypeGetter>& Records() { return Known().Records; }

    template <class T>
    static bool Register(const char* name) {
        Known().Records.push_back(&FieldsOf<T>);
        Known().ByName[name] = &TypeOf<T>;
        if constexpr (requires { typename T::Family; } && !std::is_abstract_v<T>)
            ClassesOf<typename T::Family>()[name] = {
                &TypeOf<T>, [] { return std::unique_ptr<typename T::Family>(new T()); }};
        if constexpr (requires { typename T::Route; })
            T::Route::template Register<T>();  // T is a request to the services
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
