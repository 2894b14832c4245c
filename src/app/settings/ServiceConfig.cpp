#include "app/settings/ServiceConfig.h"

#include "app/assets/AssetPaths.h"
#include "foundation/saving/Files.h"

namespace bingo {
namespace {

CsvConfigProvider ReadTable(const std::string& name, std::string_view text) {
    CsvConfigProvider table;
    table.Load(text);
    if (!table.TrySelect("client"))
        LogWarning(name + " has no column \"client\", so it is ignored");
    return table;
}

}  // namespace

void ServiceConfig::Init() {
    if (_isInitialized)
        return;
    _builtIn = ReadTable(AssetPaths::Config, _builtInTable);
    _override = {};
    _isInitialized = true;  // even if reading the override file throws
    if (const std::optional<std::string> overrides = ReadFile(_overrideFile))
        _override = ReadTable(_overrideFile, *overrides);
}

std::optional<std::string> ServiceConfig::TryQuery(std::string_view key) const {
    if (!_isInitialized)
        return std::nullopt;
    if (auto value = _override.TryQuery(key))
        return value;
    if (auto value = _fallbacks.TryQuery(key))
        return value;
    return _builtIn.TryQuery(key);
}

}  // namespace bingo
