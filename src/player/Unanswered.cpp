#include "player/Unanswered.h"

#include <algorithm>

#include "app/BingoService.h"
#include "app/settings/BingoPreferences.h"
#include "foundation/text/StringTools.h"

namespace bingo::Unanswered {
namespace {

constexpr auto Key = "UnansweredCalls";  // each name has a space behind it

}  // namespace

List<Text> Get() {
    const std::string kept = BingoService::Preferences->Get<Text>(Key);
    List<Text> names;
    for (const std::string_view name : Split(kept, ' '))
        if (!name.empty())
            names.push_back(std::string(name));
    return names;
}

void Add(const Text& name) {
    BingoService::Preferences->Set(Key, BingoService::Preferences->Get<Text>(Key) + name + " ");
}

void Remove(const List<Text>& names) {
    if (names.empty())
        return;
    std::string left;
    for (const Text& name : Get())
        if (std::ranges::count(names, name) == 0)
            left += name + " ";
    BingoService::Preferences->Set(Key, left);
}

}  // namespace bingo::Unanswered
