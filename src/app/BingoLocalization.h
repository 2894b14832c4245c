#pragma once
#include <string>
#include <unordered_map>
#include <vector>

#include "app/EventBus.h"
#include "foundation/text/StringTools.h"

namespace bingo {

// Every text that the player reads, by its id:
//
//     localization.Get("Btn_OK")
//     localization.Get("Popup_Level", {{"[level]", 7}})
//
// The texts are in one table with a column for each language. Until it is there, a few in English answer, for
// what can go wrong until then. A text that is nowhere comes back as its id.
class BingoLocalization {
  public:
    explicit BingoLocalization(EventBus& eventBus) : _eventBus(eventBus) { Reset(); }

    bool Has(const std::string& key) const { return Find(key); }
    std::string Get(const std::string& key, const std::vector<TextToken>& tokens = {}) const;

    // Takes the column of that locale, such as "fr-CA", and tells everyone. Without one it keeps what it has.
    void SetLocale(const std::string& locale, std::string_view table);

    // A text for when the table has none. An empty one is not taken.
    void Add(const std::string& key, std::string_view text);
    void Reset();  // forgets all that were added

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
