#pragma once
#include "app/scene/IService.h"

namespace bingo {

class ISocialSdk;
class ServiceCoppa;
struct AnalyticsPurchase;

// Reports sessions and purchases to the social network, unless the player is a child.
class BingoFacebookAnalytics : public IService {
  public:
    BingoFacebookAnalytics(const ServiceCoppa& ageCheck, ISocialSdk& sdk) : _ageCheck(ageCheck), _sdk(sdk) {}

    void Init() override;
    void Deinit() override { _isInitialized = false; }
    bool IsInitialized() const override { return _isInitialized; }
    bool IsAvailable() const override;

    void SessionStart();
    void HandlePurchase(const AnalyticsPurchase& purchase);

  private:
    const ServiceCoppa& _ageCheck;
    ISocialSdk& _sdk;
    bool _isInitialized = false;
};

}  // namespace bingo
