#include "tools/monkey/Monkey.h"

#include "app/AppStateController.h"
#include "app/WorldStateKeys.h"
#include "app/settings/BingoPreferences.h"
#include "flows/BingoFlowTools.h"
#include "main/Look.h"
#include "map/options/PopupOptionsMap.h"
#include "match/BingoGame.h"
#include "player/BingoOnlineManager.h"
#include "player/ServiceCoppa.h"
#include "server/Services.h"
#include "ui/BackQuitCheck.h"
#include "ui/ScreenManager.h"
#include "ui/StandardPopups.h"

namespace bingo {
namespace {

using namespace std::chrono_literals;

bool IsInMatch() {
    return !BingoService::WorldState->GetEntry(WorldStateKeys::GAMESTATE_ACTUAL, "").empty() &&
           BingoService::Screen->ScreenCount() == 0;
}

// Returns whether the game may be asking about quitting: after the back key, or in the options.
bool IsAskedToQuit() {
    const auto* const options = BingoService::Screen->GetScreen<PopupOptionsMap>();
    return BackQuitCheck::IsAsking() || (options && options->IsPushed() &&
                                         dynamic_cast<PopupConfirm*>(BingoService::Screen->GetTopScreen()));
}

std::vector<std::string> DrawLikes(Cage& cage) {
    return cage.OneOf<std::vector<std::string>>({{},
                                                 {"Level", "CardSelect", "Next", "Brag"},
                                                 {"Level", "CardSelect", "Next", "Connect"},
                                                 {"Event", "Join", "CardSelect", "Next"},
                                                 {"Event", "Join", "CardSelect", "Level"},
                                                 {"Connect", "Mailbox", "Gift", "Send"},
                                                 {"Collect", "Wheel", "Spin", "Rescue"},
                                                 {"OpenPopup", "Account", "Create", "Login", "Input"},
                                                 {"Store", "Buy", "Pay"}});
}

}  // namespace

Monkey::Monkey(const Options& options, bingo::Cage::Diary diary)
    : Cage(options.Seed, std::move(diary)), _options(options) {
    Cage.AfterStep = [this] {
        _weather.Step();
        WatchMatch();
        WatchGrowth();
    };
    Cage.ExpectsErrors = options.Fuzzes;
    if (options.Seed % 10 == 0)
        Cage.UsePixels();
    const bool isChampion = Cage.Happens(0.25);  // finishes events often enough to be overtaken
    _mainLikes = isChampion ? std::vector<std::string>{"Event",   "Join", "CardSelect", "Next",
                                                       "Connect", "Link", "Deer"}
                            : DrawLikes(Cage);
    _isLucky = isChampion || Cage.Happens(0.25);
    _isUndisturbed = Cage.Happens(0.3);
    Cage.ThisDevice.FixedReachability = Reachability::ReachableViaLocalAreaNetwork;
    Cage.ThisDevice.SystemLanguage = Cage.OneOf({"en", "en", "es", "fr", "ja"});
    Cage.SkipTime(Cage.Chance.Range(14 * 24) * 1h);
    Cage.Time.SetLocalOffsetMinutes(Cage.OneOf({0, -480, 330, 780}));

    const bool isNewcomer = !isChampion && Cage.Happens(0.25);
    if (!isNewcomer)
        _trial.Progress = !isChampion && Cage.Happens(0.6) ? Cage.Chance.Range(16) : Cage.Chance.Range(61);
    Cage.ShowsTutorials = isNewcomer || Cage.Happens(0.25);
    Cage.Streak = isNewcomer ? EarlierStreak() : EarlierStreak{Cage.Chance.Range(30), Cage.Chance.Range(3)};
    _hands.BirthYear = Cage.Happens(0.15) ? 2019 : 1984;
    if (!isNewcomer) {  // a player with progress is never asked for the birth year
        const auto before = Cage.Open();
        BingoService::Preferences->Set(ServiceCoppa::BirthYearKey, _hands.BirthYear);
    }
    Cage.Note(fmt::format("born in {}, {}, {} tutorials", _hands.BirthYear,
                          isNewcomer ? "a newcomer" : fmt::format("{} rooms won", *_trial.Progress),
                          Cage.ShowsTutorials ? "with" : "without"));
}

std::optional<Fault> Monkey::Play(double seconds) {
    try {
        for (Launch(); Cage.Now() < seconds;) {
            MakeMischief(std::min(Cage.Between(60, 400), seconds - Cage.Now()));
            GoToMap();
            Audit();
        }
        return std::nullopt;
    } catch (const Fault& fault) {
        return Fault{fault.What + "\n" + Look(Cage.Stage())};
    }
}

// Plays in spells, each with its own pace and weather.
void Monkey::MakeMischief(double seconds) {
    _hands.Likes = Cage.Happens(0.6) ? _mainLikes : DrawLikes(Cage);
    const bool playsWell = Cage.Happens(0.7);
    for (const double end = Cage.Now() + seconds; Cage.Now() < end;) {
        if (_options.Fuzzes)
            _weather.Set(Weather::Kind::Spoiling);
        else if (_isUndisturbed)
            _weather.Set(Weather::Kind::Distant);
        else
            _weather.Change();
        const double maxPause = Cage.OneOf({0.1, 0.4, 1.0, 1.0, 2.0});
        for (const double spellEnd = std::min(end, Cage.Now() + Cage.Between(10, 90));
             Cage.Now() < spellEnd;) {
            Act(playsWell);
            Cage.Wait(Cage.Between(0, IsInMatch() ? 0.4 : maxPause));
        }
    }
}

void Monkey::Act(bool playsWell) {
    if (Cage.Stage().HasQuit())
        StartAgain();
    else if (_options.StaysOn ? IsAskedToQuit() : BackQuitCheck::IsAsking() && Cage.Happens(0.7))
        _hands.PressKey(BackKey);
    else if (IsInMatch() && Cage.IsBallCalled() && Cage.Happens(_isLucky ? 0.1 : 0.002))
        EndMatchByChance();
    else if (playsWell && IsInMatch() && Cage.Happens(0.98))
        _hands.PlayWell();
    else if (!_isUndisturbed && Cage.Happens(0.025))
        Disturb();
    else
        _hands.DoAnything();
}

// Causes what random play would seldom reach.
void Monkey::EndMatchByChance() {
    if (_isLucky && Cage.Happens(0.8)) {
        Cage.Note("the match is won by luck");
        return Cage.DecideMatch(Cage.Chance.Range(1, 4));
    }
    Cage.Note("the bingos run out");
    BingoCounter& counter = BingoService::Game->BingoGameStatsHandler.BingoCounter;
    counter.SetLimit(counter.BingoOrder());
}

// Restarts, mostly with a working server, to see more than the splash.
void Monkey::StartAgain() {
    if (!_options.Fuzzes && Cage.Happens(0.8))
        _weather.Set(Weather::Kind::Fair);
    Launch();
}

// Does what the window or the machine may do.
void Monkey::Disturb() {
    Scene& stage = Cage.Stage();
    const int kind = Cage.Chance.Range(20);
    if (kind < 4) {
        const int width = Cage.Chance.Range(200, 2000);
        Cage.Resize(width, Cage.Chance.Range(200, 1100));
    } else if (kind < 13) {
        const bool isHidden = kind >= 9;
        Cage.Note(isHidden ? "the window is hidden" : "the focus is lost");
        stage.Touch.Cancel();
        Guard([&] { stage.OnFocussed.Raise(false); });
        if (isHidden) {
            Guard([&] { stage.OnPaused.Raise(true); });
            LetTimePass();
            Guard([&] { stage.OnPaused.Raise(false); });
        } else {
            Cage.Wait(Cage.Between(0, 5));
        }
        Guard([&] { stage.OnFocussed.Raise(true); });
    } else if (kind < 16) {
        Cage.Note("a long frame");
        stage.Frame(0.25);
    } else if (kind < 17) {
        LetTimePass();  // the machine sleeps
    } else if (kind < 18) {
        Cage.Note("waits");
        Cage.Wait(Cage.Between(5, 30));
    } else if (!_options.StaysOn && Cage.Happens(0.6)) {
        Cage.Note("the game is killed");
        Launch();
    }
}

void Monkey::LetTimePass() {
    const int minutes = Cage.Chance.Range(Cage.OneOf({2, 60, 12 * 60, 2 * 24 * 60, 5 * 24 * 60}));
    Cage.SkipTime(minutes * 1min);
    Cage.Note(fmt::format("{} minutes pass, to {}", minutes, DateToText(Cage.Time.UtcNow()).substr(0, 16)));
}

// Taps its way to an idle map. That takes long for a newcomer, who may have three rooms to play first.
void Monkey::GoToMap() {
    constexpr double TimeoutSeconds = 30 * 60, RestSeconds = 8;
    _weather.Set(Weather::Kind::Fair);
    if (_options.Fuzzes) {  // the game has stored corrupted responses
        Cage.Kill();
        std::filesystem::remove(Cage.Data / BingoOnlineManager::StaticDataKey);
        Launch();
    }
    Cage.Note("heads for the map");

    // Late responses, and what they cause, must not arrive during the audit.
    const double end = Cage.Now() + TimeoutSeconds;
    for (double restingSince = Cage.Now(); Cage.Now() - restingSince < RestSeconds; Cage.Wait(0.4)) {
        if (Cage.Now() > end)
            throw Fault{"the map can't be reached, though the server works"};
        if (Cage.Stage().HasQuit())
            Launch();
        const bool isOnMap = IsOnMap();
        if (!isOnMap && (IsInMatch() && Cage.Happens(0.95) ? _hands.PlayWell() : true))
            _hands.HeadForMap();
        const bool isWaiting = BingoService::CallHelper->DownloadCount > 0 ||
                               BingoService::Online->Factory.HasOverdueCalls();  // may pause after time-outs
        if (!isOnMap || isWaiting)
            restingSince = Cage.Now();
    }
}

bool Monkey::IsOnMap() {
    return Cage.IsMapInSight() && BingoFlowTools::IsAtRestOn(AppStateName::Map) &&
           !Cage.Stage().Find("StandInDialog") && !Cage.FindTappable().empty();
}

void Monkey::Audit() {
    Cage.Note("the map is idle");
    CheckItems(Cage);
    _weather.GetLedger().CheckAtRest();
    if (!_options.Fuzzes)  // a corrupted response may end an order
        CheckPurchases(Cage);
    _userId = Cage.UserId();
}

// In a match, adverts may only open from the store, and the calendar not at all.
void Monkey::WatchMatch() {
    const auto& screens = BingoService::Screen->Stack();
    if (screens.empty() || !AppStateController::IsCurrentState(AppStateName::GamePlay))
        return;
    const std::string lowest = screens.front()->ClassName();
    if (lowest == "PopupAd" || lowest == "PopupPromptAdWatch" || lowest.starts_with("PopupDailyRewards"))
        Cage.Complain(lowest + " covers a match");
}

void Monkey::WatchGrowth() {
    constexpr double PauseSeconds = 20;
    if (Cage.Now() < _lastMeasured + PauseSeconds || !BingoFlowTools::IsAtRestOn(AppStateName::Map))
        return;
    _lastMeasured = Cage.Now();
    const Growth::Figures figures = Growth::Measure(Cage.Stage());
    Cage.Note(fmt::format("  held: {} objects, {} listeners, {} routines, {} KB", figures.Objects,
                          figures.Listeners, figures.Routines, figures.Kilobytes));
    _growth.Check(figures);
}

// Makes the player rich or poor between two runs, to reach what is expensive and what needs a shortage.
void Monkey::ChangeFortune() {
    Items& items = Cage.Server().Items;
    if (Cage.Happens(0.6)) {
        Cage.Note("the player becomes rich");
        items.Change(_userId, {{BnItemDefId::SOFT_CURRENCY, 2000}, {BnItemDefId::TREATS, 50}});
    } else {
        Cage.Note("the player becomes poor");
        items.SetQuantity(_userId, BnItemDefId::SOFT_CURRENCY, Cage.Chance.Range(60));
        items.SetQuantity(_userId, BnItemDefId::TREATS, 0);
    }
}

void Monkey::Launch() {
    if (BingoService::Game)
        _weather.GetLedger().Step();  // notes what the game has received, before it is gone
    Cage.Kill();
    if (Cage.Now() > 0 && Cage.Happens(0.5))
        LetTimePass();
    if (_userId && Cage.Happens(0.5))
        ChangeFortune();
    if (_options.Fuzzes && Cage.Happens(0.7))  // so that the tables are downloaded again
        std::filesystem::remove(Cage.Data / BingoOnlineManager::StaticDataKey);

    const std::string link =
        Cage.OneOf({"room", "room_room_2", "room_item_4001", "shop_treats", "spinwheel",
                    "shopitem_com.itemtx.treats5", "dailychallenges", "event", "newsfeed"});
    _trial.Notification = std::nullopt;
    if (Cage.Happens(0.2))
        _trial.Notification.emplace()["jumpto"] = link;
    _trial.Seed = Cage.Chance.Range();
    Cage.Note(_trial.Notification ? "the game starts, by the link " + link : "the game starts");
    _growth = {};
    Cage.Launch(_trial);
    Cage.ResetStuckTimer();
}

}  // namespace bingo
