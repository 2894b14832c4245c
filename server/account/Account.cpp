// Accounts, the ways to log in to them, and their links to e-mail addresses and social identities.
#include "online/records/Account.h"

#include "foundation/text/StringTools.h"
#include "foundation/text/StringValidator.h"
#include "foundation/text/Utf8.h"
#include "online/records/BnStart.h"
#include "server/AllServices.h"
#include "server/account/Passwords.h"
#include "server/social/Friends.h"

namespace bingo {
namespace {

using Provider = ExternalIdentityProvider;
using LoginResult = LoginResponse::Result;

ServerAccount GetAccount(Services& services, std::int64_t userId) {
    return services.Users.Find(std::to_string(userId)).value();
}

// Includes the e-mail address and the social id: only for the user's own game. For others see
// DescribeToOthers.
std::shared_ptr<UserDto> Describe(Services& services, std::int64_t userId) {
    const ServerAccount account = GetAccount(services, userId);
    const auto user = std::make_shared<UserDto>();
    user->id = std::to_string(userId);
    user->displayName = services.Users.GetDisplayName(userId);
    user->zarnUserId = userId;
    user->email = services.Identities.GetId(userId, Provider::Email);
    user->isPasswordSet = !user->email.IsAbsent();
    user->facebookUserId = GetSocialId(services, userId);
    user->createdOn = user->lastModifiedOn = account.CreatedOn;
    user->secretSalt = account.Salt;
    return user;
}

// --- Names ---

bool IsValidName(std::string_view name) {
    constexpr int MaxCharacters = 20;
    if (Trim(name).empty())
        return false;
    for (int count = 1; !name.empty(); ++count) {
        const char32_t c = TakeCharacter(name);
        if (count > MaxCharacters || c < U' ' || (c >= 0x7F && c < 0xA0) || c == U'\uFFFD')
            return false;
    }
    return true;
}

bool TrySetName(Services& services, std::int64_t userId, const Text& name) {
    if (!IsValidName(name))
        return false;
    services.Users.SetDisplayName(userId, name);
    return true;
}

UpdateMeResponse UpdateMe(Services& services, const UpdateMeRequest& request, const Caller& user) {
    UpdateMeResponse response;
    if (!request.displayName.IsAbsent())
        response.displayNameChangeResult = TrySetName(services, user.Id, request.displayName)
                                               ? DisplayNameResult::SUCCESS
                                               : DisplayNameResult::ERROR_INVALID_DISPLAY_NAME;
    if (!request.email.empty() || !request.password.empty())
        response.errorMessage = "To change the address or password, send a LinkExternalIdentityRequest";
    response.user = Describe(services, user.Id);
    return response;
}

// --- Links ---

bool Unlink(Services& services, std::int64_t userId, const Text& provider) {
    if (provider == Provider::Email)
        Passwords::Forget(services, services.Identities.GetId(userId, provider));
    return services.Identities.Unlink(userId, provider);
}

// Checks the proof first: without it, a client can neither take over an identity nor learn whose it is. An
// e-mail address that nobody has linked needs no proof, since no mail is sent.
LinkIdentityResult Link(Services& services, std::int64_t userId, const ExternalAuthentication& claim,
                        bool allowMove) {
    constexpr std::size_t MaxAddressLength = 254;  // what mail allows
    const bool isEmail = claim.provider == Provider::Email;
    const std::string id = isEmail ? ToLower(claim.id) : std::string(claim.id);
    if (isEmail && (id.size() > MaxAddressLength || !IsValidEmail(id)))
        return LinkIdentityResult::INVALID_EMAIL_ADDRESS;
    const bool isAnothers = services.Identities.FindUser(claim.provider, id).value_or(userId) != userId;
    const bool isProven = !isEmail     ? IsProvenByToken(services, claim.provider, id, claim.token)
                          : isAnothers ? Passwords::Check(services, id, claim.token)
                                       : IsValidPassword(claim.token);
    if (!isProven)
        return LinkIdentityResult::AUTHENTICATION_FAILED;
    if (isAnothers && !allowMove)
        return LinkIdentityResult::ACCOUNT_ALREADY_IN_USE;

    Unlink(services, userId, claim.provider);
    services.Identities.Link(userId, claim.provider, id);
    if (isEmail)
        Passwords::Set(services, id, claim.token);
    return LinkIdentityResult::SUCCESS;
}

// Each e-mail address takes up to two runs of scrypt, which hold up all other requests.
void RefuseLongList(const List<ExternalAuthentication>& claims) {
    constexpr std::size_t MaxClaims = 3;
    if (claims.size() > MaxClaims)
        throw Refusal(ApplicationCode::HttpBadRequest,
                      "At most " + std::to_string(MaxClaims) + " identities fit into one request");
}

LinkExternalIdentityResponse LinkAll(Services& services, const LinkExternalIdentityRequest& request,
                                     const Caller& user) {
    RefuseLongList(request.extIdentities);
    LinkExternalIdentityResponse response;
    for (const ExternalAuthentication& claim : request.extIdentities) {
        const LinkIdentityResult result = Link(services, user.Id, claim, request.allowMove);
        if (result == LinkIdentityResult::SUCCESS)
            TrySetName(services, user.Id, request.displayName);
        response.results.push_back({.result = result});
    }
    response.user = Describe(services, user.Id);
    return response;
}

UnlinkExternalIdentityResponse UnlinkAll(Services& services, const UnlinkExternalIdentityRequest& request,
                                         const Caller& user) {
    UnlinkExternalIdentityResponse response;
    for (const ExternalIdentityLookup& identity : request.externalIdentities)
        response.results.push_back({Unlink(services, user.Id, identity.provider)
                                        ? UnlinkIdentityResult::SUCCESS
                                        : UnlinkIdentityResult::SUCCESS_NOT_LINKED,
                                    identity.provider});
    response.user = Describe(services, user.Id);
    return response;
}

// Links an identity that came with a login, if neither it nor the account has a link, and the player hasn't
// unlinked it: other devices may go on sending it with each login.
void LinkInPassing(Services& services, std::int64_t userId, const ExternalAuthentication& claim) {
    Identities& identities = services.Identities;
    if (IsProvenByToken(services, claim.provider, claim.id, claim.token) &&
        !identities.FindUser(claim.provider, claim.id) &&
        identities.GetId(userId, claim.provider).IsAbsent() &&
        !identities.HasUnlinked(userId, claim.provider, claim.id))
        identities.Link(userId, claim.provider, claim.id);
}

BnRewardLinkResponse RewardLink(Services& services, const BnRewardLinkRequest& request, const Caller& user) {
    using Result = BnRewardLinkResponse::RequestResult;
    if (services.Identities.GetId(user.Id, request.Provider).IsAbsent())
        return {Result::Failure_NotLinked};
    const TxOutput reward =
        services.Items.Run(user.Id, request.Provider == Provider::Email ? BnItemTxId::RewardLinkZarn
                                                                        : BnItemTxId::RewardLinkFacebook);
    return {Succeeded(reward) ? Result::Success : Result::Failure_ItemTx, reward};
}

// --- Logging in ---

LoginResponse LetIn(Services& services, std::int64_t userId,
                    const List<ExternalAuthentication>& authToLink = {}) {
    for (const ExternalAuthentication& claim : authToLink)
        LinkInPassing(services, userId, claim);
    return {.result = LoginResult::Success,
            .sessionToken = services.Users.StartSession(userId),
            .relativeSessionTokenExpiry = ServerSession::Duration,
            .user = Describe(services, userId),
            .userId = std::to_string(userId),
            .discovery = std::make_shared<UserDiscovery>(GetAccount(services, userId).Secret)};
}

// Creates an account. If no identity can be linked, it stays a guest's, as the user in the response shows.
LoginResponse CreateUser(Services& services, const CreateUserRequest& request, const Caller&) {
    RefuseLongList(request.externalAuth);
    const std::int64_t userId = services.Users.Create().Id;
    for (const auto& [itemDefId, quantity] : services.Content->Tables.StartingItems)
        services.Items.SetQuantity(userId, itemDefId, quantity);
    WinRoomsUpTo(services, userId, services.Options.Progress);
    TrySetName(services, userId, request.displayName);
    for (const ExternalAuthentication& claim : request.externalAuth)
        Link(services, userId, claim, request.forceMove);
    return LetIn(services, userId);
}

std::optional<std::int64_t> FindByEmail(Services& services, const Text& email, const Text& password) {
    const std::string address = ToLower(email);
    return Passwords::Check(services, address, password)
               ? services.Identities.FindUser(Provider::Email, address)
               : std::nullopt;
}

// On Failure_Invalid_Login the game assumes that a social identity has no account, so a bad token needs
// another result.
LoginResponse LogIn(Services& services, const LoginUserRequest& request, const Caller&) {
    const ExternalAuthentication* const claim = request.externalAuth.get();
    std::optional<std::int64_t> userId;
    if (claim && claim->provider == Provider::Email) {
        userId = FindByEmail(services, claim->id, claim->token);
    } else if (claim) {
        if (!IsProvenByToken(services, claim->provider, claim->id, claim->token))
            return {.result = LoginResult::FailureInvalidFacebookAccessToken};
        userId = services.Identities.FindUser(claim->provider, claim->id);
        if (!userId && request.createAccountIfNotExists)
            return CreateUser(services, {.externalAuth = {*claim}}, {});
    } else if (!request.email.empty()) {
        userId = FindByEmail(services, request.email, request.password);
    } else if (const std::optional<ServerAccount> account = services.Users.Find(request.userId)) {
        if (!account->IsProvenBy(request.sha1SecretSalt))
            return {.result = LoginResult::FailureInvalidAccountSecret};
        userId = account->Id;
    }
    return userId ? LetIn(services, *userId, request.authToLink)
                  : LoginResponse{.result = LoginResult::FailureInvalidLogin};
}

GetUserResponse GetUser(Services& services, const GetUserRequest& request, const Caller&) {
    const std::optional<std::int64_t> userId = FindByEmail(services, request.email, request.password);
    if (!userId)
        return {.result = GetUserResponse::Result::FailureUnauthorized};
    return {.result = GetUserResponse::Result::Success,
            .user = Describe(services, *userId),
            .userId = std::to_string(*userId),
            .discovery = std::make_shared<UserDiscovery>(GetAccount(services, *userId).Secret)};
}

}  // namespace

void AddAccount(Services& services) {
    Passwords::DefineTables(services);

    services.On<CreateUserRequest>(std::bind_front(CreateUser, std::ref(services)));
    services.On<LoginUserRequest>(std::bind_front(LogIn, std::ref(services)));
    services.On<GetUserRequest>(std::bind_front(GetUser, std::ref(services)));
    services.On<UpdateMeRequest>(std::bind_front(UpdateMe, std::ref(services)));
    services.On<LinkExternalIdentityRequest>(std::bind_front(LinkAll, std::ref(services)));
    services.On<UnlinkExternalIdentityRequest>(std::bind_front(UnlinkAll, std::ref(services)));
    services.On<BnRewardLinkRequest>(std::bind_front(RewardLink, std::ref(services)));

    services.On<ResetPasswordRequest>([&services](const ResetPasswordRequest& request, const Caller&) {
        Passwords::SendLetter(services, ToLower(request.email));
    });
    services.On<LogoutUserRequest>([&services](const LogoutUserRequest&, const Caller& user) {
        services.Users.EndSession(user.SessionToken);
    });
}

}  // namespace bingo
