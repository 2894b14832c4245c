#pragma once
#include <filesystem>
#include <vector>

#include "app/settings/IConfigProvider.h"
#include "foundation/fields/CsvReader.h"
#include "foundation/fields/Value.h"

// Sources of configuration. Each can be a fallback of ServiceConfig.
namespace bingo {

// A table with the keys in its first column, and a column per configuration. The last row of a key wins.
class CsvConfigProvider : public ManualConfigProvider {
  public:
    void Load(std::string_view table) { _rows = CsvReader::Read(table); }
    bool TrySelect(std::string_view config);  // without such a column, all keys are unknown

  private:
    std::vector<CsvRow> _rows;
};

// A file with an object for each configuration: {"client": {"version.Code": 7}}.
class JsonConfigProvider : public IConfigProvider {
  public:
    void Load(const std::filesystem::path& file);  // throws if missing or malformed
    bool TrySelect(std::string_view config);       // without such an entry, the previous selection stays
    std::optional<std::string> TryQuery(std::string_view key) const override;

  private:
    Map<std::string, Value> _configs;
    Value _current;
};

// A chain of other providers, asked at each query, the last added first.
class CascadingConfigProvider : public IConfigProvider {
  public:
    struct ConfigOverride {
        std::string Tag;  // a readable name
        const IConfigProvider* ConfigProvider;
    };

    void AddOverride(const IConfigProvider& provider, std::string tag) {
        _providers.push_back({std::move(tag), &provider});
    }
    const std::vector<ConfigOverride>& Overrides() const { return _providers; }
    void Clear() { _providers.clear(); }
    std::optional<std::string> TryQuery(std::string_view key) const override;

  private:
    std::vector<ConfigOverride> _providers;
};

// The keys "version.Code", "version.Name" and "version.Source", with values that the owner sets.
class VersionConfigProvider : public IConfigProvider {
  public:
    struct {
        std::int32_t Code = 0;
        std::int32_t Source = 0;
        std::string Name;
    } Version;
    std::optional<std::string> TryQuery(std::string_view key) const override;
};

}  // namespace bingo
