#include "online/records/Account.h"

#include "server/AllServices.h"

namespace bingo {
namespace {

LoginResponse LogIn(Services& services, const ServerAccount& account) {
    const auto user = std::make_shared<UserDto>();
    user->id = std::to_string(account.Id);
    user->displayName = "";
    user->zarnUserId = account.Id;
    user->createdOn = user->lastModifiedOn = account.CreatedOn;
    user->secretSalt = account.Salt;
    return {.result = LoginResponse::Result::Success,
            .sessionToken = services.Users.StartSession(account.Id),
            .relativeSessionTokenExpiry = ServerSession::Duration,
            .user = user,
            .userId = user->id,
            .discovery = std::make_shared<UserDiscovery>(account.Secret)};
}

}  // namespace

void AddAccount(Services& services) {
    services.On<CreateUserRequest>([&services](const CreateUserRequest&, const Caller&) {
        const ServerAccount account = services.Users.Create();
        for (const auto& [itemDefId, quantity] : services.Content->Tables.StartingItems)
            services.Items.SetQuantity(account.Id, itemDefId, quantity);
        WinRoomsUpTo(services, account.Id, services.Options.Progress);
        return LogIn(services, account);
    });

    services.On<LoginUserRequest>([&services](const LoginUserRequest& request, const Caller&) {
        const std::optional<ServerAccount> account = services.Users.Find(request.userId);
        if (!account)
            return LoginResponse{.result = LoginResponse::Result::FailureInvalidLogin};
        if (!account->IsProvenBy(request.sha1SecretSalt))
            return LoginResponse{.result = LoginResponse::Result::FailureInvalidAccountSecret};
        return LogIn(services, *account);
    });

    services.On<LogoutUserRequest>([&services](const LogoutUserRequest&, const Caller& user) {
        services.Users.EndSession(user.SessionToken);
    });
}

}  // namespace bingo
