#pragma once
#include <string>
#include <unordered_map>
#include <vector>

#include "app/EventBus.h"
#include "foundation/StringTools.h"

namespace bingo {

// Every text that the player reads, by its id:
//
//     localization.Get("Btn_OK")
//     localization.Get("Popup_Level", {{"[level]", 7}})
//
// The texts stand in a table with a column for each language. Before it is there a few in English answer, for
// what can go wrong until then. A text that is nowhere comes back as its id.
class BingoLocalization {
  public:
    explicit BingoLocalization(EventBus& eventBus) : _eventBus(eventBus) {}

    bool Has(const std::string& key) const { return Find(key); }
    std::string Get(const std::string& key, const std::vector<TextToken>& tokens = {}) const;

    // Takes the column of that locale, such as "fr-CA", and tells everyone. Without one all stays as it was.
    void SetLocale(const std::string& locale, std::string_view table);

  private:
    using Texts = std::unordered_map<std::string, std::string>;
    static const Texts BuiltIn;
    const std::string* Find(const std::string& key) const;
    void Select(const std::string& locale, std::string_view table);

    EventBus& _eventBus;
    std::string _locale;
    Texts _texts;
};

}  // namespace bingo
