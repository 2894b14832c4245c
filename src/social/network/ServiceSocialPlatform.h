#pragma once
#include <map>

#include "app/scene/IService.h"
#include "foundation/Listening.h"
#include "online/records/BnSocialPlatform.h"
#include "player/LumoSocialWrapper.h"

namespace bingo {

class BnSocialPlatformClient;
class EventBus;
class LumoSocial;
struct OnRequirementAdd;

// Counts what the player does, for the leaderboards and achievements of a platform. The counts are sent with
// the report of a match, and the response lists the statistics that have changed.
class ServiceSocialPlatform : public IService {
  public:
    using StatHandler = std::function<void(const BnSocialPlatformStatDefDto& stat, std::int64_t value)>;

    ServiceSocialPlatform(EventBus& eventBus, const LumoSocial& social, const BnSocialPlatformClient& client)
        : _eventBus(eventBus), _lumoSocial(social), _client(client) {}

    void Init() override;
    void Deinit() override;
    bool IsInitialized() const override { return _isInitialized; }
    bool IsAvailable() const override { return _isInitialized; }

    void RegisterHandler(std::int64_t platformId, StatHandler handler) { _handlers[platformId] = handler; }
    Text GetSocialPlatformId(WrapperType type) const;  // the player's id; absent without such a wrapper

    void ClearAccumulatedStats() { _statsAccumulated.clear(); }
    BnSocialPlatformStatUpdateRequest CreateUpdateRequest();  // resets the counts, even if sending fails
    void HandleUpdateResponse(const BnSocialPlatformStatUpdateResponse* response);

  private:
    void HandleOnRequirementAdd(const OnRequirementAdd& event);

    EventBus& _eventBus;
    const LumoSocial& _lumoSocial;
    const BnSocialPlatformClient& _client;
    std::map<std::int64_t, StatHandler> _handlers;
    Map<std::string, std::int64_t> _statsAccumulated;  // by the name of the requirement
    bool _isInitialized = false;
    Listening _listening;
};

}  // namespace bingo
