#pragma once
#include <filesystem>
#include <vector>

#include "app/settings/IConfigProvider.h"
#include "foundation/fields/CsvReader.h"
#include "foundation/fields/Value.h"

// Where configuration can come from. Any of these may be a fallback of the ServiceConfig.
namespace bingo {

// A table with the keys in its first column, and a column for each configuration. Of two rows the last holds.
class CsvConfigProvider : public ManualConfigProvider {
  public:
    void Load(std::string_view table) { _rows = CsvReader::Read(table); }
    bool TrySelect(std::string_view config);  // knows no key when there is no such column

  private:
    std::vector<CsvRow> _rows;
};

// A file with an object for each configuration: {"client": {"version.Code": 7}}.
class JsonConfigProvider : public IConfigProvider {
  public:
    void Load(const std::filesystem::path& file);  // throws when it is missing or no such JSON
    bool TrySelect(std::string_view config);       // the one before stays when there is none
    std::optional<std::string> TryQuery(std::string_view key) const override;

  private:
    Map<std::string, Value> _configs;
    Value _current;
};

// Asks others, the last added first, and afresh each time.
class CascadingConfigProvider : public IConfigProvider {
  public:
    struct ConfigOverride {
        std::string Tag;  // names it for people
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

// Answers "version.Code", "version.Name" and "version.Source", for a build that is told its version.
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
