#pragma once
#include <cstdint>
#include <string>

namespace bingo {

struct MatchConfig;
enum class WrapperType : int;

enum class StoreGroup { Invalid = -1, Diamonds, Treats };

// Places to which any feature can send the player, even in later folders. flows/GameNavigation
// implements it. Calls return at once, even if the way there takes a while.
class Navigation {
  public:
    virtual ~Navigation() = default;

    virtual void LogIn(WrapperType linkWith) = 0;  // logs in, or creates an account, and enters the game
    virtual void EnterAccount() = 0;               // enters the game after a switch of accounts
    virtual void GoHome() = 0;  // to the map or, before a login, to the login buttons; even after an error
    virtual void GoToEventMap() = 0;  // of the current event; does nothing without one
    virtual void GoToStoryMap() = 0;  // from the event map
    virtual void PlayMatch(const MatchConfig& config) = 0;
    virtual void OpenStore(StoreGroup group, bool fromInsufficientFunds) = 0;  // on top of the current screen
    virtual void ShowReward(std::int64_t itemDefId, std::int64_t quantity,
                            const std::string& titleKey) = 0;  // on top of the current screen
    virtual void OpenCollection() = 0;                         // on top of the current screen
    // Lets the player pick friends to give spare items to, or find friends first.
    virtual void GiveItem(std::int64_t itemDefId) = 0;
    virtual void AskForItem(std::int64_t itemDefId) = 0;    // lets the player pick friends to ask
    virtual void FollowLink(const std::string& link) = 0;   // such as "shop_treats"
    virtual void SetLocale(const std::string& locale) = 0;  // switches the language in place
};

}  // namespace bingo
