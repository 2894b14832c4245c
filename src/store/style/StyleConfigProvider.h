#pragma once
#include "app/settings/IConfigProvider.h"
#include "foundation/fields/Value.h"

namespace bingo {

// A style: a section of settings for each style id. Queries read the selected section.
class StyleConfigProvider : public IConfigProvider {
  public:
    static constexpr auto DefaultStyle = "Style_Store_Default";  // the look of the templates as written
    std::string Name;

    void Load(std::string_view json);          // throws if it isn't an object
    bool TrySelect(std::string_view section);  // if there is none, keeps the previous section

    std::optional<std::string> TryQuery(std::string_view key) const override;
    template <class T>
    std::optional<T> TryQuery(std::string_view key) const {  // throws if it isn't a T
        const Value& value = _section[key];
        if (!value.IsNull() && !value.As<T>())
            throw std::bad_cast();
        return value.IsNull() ? std::nullopt : std::optional(*value.As<T>());
    }

    // Returns the path of a style file. Logs a warning and returns nullopt unless it is a plain file name.
    static std::optional<std::string> PathOf(std::string_view fileName);

  private:
    Map<std::string, Value> _sections;
    Value _section;
};

}  // namespace bingo
