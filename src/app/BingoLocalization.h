#pragma once
#include <string>
#include <unordered_map>
#include <vector>

#include "app/EventBus.h"
#include "foundation/text/StringTools.h"

namespace bingo {

// The texts of the game, by their ids:
//
//     localization.Get("Btn_OK")
//     localization.Get("Level", {{"[level]", 7}})
//
// The texts are in one table with a column for each language. Until it is loaded, a few built-in texts
// cover early errors. An unknown id is returned as it is.
class BingoLocalization {
  public:
    explicit BingoLocalization(EventBus& eventBus) : _eventBus(eventBus) { Reset(); }

    bool Has(const std::string& key) const { return Find(key); }
    std::string Get(const std::string& key, const std::vector<TextToken>& tokens = {}) const;

    // Loads the column of a locale, such as "fr-CA", unless it is the current one. If the table lacks that
    // column, nothing is loaded. Sends OnLanguageSelected in any case.
    void SetLocale(const std::string& locale, std::string_view table);

    // Adds a text for an id that the table lacks. Empty texts are ignored.
    void Add(const std::string& key, std::string_view text);
    void Reset();  // removes all added texts

  private:
    using Texts = std::unordered_map<std::string, std::string>;
    const std::string* Find(const std::string& key) const;
    void SelectLocale(const std::string& locale, std::string_view table);

    EventBus& _eventBus;
    std::string _locale;
    std::unordered_map<std::string, Texts> _textsByLocale{{_locale, {}}};
    Texts _builtIn;
};

}  // namespace bingo
