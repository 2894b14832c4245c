#pragma once
#include "app/settings/IConfigProvider.h"
#include "foundation/fields/Value.h"

namespace bingo {

// One style: a section of settings for each style id. It answers from the selected one.
class StyleConfigProvider : public IConfigProvider {
  public:
    static constexpr auto DefaultStyle = "Style_Store_Default";  // in which the templates are written
    std::string Name;

    void Load(std::string_view json);          // throws unless it is an object
    bool TrySelect(std::string_view section);  // the one before stays when there is none

    std::optional<std::string> TryQuery(std::string_view key) const override;
    template <class T>
    std::optional<T> TryQuery(std::string_view key) const {  // throws when it is no T
        const Value& value = _section[key];
        if (!value.IsNull() && !value.As<T>())
            throw std::bad_cast();
        return value.IsNull() ? std::nullopt : std::optional(*value.As<T>());
    }

    // Where the file of that name lies. None, and a line in the log, for one that would lead elsewhere.
    static std::optional<std::string> PathOf(std::string_view fileName);

  private:
    Map<std::string, Value> _sections;
    Value _section;
};

}  // namespace bingo
