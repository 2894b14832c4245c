#pragma once
#include <cstdint>
#include <string>
#include <string_view>

// The records of the event bus.
namespace bingo {

class BingoGame;
class ISocialUser;
enum class DailyChallengeState : int;
enum class ObjectiveType : int;

// Application

struct OnAppStateChanged {  // sent by AppStateController: the state just entered
    std::string AppState;
};
struct OnLanguageSelected {  // sent by BingoLocalization: texts may have changed
    std::string Locale;
};
struct OnInventoryUpdated {};  // the player's items may have changed
struct OnBalanceChanged {      // sent by BingoOnlineManager: why the services changed the balance
    std::string_view Type;
};

// Match: its phases, sent by the flows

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
struct OnSquareDaubed {  // the game doesn't send it
    int CardIndex = 0;
    int SquareIndex = 0;
    bool IsSuccess = false;
};
struct OnBingoCalled {
    bool IsUser = false;
    const ISocialUser* SocialUser = nullptr;  // null if the player called; an opponent's counts are 0
    int BingoCount = 0;                       // of this call
    int ComboCount = 0;                       // bingos in its largest combo, including earlier ones
    // Bingos so far: without this call if it is the player's, with it if an opponent's.
    int BingoOrder = 0;
    int BingoLimit = 0;
    int CardComboCount = 0;  // before this call
};
struct OnBingosChanged {
    int BingoOrder = 0;
    int BingoLimit = 0;
};
struct OnScoreChanged {
    int Score = 0;  // the points added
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
struct OnRequirementAdd {  // outside matches, too: see RequirementEvent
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

// For the story map, from the screens above it

struct OnMapShowCurrencyBar {  // false hides the map's bar, so that a popup can show its own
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
