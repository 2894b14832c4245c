#include "online/clients/AccountClient.h"

#include "online/clients/ClientCache.h"
#include "online/request/RequestFactory.h"

namespace bingo {
namespace {

std::shared_ptr<ExternalAuthentication> ToAuthentication(Text provider, Text id, Text token) {
    return std::make_shared<ExternalAuthentication>(std::move(provider), std::move(id), std::move(token));
}

}  // namespace

template <class Request>
ServiceRequest<LoginResponse> AccountClient::CallToLogIn(const Request& request) {
    return _factory.Call(request).WithSuccessHandler(std::bind_front(&AccountClient::OnLogin, this));
}

template <class Request>
auto AccountClient::CallToChangeUser(const Request& request) {
    return _factory.Call(request).WithSuccessHandler([this](const Request::Route::Response& response) {
        if (_login && response.user)
            _login->user = response.user;
    });
}

void AccountClient::UpdateUserSalt(Text userId, Text salt) {
    _nextUserId = std::move(userId);
    _nextSalt = std::move(salt);
}

ServiceRequest<LoginResponse> AccountClient::CreateUser(Text displayName,
                                                        Authentications externalAuthentications,
                                                        bool forceMove) {
    return CallToLogIn(CreateUserRequest{displayName, externalAuthentications, forceMove})
        .WithHeader(Headers::XHttpDeviceUniqueIdentifier, _factory.DeviceUniqueIdentifier);
}

ServiceRequest<LoginResponse> AccountClient::Login(Text userId, Text accountSecret,
                                                   Authentications authToLink) {
    if (userId != _nextUserId || userId.IsAbsent() != _nextUserId.IsAbsent())
        throw std::logic_error("Unable to login, the discovered salt is for the wrong userId");
    return CallToLogIn(LoginUserRequest{
        .userId = userId, .sha1SecretSalt = ToProof(accountSecret, _nextSalt), .authToLink = authToLink});
}

ServiceRequest<LoginResponse> AccountClient::LoginByEmail(Text email, Text password,
                                                          Authentications authToLink) {
    return CallToLogIn(LoginUserRequest{.authToLink = authToLink, .email = email, .password = password});
}

ServiceRequest<LoginResponse> AccountClient::LoginWithExternalIdentityProvider(Text provider,
                                                                               Text externalUserId,
                                                                               Text authToken,
                                                                               bool createAccountIfNotExists,
                                                                               Authentications authToLink) {
    return CallToLogIn(LoginUserRequest{.externalAuth = ToAuthentication(provider, externalUserId, authToken),
                                        .authToLink = authToLink})
        .WithQueryString(std::string("createAccountIfNotExists=") +
                         (createAccountIfNotExists ? "True" : "False"))
        .WithHeader(Headers::XHttpDeviceUniqueIdentifier, _factory.DeviceUniqueIdentifier);
}

ServiceRequest<LoginResponse> AccountClient::ResolveLoginWithExternalIdentityProvider(Text provider,
                                                                                      Text externalUserId,
                                                                                      Text authToken,
                                                                                      Text accountSecret) {
    return CallToLogIn(
               LoginUserRequest{.accountSecret = accountSecret,
                                .externalAuth = ToAuthentication(provider, externalUserId, authToken)})
        .WithHeader(Headers::XHttpDeviceUniqueIdentifier, _factory.DeviceUniqueIdentifier);
}

void AccountClient::SetPerCallAuthenticator(Text externalAuthProvider, Text uid, Text token) {
    _factory.Authenticator = std::make_shared<AuthenticatorExternal>(externalAuthProvider, uid, token);
}

ServiceRequest<NoResponse> AccountClient::Logout() {
    return _factory.Call<LogoutUserRequest>().WithSuccessHandler([this](NoResponse) { _login.reset(); });
}

const std::string& AccountClient::ServiceName() const {
    return _factory.ServiceName;
}

bool AccountClient::IsLogin(const bingo::LoginResponse& response) {
    const bool hasUser = response.user && !response.user->id.empty();
    const bool hasSession =
        !response.sessionToken.empty() && DurationFromText(response.relativeSessionTokenExpiry);
    const bool hasSecret = response.discovery && !response.discovery->accountSecret.empty();
    return response.result == LoginResponse::Result::Success && hasUser && hasSession && hasSecret;
}

void AccountClient::OnLogin(const bingo::LoginResponse& response) {
    if (!IsLogin(response))
        return;
    _login = response;
    UpdateUserSalt(response.user->id, response.user->secretSalt);
    _factory.StartSession(_nextUserId, AccountSecret(), response.sessionToken, _nextSalt,
                          response.relativeSessionTokenExpiry);
    if (_cache)
        _cache->OnUserLogin(response);
}

Text AccountClient::AccountSecret() const {
    return _login ? _login->discovery->accountSecret : Text();
}

List<ExternalIdentityDto> AccountClient::ExternalIdentities() const {
    return _login ? GetExternalIdentities(_login->user) : List<ExternalIdentityDto>();
}

ServiceRequest<LinkExternalIdentityResponse> AccountClient::LinkExternalIdentity(Text displayName,
                                                                                 Authentications identities,
                                                                                 bool allowMove) {
    return CallToChangeUser(LinkExternalIdentityRequest{allowMove, displayName, identities});
}

ServiceRequest<UnlinkExternalIdentityResponse> AccountClient::UnlinkExternalIdentity(
    List<ExternalIdentityLookup> identities) {
    return CallToChangeUser(UnlinkExternalIdentityRequest{identities});
}

ServiceRequest<UpdateMeResponse> AccountClient::UpdateMe(const UpdateMeRequest& request) {
    return CallToChangeUser(request);
}

ServiceRequest<GetUserResponse> AccountClient::GetUserByEmail(Text email, Text password) {
    return _factory.Call(GetUserRequest{email, password});
}

ServiceRequest<NoResponse> AccountClient::ResetPassword(Text email) {
    return _factory.Call(ResetPasswordRequest{email});
}

}  // namespace bingo
