#include "main/Trial.h"

#include <fmt/format.h>

#include "app/BingoService.h"
#include "app/settings/BingoPreferences.h"
#include "flows/BingoFlowBootstrap.h"
#include "foundation/Random.h"
#include "foundation/fields/Convert.h"
#include "main/GiftScreenTrial.h"
#include "platform/drawing/Window.h"
#include "player/ServiceCoppa.h"
#include "tutorial/steps/BingoTutorialManager.h"
#include "tutorial/story/ShowStory.h"

namespace bingo {
namespace {

template <class T>
std::optional<T> TakeOption(ScreenOptions& options, const char* name, const char* expected,
                            std::optional<T> (*read)(const std::string& text)) {
    const std::optional<std::string> text = options.TakeOther(name);
    if (!text)
        return std::nullopt;
    if (const std::optional<T> value = read(*text))
        return value;
    throw std::runtime_error(fmt::format("{} is \"{}\", expected {}", name, *text, expected));
}

std::optional<Trial::MatchChoice> ReadMatch(const std::string& text) {
    Trial::MatchChoice match;
    int length = 0;
    std::sscanf(text.c_str(), "%9d,%9d,%9d%n", &match.RoomId, &match.CardNumber, &match.Seed, &length);
    const bool isMatch = length == std::ssize(text) && match.RoomId > 0 && match.CardNumber >= 1 &&
                         match.CardNumber <= 4 && match.Seed >= 0;
    return isMatch ? std::optional(match) : std::nullopt;
}

std::optional<int> ReadCount(const std::string& text) {
    const std::optional<int> count = FromText<int>(text);
    return count >= 0 ? count : std::nullopt;
}

std::optional<EarlierStreak> ReadStreak(const std::string& text) {
    EarlierStreak streak;
    int length = 0;
    std::sscanf(text.c_str(), "%4d,%4d%n", &streak.Days, &streak.DaysMissed, &length);
    const bool isStreak =
        length > 0 && length == std::ssize(text) && streak.Days >= 0 && streak.DaysMissed >= 0;
    return isStreak ? std::optional(streak) : std::nullopt;
}

std::optional<Date> ReadDate(const std::string& text) {
    return FromText<Date>(std::ranges::count(text, ':') == 1 ? text + ":00" : text);
}

std::optional<TextMap> ReadNotification(const std::string& text) {
    try {
        return ReadTextMap(text);
    } catch (const std::exception&) {
        return std::nullopt;  // the caller reports what was expected
    }
}

std::optional<bool> ReadLogout(const std::string& text) {
    return text == "logout" ? std::optional(true) : std::nullopt;
}

std::optional<bool> ReadIsDue(const std::string& text) {
    return text == "due" || text == "done" ? std::optional(text == "due") : std::nullopt;
}

std::optional<bool> ReadGifts(const std::string& text) {
    return text == "gifts" ? std::optional(true) : std::nullopt;
}

}  // namespace

Trial Trial::Take(ScreenOptions& options) {
    return {TakeOption(options, "--match", "ROOM,CARDS,SEED such as 1,2,7", ReadMatch),
            TakeOption(options, "--progress", "the number of rooms that are won", ReadCount),
            TakeOption(options, "--seed", "a number from 0", ReadCount),
            TakeOption(options, "--date", "a moment such as 2027-01-02T12:00", ReadDate),
            TakeOption(options, "--notification", R"(a map such as {"jumpto": "shop"})", ReadNotification),
            TakeOption(options, "--network", "logout", ReadLogout).has_value(),
            TakeOption(options, "--tutorials", "due or done", ReadIsDue),
            TakeOption(options, "--streak", "DAYS,MISSED such as 6,0", ReadStreak),
            TakeOption(options, "--open", "gifts", ReadGifts).has_value()};
}

ServerOptions Trial::ForServer(std::filesystem::path file) const {
    return {.File = std::move(file),
            .Progress = Progress.value_or(0),
            .Seed = Seed,
            .MatchSeed = Match ? std::optional(Match->Seed) : std::nullopt,
            .Streak = HasThrowAwayPlayer() ? Streak : EarlierStreak()};
}

void Trial::Prepare() const {
    if (Date)
        BingoService::Application->Time.SetUtcNow(*Date);
    if (Seed)
        GeneralRandom = std::make_unique<SystemRandom>(*Seed);
    if (Match)
        BingoFlowBootstrap::SetTrialMatch(Match->RoomId, Match->CardNumber);
    if (!ShowsTutorials.value_or(!HasThrowAwayPlayer())) {
        BingoService::Tutorial->SkipsAll = true;
        BingoService::Preferences->Set(BingoFlowTools::StorySeenKey, INT32_MAX);
    }
    if (OpensGiftScreen)
        BingoService::Async->Enqueue(OpenGiftScreenOnMap);
    if (!HasThrowAwayPlayer())
        return;

    // Skips what else only a new player is asked or shown.
    BingoPreferences& preferences = *BingoService::Preferences;
    if (!preferences.Has(ServiceCoppa::BirthYearKey))
        preferences.Set(ServiceCoppa::BirthYearKey, 1990);
    preferences.Set(BingoFlowBootstrap::HasPlayedKey, true);
}

}  // namespace bingo
