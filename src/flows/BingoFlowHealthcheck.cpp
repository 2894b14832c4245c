#include "flows/BingoFlowHealthcheck.h"

#include "app/settings/ServiceConfig.h"
#include "online/records/BnCommon.h"
#include "online/records/HealthCheck.h"
#include "player/AwaitedCall.h"
#include "player/BingoOnlineManager.h"
#include "player/ClientManager.h"
#include "ui/BingoPopup.h"

namespace bingo {
namespace {

void TakeSettings(const ConfigDto* sent) {
    auto& settings = BingoService::Online->HealthcheckConfig.Config;
    settings.clear();
    for (std::size_t i = 0; sent && i < std::min(sent->Keys.size(), sent->Values.size()); ++i)
        if (!sent->Keys[i].empty())
            settings[sent->Keys[i]] = sent->Values[i];
}

}  // namespace

Routine<> BingoFlowHealthcheck::Do() {
    const ServiceConfig& config = *BingoService::Config;
    const AwaitedCall<HealthcheckResponse> call;
    BingoService::ClientManager->Healthcheck(config.Query("client.ClientType", "Unknown"),
                                             config.Query("version.Code", BnVersionDefault::Code),
                                             call.OnSuccess(), call.OnFailure());
    const std::optional<HealthcheckResponse> response = co_await call.Wait();
    Error = call.Error();
    if (!response)
        co_return;

    TakeSettings(response->config.get());
    if (response->clientSupport == ClientSupportResult::NeedsUpgrade)
        BingoPopup::ShowVersionUpdate("");
    IsSuccess = true;
}

}  // namespace bingo
