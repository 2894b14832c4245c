#include "foundation/fields/ReflectionCache.h"

#include "foundation/fields/FieldTypes.h"

namespace bingo {
namespace {

template <class T>
void AddKeyword(auto& byName, const std::string& keyword) {
    byName[keyword] = &TypeOf<T>;
    byName[keyword + "?"] = &TypeOf<std::optional<T>>;
}

}  // namespace

const TypeEntry* ReflectionCache::GetTypeEntry(std::string_view name) {
    const auto found = Known().ByName.find(name);
    return found != Known().ByName.end() ? &found->second() : nullptr;
}

ReflectionCache::Types& ReflectionCache::Known() {
    static Types known = [] {
        Types types;
        AddKeyword<bool>(types.ByName, "bool");
        AddKeyword<char16_t>(types.ByName, "char");
        AddKeyword<std::int8_t>(types.ByName, "sbyte");
        AddKeyword<std::uint8_t>(types.ByName, "byte");
        AddKeyword<std::int16_t>(types.ByName, "short");
        AddKeyword<std::uint16_t>(types.ByName, "ushort");
        AddKeyword<std::int32_t>(types.ByName, "int");
        AddKeyword<std::uint32_t>(types.ByName, "uint");
        AddKeyword<std::int64_t>(types.ByName, "long");
        AddKeyword<std::uint64_t>(types.ByName, "ulong");
        AddKeyword<float>(types.ByName, "float");
        AddKeyword<double>(types.ByName, "double");
        return types;
    }();
    return known;
}

}  // namespace bingo
