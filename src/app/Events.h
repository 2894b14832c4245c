#pragma once
#include <cstdint>
#include <string>
#include <string_view>

// What travels on the event bus. The comments tell who sends a record.
namespace bingo {

class BingoGame;
class ISocialUser;
enum class DailyChallengeState : int;
enum class ObjectiveType : int;

// Application

struct OnAppStateChanged {  // the application state that was just entered
    std::string AppState;
};
struct OnLanguageSelected {  // localization: texts may have changed
    std::string Locale;
};
struct OnInventoryUpdated {};  // whoever changed what the player owns
struct OnBalanceChanged {      // the online manager: why the services have changed it, for analytics
    std::string_view Type;
};

// Match: its course, sent by the flows

struct OnGameStateChanged {
    std::string State;
};
struct OnGameplayLoad {};
struct OnGameplayInit {
    BingoGame& Game;
};
struct OnGameplayBegin {};
struct OnGameplayEnd {};

// Match: what happens in it

struct OnBallPulled {
    int BallSequence = 0;  // from 1
    int BallValue = 0;
};
struct OnFlipperBallActivated {
    int Bonus = 0;
};
struct OnSquareDaubed {  // nobody sends it yet
    int CardIndex = 0;
    int SquareIndex = 0;
    bool IsSuccess = false;
};
struct OnBingoCalled {
    bool IsUser = false;
    const ISocialUser* SocialUser = nullptr;  // the opponent who called it; the three counts are 0 then
    int BingoCount = 0;                       // of this call
    int ComboCount = 0;                       // of this call
    int BingoOrder = 0;
    int BingoLimit = 0;
    int CardComboCount = 0;  // before this call
};
struct OnBingosChanged {
    int BingoOrder = 0;
    int BingoLimit = 0;
};
struct OnScoreChanged {
    int Score = 0;  // what was added
    int ScoreTotal = 0;
};
struct OnStarChanged {
    int StarFrom = 0;
    int StarTo = 0;
};
struct OnObjectiveChanged {
    ObjectiveType Type{};
    std::int64_t Min = 0;
    std::int64_t Max = 0;
    std::int64_t Value = 0;
};
struct OnRequirementAdd {
    std::string_view Type;
    std::int64_t AddTo = 0;
};
struct OnPowerPlayActivated {
    int PowerPlayIconIndex = 0;
    std::int64_t CharacterId = 0;
};
struct OnPowerPlayCompleted {
    int PowerPlayIconIndex = 0;
};

// To the story map, from the screens that lie over it

struct OnMapShowCurrencyBar {  // hidden while a popup shows other numbers in a bar of its own
    bool Show = true;
};

// Timed events and challenges

struct OnGameEventsUpdated {};
struct OnGameEventCurrentActiveChanged {};
struct OnGameEventJoined {
    std::int64_t EventId = 0;
};
struct OnDailyChallengeStateChanged {
    DailyChallengeState State{};
};
struct OnDailyChallengeTransitionPopup {
    bool Open = true;
};

// Gifts and news

struct OnGiftingUpdated {};
struct OnNewsfeedUpdated {};
struct OnNewsfeedViewCountChanged {};

}  // namespace bingo
