#include "online/records/HealthCheck.h"

#include "foundation/text/StringTools.h"
#include "server/AllServices.h"

namespace bingo {

void AddHealthCheck(Services& services) {
    services.On<HealthcheckRequest>([&services](const HealthcheckRequest& request, const Caller& user) {
        const ServerTables& tables = services.Content->Tables;
        if (tables.IsInMaintenance)
            throw Refusal(ApplicationCode::HttpServerServiceUnavailable, "Closed for maintenance");

        const auto config = std::make_shared<ConfigDto>();
        for (const auto& [key, value] : tables.HealthCheckConfig) {
            config->Keys.push_back(key);
            config->Values.push_back(ReplaceAll(value, {{"[server]", user.ServerUrl}}));
        }
        const bool isOld = FromText<int>(request.clientVersion).value_or(0) < tables.MinClientVersion;
        const std::optional<ServerAccount> account = services.Users.Find(request.salt_userId);
        return HealthcheckResponse{
            .serverTime = services.Time.UtcNow(),
            .serverBuildNumber = 1,
            .yourClientType = request.clientType,
            .yourClientTypeMinVersion = tables.MinClientVersion,
            .yourClientVersion = request.clientVersion,
            .clientSupport = isOld ? ClientSupportResult::NeedsUpgrade : ClientSupportResult::Ok,
            .loginSalt = account ? account->Salt : Text(),
            .clusterName = "local",
            .config = config};
    });
}

}  // namespace bingo
