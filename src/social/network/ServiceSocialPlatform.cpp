#include "social/network/ServiceSocialPlatform.h"

#include "app/EventBus.h"
#include "app/Events.h"
#include "online/clients/BnSocialPlatformClient.h"
#include "player/LumoSocial.h"

namespace bingo {

void ServiceSocialPlatform::Init() {
    if (std::exchange(_isInitialized, true))
        return;
    _listening.To(_eventBus.Of<OnRequirementAdd>(), {this, &ServiceSocialPlatform::HandleOnRequirementAdd});
    _handlers.clear();
}

void ServiceSocialPlatform::Deinit() {
    _isInitialized = false;
    _listening.End();
    _handlers.clear();
    ClearAccumulatedStats();
}

void ServiceSocialPlatform::HandleOnRequirementAdd(const OnRequirementAdd& event) {
    _statsAccumulated[std::string(event.Type)] += event.AddTo;
}

Text ServiceSocialPlatform::GetSocialPlatformId(WrapperType type) const {
    const AuthData* const auth = _lumoSocial.GetAuthData(type);
    return auth ? auth->id : Text();
}

BnSocialPlatformStatUpdateRequest ServiceSocialPlatform::CreateUpdateRequest() {
    return BnSocialPlatformClient::CreateSocialPlatformStatUpdateRequest(
        GetSocialPlatformId(WrapperType::GameCenter), std::exchange(_statsAccumulated, {}));
}

// Skips statistics that aren't in the static data, because the match must end anyway.
void ServiceSocialPlatform::HandleUpdateResponse(const BnSocialPlatformStatUpdateResponse* response) {
    if (!response || !response->StatsChanged)
        return;
    Map<std::int64_t, std::int64_t> changed;
    socialplatform::CollectionTools::Zip(response->StatsChanged->Ids, response->StatsChanged->Values,
                                         changed);
    for (const auto& [statId, value] : changed) {
        const BnSocialPlatformStatDefDto* const stat = _client.BnSocialPlatformStatDefMap.Find(statId);
        if (!stat || !_client.BnSocialPlatformMap.ContainsKey(stat->bnSocialPlatform_id))
            continue;
        if (const auto handler = _handlers.find(stat->bnSocialPlatform_id); handler != _handlers.end())
            handler->second(*stat, value);
    }
}

}  // namespace bingo
