#include "store/style/StyleConfigProvider.h"

namespace bingo {

void StyleConfigProvider::Load(std::string_view json) {
    constexpr std::string_view ByteOrderMark = "\xEF\xBB\xBF";
    _sections = FromJson<Map<std::string, Value>>(json.substr(json.starts_with(ByteOrderMark) ? 3 : 0));
}

bool StyleConfigProvider::TrySelect(std::string_view section) {
    const Value* const found = _sections.Find(section);
    if (found)
        _section = *found;
    return found;
}

std::optional<std::string> StyleConfigProvider::TryQuery(std::string_view key) const {
    const Value& value = _section[key];
    if (value.IsNull())
        return std::nullopt;
    return value.As<std::string>() ? *value.As<std::string>() : ToJson(value);
}

std::optional<std::string> StyleConfigProvider::PathOf(std::string_view fileName) {
    if (fileName.find_first_of("/\\") == fileName.npos && fileName.find("..") == fileName.npos)
        return "Bundles/Style/" + std::string(fileName);
    LogWarning("styles: \"" + std::string(fileName) + "\" is refused: it is not a plain file name");
    return std::nullopt;
}

}  // namespace bingo
