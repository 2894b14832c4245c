#include "player/ClientManager.h"

#include "app/settings/BingoPreferences.h"
#include "online/clients/BingoClient.h"
#include "online/clients/HealthcheckClient.h"
#include "online/clients/SocialClient.h"
#include "platform/system/CredentialStore.h"

namespace bingo {

FIELDS(StoredAccount, Service, UserId, Secret, NetworkId)

namespace {

using LumoSocialWrapperExtensions::GetExternalIdentityProvider;

constexpr auto SecretOwnerKey = "account.secretOwner";  // of an older version, which had only one account

template <class Response>
void Send(ServiceRequest<Response> request, ClientManager::OnSuccess<Response> onSuccess,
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
    LoadAccounts();
}

// --- The accounts of this device ---

void ClientManager::LoadAccounts() {
    const std::string* const stored = _credentials.Find(AccountSecretKey);
    const std::string* const owner = _credentials.Find(SecretOwnerKey);
    const Text secrets = stored ? Text(*stored) : _preferences.Get<Text>(AccountSecretKey);
    if (!secrets.starts_with('[')) {
        if (!secrets.empty())
            _accounts.push_back(
                {.UserId = owner ? Text(*owner) : _preferences.Get<Text>(UserIdKey), .Secret = secrets});
        if (!secrets.empty() && SaveAccounts()) {
            _credentials.Delete(SecretOwnerKey);
            _preferences.Unset(AccountSecretKey);  // other users of this machine can read the preferences
        }
        return;
    }
    try {
        _accounts = FromJson<List<StoredAccount>>(secrets);
    } catch (const std::exception&) {  // not logged, as it could contain a secret
        const std::string aside = std::string(AccountSecretKey) + ".damaged";
        _credentials.Set(aside, secrets);
        LogError("The accounts of this device can't be read; kept as " + aside);
    }
}

bool ClientManager::SaveAccounts() {
    return _credentials.Set(AccountSecretKey, ToJson(_accounts));
}

const StoredAccount* ClientManager::FindStored() const {
    const auto found = std::ranges::find_if(_accounts, [this](const StoredAccount& account) {
        return !_refused.contains(account.Secret) &&
               (account.Service.IsAbsent() || account.Service == AccountsClient.ServiceName());
    });
    return found != _accounts.end() ? &*found : nullptr;
}

std::string ClientManager::StoredUserId() const {
    const StoredAccount* const stored = FindStored();
    return stored ? stored->UserId : "";
}

std::string ClientManager::StoredUserSecret() const {
    const StoredAccount* const stored = FindStored();
    return stored ? stored->Secret : "";
}

bool ClientManager::PassOverStoredAccount() {
    const StoredAccount* const stored = FindStored();
    return stored && _refused.insert(stored->Secret).second;
}

void ClientManager::PutFirst(const StoredAccount& account) {
    std::erase_if(_accounts, [&](const StoredAccount& old) {
        return old.UserId == account.UserId && old.Secret == account.Secret;
    });
    _accounts.insert(_accounts.begin(), account);
}

// --- Logging in ---

bool ClientManager::HasSalt() const {
    return !FindStored() || AccountsClient.NextUserId() == StoredUserId();
}

void ClientManager::Healthcheck(Text clientType, Text clientVersion, OnSuccess<HealthcheckResponse> onSuccess,
                                OnFailure onFailure) {
    Send(HealthcheckClient.CheckServerHealth(clientType, clientVersion, StoredUserId()), onSuccess,
         onFailure);
}

// Also sends the social identity, but only to the account in which the player has linked it.
void ClientManager::Login(OnSuccess<LoginResponse> onSuccess, OnFailure onFailure) {
    const StoredAccount* const stored = FindStored();
    if (!stored)  // the new account goes last, so that the next run tries the refused ones first
        return LogInBy(
            AccountsClient.CreateUser({}, {}, false),
            [this](const StoredAccount& made) { _accounts.push_back(made); }, onSuccess, onFailure);

    std::vector<ExternalAuthentication> identities;
    if (const AuthData* const auth = _lumoSocial.GetAuthData(WrapperType::Facebook);
        auth && _lumoSocial.IsLoggedIn(WrapperType::Facebook) && auth->id == stored->NetworkId)
        identities.push_back({ExternalIdentityProvider::Facebook, auth->id, auth->authToken});
    const auto store = [this, secret = stored->Secret](const StoredAccount& account) {
        const auto old = std::ranges::find(_accounts, secret, &StoredAccount::Secret);
        const Text networkId = old->NetworkId;
        *old = account;
        old->NetworkId = networkId;
    };
    LogInBy(AccountsClient.Login(stored->UserId, stored->Secret, identities), store, onSuccess, onFailure);
}

void ClientManager::SwitchAccountByEmail(Text email, Text password, OnSuccess<LoginResponse> onSuccess,
                                         OnFailure onFailure) {
    const auto store = [this](const StoredAccount& account) {
        if (account.UserId != StoredUserId())
            LeaveNetwork();
        PutFirst(account);
    };
    LogInBy(AccountsClient.LoginByEmail(email, password, {}), store, onSuccess, onFailure);
}

void ClientManager::SwitchAccountByExternalIdentityProvider(Text provider, Text id, Text token,
                                                            OnSuccess<LoginResponse> onSuccess,
                                                            OnFailure onFailure) {
    const auto store = [this, id](StoredAccount account) {
        account.NetworkId = id;
        PutFirst(account);
    };
    LogInBy(AccountsClient.LoginWithExternalIdentityProvider(provider, id, token, false, {}), store,
            onSuccess, onFailure);
}

void ClientManager::LogInBy(ServiceRequest<LoginResponse> request, Store store,
                            OnSuccess<LoginResponse> onSuccess, OnFailure onFailure) {
    const auto onResponse = [=, this](const LoginResponse& response) {
        if (AccountClient::IsLogin(response)) {
            store({.Service = AccountsClient.ServiceName(),
                   .UserId = response.user->id,
                   .Secret = response.discovery->accountSecret});
            _refused.erase(response.discovery->accountSecret);  // makes it the stored account again
            SaveAccounts();
            _preferences.Set(UserIdKey, response.user->id);
        } else if (response.result == LoginResponse::Result::Success) {  // but incomplete
            if (onFailure)
                onFailure(ApplicationCode::HttpClientUnknownError);
            return;
        }
        if (onSuccess)
            onSuccess(response);
    };
    Send<LoginResponse>(std::move(request), onResponse, onFailure);
}

const UserDto& ClientManager::LoginUser() const {
    static const UserDto nobody;
    const LoginResponse* const login = AccountsClient.LoginResponse();
    return login ? *login->user : nobody;
}

// --- External identities ---

void ClientManager::SetNetworkId(const Text& id) {
    if (StoredAccount* const stored = FindStored(); stored && stored->NetworkId != id) {
        stored->NetworkId = id;
        SaveAccounts();
    }
}

// Works even while the social network is initialising.
void ClientManager::LeaveNetwork() {
    _lumoSocial.Init(WrapperType::Facebook,
                     [&social = _lumoSocial](WrapperType type, bool) { social.Logout(type); });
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
    auto request = AccountsClient.LinkExternalIdentity(displayName, {identity}, allowMove);
    if (provider == ExternalIdentityProvider::Facebook) {
        SetNetworkId(id);  // if no response comes, the next login links it
        request.WithSuccessHandler([this](const LinkExternalIdentityResponse&) {
            SetNetworkId(GetLinkedSocialId(WrapperType::Facebook));
        });
    }
    Send(std::move(request), onSuccess, onFailure);
}

void ClientManager::UnlinkAccount(WrapperType type, OnSuccess<UnlinkExternalIdentityResponse> onSuccess,
                                  OnFailure onFailure) {
    UnlinkAccount(type, {}, onSuccess, onFailure);
}

void ClientManager::UnlinkAccount(WrapperType type, Text id,
                                  OnSuccess<UnlinkExternalIdentityResponse> onSuccess, OnFailure onFailure) {
    const ExternalIdentityLookup identity{GetExternalIdentityProvider(type), id};
    auto request = AccountsClient.UnlinkExternalIdentity({identity});
    request.WithSuccessHandler([this](const UnlinkExternalIdentityResponse&) {
        if (IsLinkedWithWrapper(WrapperType::Facebook))
            return;
        SetNetworkId({});
        LeaveNetwork();
    });
    Send(std::move(request), onSuccess, onFailure);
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
