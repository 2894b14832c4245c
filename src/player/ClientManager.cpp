#include "player/ClientManager.h"

#include "app/settings/BingoPreferences.h"
#include "online/clients/BingoClient.h"
#include "online/clients/HealthcheckClient.h"
#include "online/clients/SocialClient.h"
#include "platform/system/CredentialStore.h"

namespace bingo {
namespace {

using LumoSocialWrapperExtensions::GetExternalIdentityProvider;

// A secret is of no use without its id, so a copy of that lies beside it: two files can't be written at once.
constexpr auto SecretOwnerKey = "account.secretOwner";

// Where he is logged in already, a login links his account.
constexpr WrapperType ProvidersOrder[] = {WrapperType::Facebook};

template <class Answer>
void Send(ServiceRequest<Answer> request, ClientManager::OnSuccess<Answer> onSuccess,
          ClientManager::OnFailure onFailure, bool isFailureHandled = true) {
    if (onSuccess)
        request.WithSuccessHandler(onSuccess);
    request.WithFailureHandler([=](const RequestInfo& failure) {
        if (onFailure)
            onFailure(failure.Code);
        return isFailureHandled;
    });
    request.Execute();
}

}  // namespace

ClientManager::ClientManager(LumoSocial& social, const BingoClient& clients, BingoPreferences& preferences,
                             CredentialStore& credentials)
    : HealthcheckClient(*clients.HealthcheckClient),
      AccountsClient(*clients.AccountClient),
      SocialClient(*clients.SocialClient),
      _lumoSocial(social),
      _preferences(preferences),
      _credentials(credentials) {
    if (_preferences.Has(AccountSecretKey))  // where others can read it
        StoreAccount(StoredUserId(), StoredUserSecret());
}

std::string ClientManager::StoredUserId() const {
    const std::string* const copy = _credentials.Find(SecretOwnerKey);
    return copy ? *copy : _preferences.Get<Text>(UserIdKey);
}

std::string ClientManager::StoredUserSecret() const {
    const std::string* const secret = _credentials.Find(AccountSecretKey);
    return secret ? *secret : _preferences.Get<Text>(AccountSecretKey);
}

void ClientManager::StoreAccount(const std::string& userId, const std::string& secret) {
    if (!_credentials.SetAll({{AccountSecretKey, secret}, {SecretOwnerKey, userId}}))
        return;  // the preferences stay with the account that is on disk
    _preferences.Set(UserIdKey, userId);
    _preferences.Unset(AccountSecretKey);
}

// The secrets go first: an id that a kill leaves behind does no harm.
void ClientManager::ForgetStoredAccount() {
    _preferences.Unset(AccountSecretKey);
    _credentials.Delete(AccountSecretKey);
    _credentials.Delete(SecretOwnerKey);
    _preferences.Unset(UserIdKey);
}

void ClientManager::Healthcheck(Text clientType, Text clientVersion, OnSuccess<HealthcheckResponse> onSuccess,
                                OnFailure onFailure) {
    Send(HealthcheckClient.CheckServerHealth(clientType, clientVersion, StoredUserId()), onSuccess,
         onFailure);
}

void ClientManager::Login(OnSuccess<LoginResponse> onSuccess, OnFailure onFailure) {
    if (StoredUserSecret().empty())
        return LogInBy(AccountsClient.CreateUser({}, {}, false), onSuccess, onFailure);

    std::vector<ExternalAuthentication> identities;
    for (const WrapperType type : ProvidersOrder)
        if (const AuthData* const auth = _lumoSocial.GetAuthData(type); auth && _lumoSocial.IsLoggedIn(type))
            identities.push_back({GetExternalIdentityProvider(type), auth->id, auth->authToken});
    LogInBy(AccountsClient.Login(StoredUserId(), StoredUserSecret(), identities), onSuccess, onFailure);
}

void ClientManager::SwitchAccountByEmail(Text email, Text password, OnSuccess<LoginResponse> onSuccess,
                                         OnFailure onFailure) {
    LogInBy(AccountsClient.LoginByEmail(email, password, {}), onSuccess, onFailure);
}

void ClientManager::SwitchAccountByExternalIdentityProvider(Text provider, Text id, Text token,
                                                            OnSuccess<LoginResponse> onSuccess,
                                                            OnFailure onFailure) {
    LogInBy(AccountsClient.LoginWithExternalIdentityProvider(provider, id, token, false, {}), onSuccess,
            onFailure);
}

void ClientManager::LogInBy(ServiceRequest<LoginResponse> request, OnSuccess<LoginResponse> onSuccess,
                            OnFailure onFailure) {
    const auto onAnswer = [=, this](const LoginResponse& response) {
        if (AccountClient::IsLogin(response)) {
            StoreAccount(response.user->id, response.discovery->accountSecret);
        } else if (response.result == LoginResponse::Result::Success) {  // but something is missing
            if (onFailure)
                onFailure(ApplicationCode::HttpClientUnknownError);
            return;
        }
        if (onSuccess)
            onSuccess(response);
    };
    Send<LoginResponse>(std::move(request), onAnswer, onFailure);
}

const UserDto& ClientManager::LoginUser() const {
    static const UserDto nobody;
    const LoginResponse* const login = AccountsClient.LoginResponse();
    return login ? *login->user : nobody;
}

void ClientManager::LinkAccount(WrapperType type, Text id, Text token, bool allowMove,
                                OnSuccess<LinkExternalIdentityResponse> onSuccess, OnFailure onFailure) {
    LinkAccount({}, GetExternalIdentityProvider(type), id, token, allowMove, onSuccess, onFailure);
}

void ClientManager::LinkAccount(Text email, Text password, Text displayName, bool allowMove,
                                OnSuccess<LinkExternalIdentityResponse> onSuccess, OnFailure onFailure) {
    LinkAccount(displayName, ExternalIdentityProvider::Email, email, password, allowMove, onSuccess,
                onFailure);
}

void ClientManager::LinkAccount(Text displayName, Text provider, Text id, Text token, bool allowMove,
                                OnSuccess<LinkExternalIdentityResponse> onSuccess, OnFailure onFailure) {
    const ExternalAuthentication identity{provider, id, token};
    Send(AccountsClient.LinkExternalIdentity(displayName, {identity}, allowMove), onSuccess, onFailure);
}

void ClientManager::UnlinkAccount(WrapperType type, OnSuccess<UnlinkExternalIdentityResponse> onSuccess,
                                  OnFailure onFailure) {
    UnlinkAccount(type, {}, onSuccess, onFailure);
}

void ClientManager::UnlinkAccount(WrapperType type, Text id,
                                  OnSuccess<UnlinkExternalIdentityResponse> onSuccess, OnFailure onFailure) {
    const ExternalIdentityLookup identity{GetExternalIdentityProvider(type), id};
    Send(AccountsClient.UnlinkExternalIdentity({identity}), onSuccess, onFailure);
}

bool ClientManager::IsLinkedWithWrapper() const {
    return !AccountsClient.ExternalIdentities().empty() || !LoginUserEmail().empty();
}

Text ClientManager::GetLinkedSocialId(WrapperType type) const {
    for (const ExternalIdentityDto& identity : AccountsClient.ExternalIdentities())
        if (identity.provider == GetExternalIdentityProvider(type))
            return identity.id;
    return {};
}

void ClientManager::ReportFriends(const List<LumoFriend>& friends,
                                  OnSuccess<UserInfoByExternalIdentityResponse> onSuccess,
                                  OnFailure onFailure) {
    if (friends.empty())
        return;
    List<ExternalIdentityLookup> lookups;
    for (const LumoFriend& person : friends)
        lookups.push_back(LumoSocialWrapperExtensions::ConvertToExternalIdentity(person));
    const auto remember = [this](const UserInfoByExternalIdentityResponse& response) {
        std::ranges::copy(response.externalIdentities, std::back_inserter(FriendsList));
    };
    Send(SocialClient.ReportFriends(lookups).WithSuccessHandler(remember), onSuccess, onFailure,
         /*isFailureHandled=*/false);
}

}  // namespace bingo
