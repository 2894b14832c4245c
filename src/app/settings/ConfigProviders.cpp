#include "app/settings/ConfigProviders.h"

#include <algorithm>
#include <ranges>
#include <stdexcept>

#include "foundation/saving/Files.h"

namespace bingo {

bool CsvConfigProvider::TrySelect(std::string_view config) {
    Config.clear();
    if (_rows.empty())
        return false;
    const auto column = std::ranges::find(_rows[0], config) - _rows[0].begin();
    if (column == std::ssize(_rows[0]))
        return false;

    for (const CsvRow& row : _rows)
        if (!row[0].empty())
            Config[row[0]] = column < std::ssize(row) ? row[column] : "";
    return true;
}

void JsonConfigProvider::Load(const std::filesystem::path& file) {
    const std::optional<std::string> json = ReadFile(file);
    if (!json)
        throw std::runtime_error("There is no file " + file.string());
    try {
        _configs = FromJson<Map<std::string, Value>>(*json);
    } catch (const std::exception& error) {
        throw std::runtime_error(file.string() + ": " + error.what());
    }
}

bool JsonConfigProvider::TrySelect(std::string_view config) {
    const Value* const found = _configs.Find(config);
    if (found)
        _current = *found;
    return found;
}

std::optional<std::string> JsonConfigProvider::TryQuery(std::string_view key) const {
    const auto* const values = _current.As<Map<std::string, Value>>();
    const Value* const value = values ? values->Find(key) : nullptr;
    if (!value)
        return std::nullopt;
    return value->IsNull() || value->As<std::string>() ? value->ValueOr("") : ToJson(*value);
}

std::optional<std::string> CascadingConfigProvider::TryQuery(std::string_view key) const {
    for (const auto& [tag, provider] : std::views::reverse(_providers))
        if (auto value = provider->TryQuery(key))
            return value;
    return std::nullopt;
}

std::optional<std::string> VersionConfigProvider::TryQuery(std::string_view key) const {
    if (key == "version.Code")
        return std::to_string(Version.Code);
    if (key == "version.Name")
        return Version.Name;
    if (key == "version.Source")
        return std::to_string(Version.Source);
    return std::nullopt;
}

}  // namespace bingo
