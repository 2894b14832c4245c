#include "online/records/HealthCheck.h"

#include "server/AllServices.h"

namespace bingo {

void AddHealthCheck(Services& services) {
    services.On<HealthcheckRequest>([&services](const HealthcheckRequest& request, ServerUser*) {
        const ServerUser* const user = services.State.Users.Find(request.salt_userId);
        return HealthcheckResponse{.serverTime = services.Time.UtcNow(),
                                   .serverBuildNumber = 1,
                                   .yourClientType = request.clientType,
                                   .yourClientVersion = request.clientVersion,
                                   .clientSupport = ClientSupportResult::Ok,
                                   .loginSalt = user ? user->SecretSalt : Text(),
                                   .clusterName = "local"};
    });
}

}  // namespace bingo
