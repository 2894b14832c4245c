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

// Adds up all that the player does, for the boards and achievements of a platform. The sums travel with the
// report of a match, and its answer tells which statistics they have changed.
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
    Text GetSocialPlatformId(WrapperType type) const;  // the player's; absent when there is no such wrapper

    void ClearAccumulatedStats() { _statsAccumulated.clear(); }
    BnSocialPlatformStatUpdateRequest CreateUpdateRequest();  // they are sent once, also if that fails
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
