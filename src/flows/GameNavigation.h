#pragma once
#include "ui/Navigation.h"

namespace bingo {

class GameNavigation : public Navigation {
  public:
    void LogIn(WrapperType linkWith) override;
    void EnterAccount() override;
    void GoHome() override;
    void GoToEventMap() override;
    void GoToStoryMap() override;
    void PlayMatch(const MatchConfig& config) override;
    void OpenStore(StoreGroup group, bool fromInsufficientFunds) override;
    void ShowReward(std::int64_t itemDefId, std::int64_t quantity, const std::string& titleKey) override;
    void OpenCollection() override;
    void GiveItem(std::int64_t itemDefId) override;
    void AskForItem(std::int64_t itemDefId) override;
    void FollowLink(const std::string& link) override;
    void SetLocale(const std::string& locale) override;
};

}  // namespace bingo
