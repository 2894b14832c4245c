#pragma once
#include <filesystem>

#include "app/scene/IService.h"
#include "app/settings/ConfigProviders.h"

namespace bingo {

// The configuration. A key is looked up in this order:
//
//   1. Config.csv in the player's data folder, where developers can try other values
//   2. the fallbacks, the last added first
//   3. the built-in table
//   4. the caller's default
//
// A table has the keys in its first column and their values in the column "client".
// Before Init, every key has the caller's default.
class ServiceConfig : public IConfigProvider, public IService {
  public:
    ServiceConfig(std::string builtInTable, std::filesystem::path overrideFile)
        : _builtInTable(std::move(builtInTable)), _overrideFile(std::move(overrideFile)) {}

    void Init() override;
    void Deinit() override { _isInitialized = false; }
    bool IsInitialized() const override { return _isInitialized; }
    bool IsAvailable() const override { return _isInitialized; }

    void AddFallback(const IConfigProvider& provider, std::string tag) {
        _fallbacks.AddOverride(provider, std::move(tag));
    }
    std::optional<std::string> TryQuery(std::string_view key) const override;

  private:
    std::string _builtInTable;
    std::filesystem::path _overrideFile;
    CsvConfigProvider _builtIn;
    CsvConfigProvider _override;
    CascadingConfigProvider _fallbacks;
    bool _isInitialized = false;
};

}  // namespace bingo
