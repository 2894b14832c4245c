#pragma once
#include <cstdint>
#include <string>

namespace bingo {

struct MatchConfig;
enum class WrapperType : int;

enum class StoreGroup { Invalid = -1, Diamonds, Treats };

// The map of the game: every place to which a feature can send the player, a line each, whichever folder that
// place lies in. flows/GameNavigation knows the ways. Each call only sets out, and returns at once.
class Navigation {
  public:
    virtual ~Navigation() = default;

    virtual void LogIn(WrapperType linkWith) = 0;  // to the stored account or a new one, and into the game
    virtual void EnterAccount() = 0;               // into the game, once he has switched to another account
    virtual void GoHome() = 0;                     // from wherever he is, also after something went wrong
    virtual void GoToEventMap() = 0;               // of the current event; without one he stays where he is
    virtual void GoToStoryMap() = 0;               // from there
    virtual void PlayMatch(const MatchConfig& config) = 0;
    virtual void OpenStore(StoreGroup group, bool fromInsufficientFunds) = 0;  // over whatever is there
    virtual void ShowReward(std::int64_t itemDefId, std::int64_t quantity,
                            const std::string& titleKey) = 0;  // the same
    virtual void OpenCollection() = 0;                         // likewise
    // He picks friends for his spares, or finds some first.
    virtual void GiveItem(std::int64_t itemDefId) = 0;
    virtual void AskForItem(std::int64_t itemDefId) = 0;    // likewise
    virtual void FollowLink(const std::string& link) = 0;   // such as "shop_treats"
    virtual void SetLocale(const std::string& locale) = 0;  // he stays, and all speaks that language
};

}  // namespace bingo
