#include "app/ServiceConfig.h"

#include <algorithm>
#include <ranges>

#include "app/AssetPaths.h"
#include "foundation/CsvReader.h"
#include "foundation/Files.h"

namespace bingo {
namespace {

// The column "client" of a table.
ManualConfigProvider ReadTable(const std::string& name, std::string_view text) {
    ManualConfigProvider provider;
    const std::vector<CsvRow> rows = ReadCsvRows(text);
    const auto column = rows.empty() ? 0 : std::ranges::find(rows[0], "client") - rows[0].begin();
    if (rows.empty() || column == std::ssize(rows[0])) {
        LogWarning(name + " has no column \"client\", so nothing is taken from it");
        return provider;
    }
    for (const auto& row : rows)
        if (!row[0].empty())
            provider.Config[row[0]] = column < std::ssize(row) ? row[column] : "";
    return provider;
}

}  // namespace

void ServiceConfig::Init() {
    if (_isInitialized)
        return;
    _builtIn = ReadTable(AssetPaths::Config, _builtInTable);
    const std::optional<std::string> overrides = ReadFile(_overrideFile);
    _override = overrides ? ReadTable(_overrideFile, *overrides) : ManualConfigProvider();
    _isInitialized = true;
}

std::optional<std::string> ServiceConfig::TryQuery(std::string_view key) const {
    if (!_isInitialized)
        return std::nullopt;
    if (auto value = _override.TryQuery(key))
        return value;
    for (const IConfigProvider* fallback : std::views::reverse(_fallbacks))
        if (auto value = fallback->TryQuery(key))
            return value;
    return _builtIn.TryQuery(key);
}

}  // namespace bingo
